/**
 * What differs between deployments. Each value has a name under which the environment overrides it when the program is
 * built, or, in Node, when it starts: VITE_MAKER_KEY1=… npm run build.
 *
 * The defaults serve play and tests on one machine. Keys and secrets go into signatures only, never into a log, a
 * message or a screen.
 */
const environment: Record<string, string | undefined> = import.meta.env ?? globalThis.process?.env ?? {};

function setting(name: string, fallback: string): string {
  return environment[`VITE_${name}`] ?? fallback;
}

function numberSetting(name: string, fallback: number): number {
  const value = Number(environment[`VITE_${name}`]);
  return Number.isFinite(value) ? value : fallback;
}

/** The game as the maker's platform knows it. */
function sdkConfig(host: 'WECHAT' | 'BYTEDANCE') {
  return {
    android_app_id: setting(`${host}_ANDROID_APP_ID`, '10001'),
    ios_app_id: setting(`${host}_IOS_APP_ID`, '10002'),
    game_ver: 'v1.0.0',
    company_id: numberSetting(`${host}_COMPANY_ID`, 1),
    offer_id: setting(`${host}_OFFER_ID`, '1450000000'),
    game_name: setting('GAME_NAME', '星野'),
    game_id: setting(`${host}_GAME_ID`, '1000'),
    channel_id: setting(`${host}_CHANNEL_ID`, '100'),
    ios_game_channel_id: setting(`${host}_IOS_CHANNEL_ID`, '1002'),
    android_game_channel_id: setting(`${host}_ANDROID_CHANNEL_ID`, '1001'),
  };
}

function packageSettings(
  host: 'WECHAT' | 'BYTEDANCE',
  limits: { main: number; part: number; total: number },
) {
  return {
    appId: setting(`${host}_APP_ID`, 'touristappid'),
    main: numberSetting(`${host}_MAIN_LIMIT`, limits.main),
    part: numberSetting(`${host}_PART_LIMIT`, limits.part),
    total: numberSetting(`${host}_TOTAL_LIMIT`, limits.total),
  };
}

/** One company of the maker's platform: its endpoints are hosts of this domain. */
function company(id: number) {
  return {
    domain: setting(`MAKER_DOMAIN_${id}`, `company${id}.example.com`),
    socket: setting(`MAKER_SOCKET_${id}`, `ws.company${id}.example.com:9001`),
  };
}

/** The order in which a record's fields are written before they are signed. */
export type FieldOrder = 'ascending' | 'descending';

export const settings = {
  /** By the facade's status; `dev` ends where the port begins. */
  webServers: {
    corvane: setting('WEB_SERVER_CORVANE', 'game.example.com'),
    pre: setting('WEB_SERVER_PRE', 'pre.example.com'),
    test: setting('WEB_SERVER_TEST', 'test.example.com'),
    dev: setting('WEB_SERVER_DEV', 'localhost:'),
    pro: setting('WEB_SERVER_PRO', 'localhost'),
  },
  /** The choices of the test login, in the order of its toggles; an empty one is the server that the page came from. */
  testLoginAddresses: [
    setting('TEST_MACHINE_1', '127.0.0.1:'),
    setting('TEST_MACHINE_2', '127.0.0.2:'),
    setting('TEST_MACHINE_3', '127.0.0.3:'),
    'localhost:',
    setting('TEST_HOST_1', 'test.example.com'),
    setting('TEST_HOST_2', ''),
    'localhost:',
  ],
  /** Where the mini-game hosts find the configuration archive; ends in a slash. */
  resourceUrl: setting('RESOURCE_URL', 'https://resources.example.com/game/'),

  /** Films of careers and skills lie there in `vesk/video1`. Until they do, nothing offers to play them. */
  hasFilms: setting('HAS_FILMS', '') !== '',

  /** Test builds have a panel that gives items, levels and mails. The server then does so for whoever plays there. */
  hasGameMasters: setting('GAME_MASTERS', '') !== '',

  pages: {
    userAgreement: `${setting('AGREEMENT_URL', '/web_server')}/yhfwxy.html`,
    privacy: `${setting('AGREEMENT_URL', '/web_server')}/r.html`,
    filing: setting('FILING_URL', 'https://filing.example.com'),
  },

  /** The mini-game packages. The hosts limit the program, each of its parts and all together; in kilobytes. */
  packages: {
    wechat: packageSettings('WECHAT', { main: 4096, part: 30_720, total: 30_720 }),
    bytedance: packageSettings('BYTEDANCE', { main: 4096, part: 4096, total: 20_480 }),
  },

  /** The card that players share from the host's menu. */
  share: {
    title: setting('SHARE_TITLE', '一起来冒险'),
    images: setting('SHARE_IMAGE', ''),
    id: setting('SHARE_ID', ''),
  },

  ads: {
    weChatVideo: setting('WECHAT_VIDEO_AD', 'adunit-wechat-video'),
    byteDanceVideo: setting('BYTEDANCE_VIDEO_AD', 'adunit-bytedance-video'),
    weChatInterstitial: setting('WECHAT_INTERSTITIAL_AD', 'adunit-wechat-interstitial'),
    /** Used where nothing else names an ad unit. */
    weChatFixed: setting('WECHAT_FIXED_AD', 'adunit-wechat-fixed'),
  },

  /** Templates of the WeChat account's reminder messages. */
  reminderTemplates: {
    wildBoss: setting('REMINDER_WILD_BOSS', 'template-wild-boss'),
    guaji: setting('REMINDER_GUAJI', 'template-guaji'),
    guild: setting('REMINDER_GUILD', 'template-guild'),
    seven: setting('REMINDER_SEVEN', 'template-seven'),
    mine: setting('REMINDER_MINE', 'template-mine'),
    qiling: setting('REMINDER_QILING', 'template-qiling'),
    pratice: setting('REMINDER_PRATICE', 'template-pratice'),
  },

  sdkConfig: { wechat: sdkConfig('WECHAT'), bytedance: sdkConfig('BYTEDANCE') },

  /** Agreed with the maker's back end. */
  maker: {
    companies: [company(1), company(2), company(3), company(4), company(5)],
    /** The first company has a log host of its own. */
    logHosts: {
      first: setting('MAKER_LOG_HOST_1', 'logs.company1.example.com'),
      others: setting('MAKER_LOG_HOST_2', 'logs.example.com'),
    },
    signingKey: setting('MAKER_KEY1', 'member-signing-key'),
    fieldOrders: {
      SORT1: setting('MAKER_SORT1', 'ascending') as FieldOrder,
      SORT2: setting('MAKER_SORT2', 'descending') as FieldOrder,
    },
    /** Channel flags; `road` is for purchases that the host's own payment may not take. */
    flags: {
      wechat: { public: 1041, pay: 1041, road: 1042 },
      bytedance: { public: 1043, pay: 1043, road: 1044 },
    },
    attributionPath: setting('MAKER_ATTRIBUTION_PATH', '/v2/appDevice/attribution'),
    activityPath: setting('MAKER_ACTIVITY_PATH', '/activity/info'),
    originActivityPath: setting('MAKER_ORIGIN_ACTIVITY_PATH', '/activity/originInfo'),
    payProgramId: setting('MAKER_PAY_PROGRAM', 'wx-pay-program'),
    surveyProgramId: setting('MAKER_SURVEY_PROGRAM', 'wx-survey-program'),
    clientProgramId: setting('MAKER_CLIENT_PROGRAM', 'wx-client-program'),

    channelApi: setting('CHANNEL_API', 'https://channel.example.com'),
    channelKey: setting('CHANNEL_KEY', 'channel-signing-key'),
    channelFieldOrders: {
      1: setting('CHANNEL_SORT1', 'ascending') as FieldOrder,
      2: setting('CHANNEL_SORT2', 'descending') as FieldOrder,
    },
  },
};
