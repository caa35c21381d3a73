import { beforeEach, describe, expect, test, vi } from 'vitest';
import { answerMaker, createMaker, type Maker } from '#server/maker/maker';
import { settle, useFakeTime } from '#tests/hosts/fake-time';
import { startRun } from '#tests/hosts/sdk-run';
import { getArgs } from './launch-args';
import { tqLogin } from './login';
import { endpointsOf, member } from './member';
import { recordPendingOrder } from './order-checks';
import { getPubData } from './public-record';
import { fields } from './records';
import { getClickData, getRoleRecord } from './reports';

const IOS = { platform: 'ios', system: 'iOS 17.1' };

let maker: Maker;

useFakeTime(new Date('2024-05-01T08:00:00Z'));

beforeEach(() => {
  maker = createMaker();
});

const reported = (path: string) =>
  maker.reports.filter(report => report.path === path).map(({ body }) => body);

describe('start', () => {
  test('answers before the back end does, and may be repeated', async () => {
    const launch = { query: { from: 'ad', landing_url: 'https%3A%2F%2Fexample.com' }, scene: 1007 };
    const run = startRun({ kind: 'wechat', maker, launch, tracker: { reportPurchase() {} } });
    const success = vi.fn();
    run.sdk.pxInit({ ...run.config, success });
    expect(success).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ ret: 1, msg: '初始化完成' }));
    expect(fields(getPubData().device).virtual_code).toBe('');
    await settle();
    expect(fields(getPubData().device).virtual_code).not.toBe('');

    run.sdk.pxInit({ ...run.config });
    await settle();
    maker.reports = [];
    run.show({ query: { from: 'friend' }, scene: 1089 });
    await settle();
    expect(member.advertData.landing_url).toBe('https://example.com');
    expect(run.storage.get('minigame_show_query')).toEqual({ from: 'friend' });
    expect(run.storage.get('minigame_scene')).toBe(1089);
    expect(reported('/v2/appDevice/attribution').map(({ callback_type }) => callback_type)).toEqual([
      'on_show_success',
    ]);
  });

  test('who leaves and returns several times at once is asked once', async () => {
    const tracker = { setOpenId() {}, reportPurchase() {} };
    const run = startRun({ kind: 'wechat', maker, tracker });
    run.sdk.pxInit({ ...run.config });
    await tqLogin(() => {});
    await settle();
    recordPendingOrder({ order_sn: 'sn-1' }, { total_charge: '600' }, 'android');
    member.clientIsCloseConfig = { is_close: 0, strategy: 2, jump_url: 'https://client' };
    for (let i = 0; i < 4; i++) run.show();
    await settle();
    expect(run.manners.optionsOf('/v1/sdkOrder/orderPayStatus')).toHaveLength(1);
    expect(run.manners.optionsOf('showModal')).toHaveLength(1);
  });

  test.each([
    { id: 1, domain: 'company1.example.com', logs: 'https://logs.company1.example.com' },
    { id: 3, domain: 'company3.example.com', logs: 'https://logs.example.com' },
    { id: 0, domain: 'company1.example.com', logs: 'https://logs.example.com' },
    { id: 6, domain: 'company1.example.com', logs: 'https://logs.example.com' },
  ])('company $id', ({ id, domain, logs }) => {
    expect(endpointsOf(id)).toMatchObject({ domain, logs_api: logs, game_api: `https://game.${domain}/v1` });
  });
});

describe('launch arguments', () => {
  test.each([
    { name: 'Android takes the query', system: {}, stored: {}, query: { channel_ad_id: 'a1' }, ad: 'a1' },
    { name: 'a later start keeps it', system: {}, stored: { channel_ad_id: 'a1' }, query: {}, ad: 'a1' },
    {
      name: 'the general value too',
      system: {},
      stored: { channel_ad_id: 'a1' },
      query: { channel_ad_id: 'minigames' },
      ad: 'a1',
    },
    { name: 'without any', system: {}, stored: {}, query: {}, ad: 'minigames' },
    { name: 'iOS has its own', system: IOS, stored: {}, query: { channel_ad_id: 'a1' }, ad: 'appstore' },
  ])('channel ad id: $name', ({ system, stored, query, ad }) => {
    startRun({ kind: 'wechat', maker, system, storage: new Map(Object.entries(stored)) });
    getArgs({ query: query as Record<string, string> });
    expect(member.advertData.ad_id).toBe(ad);
  });

  test.each([
    { kind: 'wechat', kept: { inviter: '7' } },
    { kind: 'bytedance', kept: { inviter: '7', gdt_click: 'x' } },
  ] as const)('$kind drops the names that the back end has listed', ({ kind, kept }) => {
    const storage = new Map<string, unknown>([
      ['minigame_regex', ['gdt_', '']],
      ['minigame_params', JSON.stringify({ inviter: '6' })],
    ]);
    startRun({ kind, maker, storage });
    getArgs({ query: { gdt_click: 'x', inviter: '7' } });
    expect(storage.get('minigame_params')).toEqual(kept);
    expect(storage.get('before_deletion_params')).toEqual({ inviter: '7', gdt_click: 'x' });
  });

  test.each([JSON.stringify(JSON.stringify({ a: 1 })), '{"a":'])('damaged parameters %s go', damaged => {
    const storage = new Map<string, unknown>([['minigame_params', damaged]]);
    startRun({ kind: 'wechat', maker, storage });
    getArgs({ query: { landing_url: 'https%3A%2F%2Fexample.com' } });
    expect(storage.get('minigame_params')).toEqual({ landing_url: 'https%3A%2F%2Fexample.com' });
    expect(member.advertData.landing_url).toBe('https://example.com');
  });
});

test.each([
  { west: -480, zone: '+ 08:00' },
  { west: 300, zone: '- 05:00' },
  { west: 0, zone: '- 00:00' },
  { west: -330, zone: '+ 05.5:00' },
])('time zone $zone', ({ west, zone }) => {
  startRun({ kind: 'wechat', maker });
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(west);
  expect(getPubData().other).toMatchObject({ client_time_zone: zone, client_ts: 1714550400 });
});

describe('login', () => {
  const login = async (content: object, storage = new Map<string, unknown>()) => {
    const run = startRun({
      kind: 'wechat',
      maker,
      storage,
      request: () => JSON.stringify({ ret: 1, msg: 'ok', content }),
    });
    const answer = vi.fn();
    await tqLogin(answer);
    expect(answer).toHaveBeenCalledOnce();
    return { run, result: answer.mock.calls[0]![0] };
  };
  const user = { game_user: { game_user_id: 'u1', prefix_user_id: 'px_u1' } };

  test('the game gets the prefixed id, the store keeps the plain one', async () => {
    const { run, result } = await login(user);
    expect(result.data).toMatchObject({
      game_user: { game_user_id: 'px_u1' },
      game_switch: 0,
      mix_game_id: '0',
    });
    expect(run.storage.get('game_user_id')).toBe('u1');
    expect(run.storage.get('created_at')).toMatch(/^2024-05-01 \d\d:00:00$/);
  });

  test.each([
    { config: { type: 2, sub_type: 3 }, origin: 2, opens: true, back: 180 },
    { config: { type: 2, sub_type: 2, ad_time: 60 }, origin: 1, opens: false, back: 60 },
    { config: { type: 2, sub_type: 1 }, origin: 0, opens: true, back: 0 },
    { config: { type: 1, sub_type: 3 }, origin: 1, opens: false, back: 0 },
  ])('embedded game $config for origin $origin', async ({ config, origin, opens, back }) => {
    const storage = new Map<string, unknown>([['open_embedgame_config', config]]);
    const { result } = await login({ ...user, is_pre_game: origin }, storage);
    expect(result.data).toMatchObject({ open_embedgame: opens, embedgame_config: { back_time: back } });
  });

  test.each([0, 5000])('the tracker hears of a new member once, set up after %i ms', async delay => {
    const tracker = { setOpenId: vi.fn(), reportRegistration: vi.fn() };
    const run = startRun({
      kind: 'wechat',
      maker,
      tracker,
      async request(call) {
        if (call.url.endsWith('/miniGameType')) await new Promise(resolve => setTimeout(resolve, delay));
        return answerMaker(maker, call);
      },
    });
    for (let start = 0; start < 2; start++) {
      run.sdk.pxInit({ ...run.config });
      await tqLogin(() => {});
      await settle();
    }
    expect(tracker.setOpenId).toHaveBeenLastCalledWith('player');
    expect(member.trackerKnowsPlayer).toBe(true);
    expect(tracker.reportRegistration).toHaveBeenCalledOnce();
  });

  test.each([
    { fault: 'the host refuses', name: 'login', manner: 'refuse' },
    { fault: 'the back end cannot be reached', name: '/v2/oauth/thirdOpenAuthorize', manner: 'refuse' },
    { fault: 'the back end says nothing', name: '/v2/oauth/thirdOpenAuthorize', manner: 'silent' },
  ] as const)('fails once when $fault', async ({ name, manner }) => {
    const run = startRun({ kind: 'wechat', maker });
    run.manners.set(name, manner);
    const success = vi.fn();
    const fail = vi.fn();
    run.sdk.pxLogin({ success, fail });
    await settle();
    expect(success).not.toHaveBeenCalled();
    expect(fail).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ ret: 0, post_url: expect.stringContaining('/v2/oauth/thirdOpenAuthorize') }),
    );
    expect(run.storage.has('game_user_id')).toBe(false);
  });

  test.each(['', 'null', '[]', '<html>', '{"ret":1}', '{"ret":1,"content":{"game_user":7}}'])(
    'nonsense from the back end is a failure: %s',
    async reply => {
      const run = startRun({ kind: 'wechat', maker, request: () => reply });
      const success = vi.fn();
      const fail = vi.fn();
      run.sdk.pxLogin({ success, fail });
      await settle();
      expect([success.mock.calls.length, fail.mock.calls.length]).toEqual([0, 1]);
    },
  );
});

describe('role reports', () => {
  const role = { role_id: 'r1', role_name: '冒险者', role_level: '10', server_id: 's1', server_name: '一区' };

  test('a level is reported when the back end has listed it', async () => {
    startRun({ kind: 'wechat', maker });
    member.reportConfig = { 1: ['10'] };
    getRoleRecord({ ...role, event: 'upload_role', role_level: '9' });
    getRoleRecord({ ...role, event: 'upload_role' });
    await settle();
    expect(reported('/v2/appDevice/reportGameData').map(({ verify }) => verify)).toEqual([
      expect.objectContaining({ type: 1, level: '10' }),
    ]);
  });

  test('entering with a role reports the login and no role', async () => {
    const run = startRun({ kind: 'wechat', maker });
    getRoleRecord({ ...role, event: 'user_play_game' });
    await settle();
    expect(reported('/v2/appDevice/miniGameRoleInfo')).toEqual([]);
    expect(reported('/v2/oauth/userLoginLog')).toHaveLength(1);
    expect(run.storage.get('role_info')).toMatchObject({ role_id: 'r1' });
  });

  test('another client is offered again only from the level and task of the last refusal', async () => {
    startRun({ kind: 'wechat', maker });
    const asks = async (event: string, progress: object) => {
      maker.reports = [];
      getRoleRecord({ ...role, event, ...progress });
      await settle();
      return reported('/v1/game/sdk/miniGameOnlineSwitch').length;
    };
    expect(await asks('enter_server', {})).toBe(1);
    expect(await asks('upload_role', { role_level: '29' })).toBe(0);
    expect(await asks('upload_role', { role_level: '30' })).toBe(1);
    expect(await asks('upload_task', { game_task: 4 })).toBe(0);
    expect(await asks('upload_task', { game_task: 5 })).toBe(1);

    maker.clientSwitch.switch = 1;
    member.showTurningIcon = vi.fn();
    expect(await asks('enter_server', {})).toBe(1);
    expect(await asks('enter_server', {})).toBe(0);
    expect(member.showTurningIcon).toHaveBeenCalledTimes(2);
  });

  test('other events are clicks of the last role', async () => {
    startRun({ kind: 'wechat', maker });
    getRoleRecord({ ...role, event: 'create_role' });
    getClickData({ event: 'open_shop', extra_data: 'x' });
    await settle();
    expect(reported('/v2/appDevice/getClickData')).toEqual([
      expect.objectContaining({
        role: role,
        verify: expect.objectContaining({
          click: [{ click_time: 1714550400, event_tag: 'open_shop', role_level: '10', extra_data: 'x' }],
        }),
      }),
    ]);
  });
});
