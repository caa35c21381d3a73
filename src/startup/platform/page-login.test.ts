/*
 * Plays through the login on two kinds of web page, a plain browser with its test login screen and
 * a channel page, and checks what the callers hear. Two fakes stand at the edges: `loginScreen`
 * lets a test type and press the button, `channelPage` gives one fixed `ret` to videos, payments
 * and content checks. `startPlatform` sets the program up around them, and `posts` shows what went
 * to the web server. The last test swaps in a channel page that misbehaves.
 */
import { afterEach, beforeEach, expect, type Mock, test, vi } from 'vitest';
import type { ChannelPage } from '#host/host';
import { GameServer } from '#server/server';
import { startPlatform } from '#tests/hosts/platform-run';
import { pe_adPlayState } from './definitions';

beforeEach(() => {
  for (const method of ['info', 'error'] as const) vi.spyOn(console, method).mockImplementation(() => {});
});

afterEach(() => vi.restoreAllMocks());

/** The screen of the test login, and its player. */
function loginScreen() {
  const tips: string[] = [];
  // Unset until the program registers its callback, so `enter` may only be used once `isOpen` is
  // true.
  let press: ((account: string, password: string, token: string) => void) | undefined;
  const screen = {
    tips,
    isOpen: false,
    setCallback(callback: typeof press) {
      screen.isOpen = true;
      press = callback;
    },
    showTips: (text: string) => void tips.push(text),
    close() {
      screen.isOpen = false;
    },
    async enter(account: string, password = '', token = '') {
      press!(account, password, token);
      // Ends when the screen closes or a tip exists. Tips are never cleared, so after a first
      // refusal this no longer waits for the next answer.
      await vi.waitFor(() => expect(!screen.isOpen || tips.length > 0).toBe(true));
    },
  };
  return screen;
}

/**
 * The login itself returns nothing to wait for; the screen arrives through a promise, hence the
 * wait for `isOpen` before a test may type.
 */
async function openLogin(server = new GameServer()) {
  const screen = loginScreen();
  const platform = startPlatform('browser', { openTestLogin: async () => screen, server });
  const callback = vi.fn();
  platform.sdk.login(callback);
  await vi.waitFor(() => expect(screen.isOpen).toBe(true));
  return { ...platform, screen, callback };
}

// The account is checked before the password: 'ninechars' has nine characters and an empty
// password, yet only the account's tip shows. Characters are counted, not bytes, so '冒险者' counts
// as three and passes.
test.each([
  { account: '', password: 'secret', tip: '账号不能为空' },
  { account: '我', password: '', tip: '账号2-8字符之间' },
  { account: 'ninechars', password: '', tip: '账号2-8字符之间' },
  { account: '冒险者', password: '', tip: '密码不能为空' },
  { account: '冒险者', password: '1', tip: '密码2-8字符之间' },
])('account "$account" with password "$password": $tip', async ({ account, password, tip }) => {
  const { screen, callback, posts } = await openLogin();
  await screen.enter(account, password);
  expect(screen.tips).toEqual([tip]);
  // A fault in the fields is found before any request, and the caller hears nothing while the
  // screen stays open.
  expect([callback.mock.calls, posts]).toEqual([[], []]);
});

test('anybody gets in, but not with another one’s name', async () => {
  const server = new GameServer();
  // Takes the name with another password, so that the first attempt below is refused.
  server.accounts.signIn('tester', 'theirs');
  const { screen, callback, sdk, posts } = await openLogin(server);
  await screen.enter('tester', 'mine');
  expect(screen.tips).toEqual(['账号或密码错误']);
  expect(callback).not.toHaveBeenCalled();

  await screen.enter('tester2', 'mine');
  // The tip of the refusal is still in the list, so `enter` has returned without waiting for this
  // second answer.
  await vi.waitFor(() => expect(screen.isOpen).toBe(false));
  expect(callback).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ code: 200 }));
  expect(sdk.getUserData()).toMatchObject({ id: 10_002 });
  // The refused attempt was the first post, this one is the second.
  expect(posts[1]!.body).toMatchObject({ platform_id: 0, app_id: '1', param1: 'tester2', param2: 'mine' });
});

// With a token the fields are not checked and nothing is posted. The account serves as the id:
// '12' gives 12, and an empty one gives 0.
test.each([
  { account: '12', id: 12 },
  { account: '', id: 0 },
])('a token is enough (account "$account")', async ({ account, id }) => {
  const { screen, callback, sdk, posts } = await openLogin();
  await screen.enter(account, '', 'token');
  expect(callback).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ code: 200 }));
  expect(sdk.getUserData()).toMatchObject({ id, token: 'token' });
  expect(posts).toEqual([]);
});

test('after a restart the player is still there, until somebody else uses the account', async () => {
  const { screen, sdk, server } = await openLogin();
  await screen.enter('tester', 'mine');
  const again = vi.fn();
  // The identity of the first login is still held, so this one asks the server to check it and
  // needs no screen.
  sdk.login(again);
  await vi.waitFor(() => expect(again).toHaveBeenCalledOnce());
  expect(screen.isOpen).toBe(false);

  // A sign-in from elsewhere makes the next check fail, and the login falls back to the screen.
  server.accounts.signIn('tester', 'mine');
  sdk.login(again);
  await vi.waitFor(() => expect(screen.isOpen).toBe(true));
});

/** The maker's channel page; it agrees to everything or to nothing. */
function channelPage(ret: string) {
  const page = {
    initSdk: vi.fn(callback =>
      callback({ game_id: 'g1', channel_id: 'c1', game_channel_id: 'gc1', session_id: 's1', uid: 'u1' }),
    ),
    onLoginRsp: vi.fn(),
    uploadUserData: vi.fn(),
    showRewordVideoAd: vi.fn(callback => callback({ ret })),
    buy: vi.fn((_order, callback) => callback({ ret })),
    verifyChatContent: vi.fn((_check, callback) => callback({ ret })),
    channelSdk: { callUrl: vi.fn(), openUrlInApp: vi.fn() },
  };
  // `satisfies` checks the shape but keeps the mock types, so that tests can still read
  // `mock.calls`.
  return page satisfies ChannelPage;
}

// `codes` holds the reply codes of the payment and of the content check, in this order; `data` is
// what the content check hands on. The page sends nothing but `ret`, so the masked text has to
// come from the program.
test.each([
  { ret: '1', video: pe_adPlayState.success, codes: [200, 200], data: { ret: '1' } },
  {
    ret: '0',
    video: pe_adPlayState.fail,
    codes: [1003, 1003],
    data: { content: { replaced_content: '****' } },
  },
])('the channel page answers $ret', async ({ ret, video, codes, data }) => {
  const page = channelPage(ret);
  const { sdk, posts } = startPlatform(page);
  const login = vi.fn();
  sdk.login(login);
  await vi.waitFor(() => expect(login).toHaveBeenCalledOnce());
  const { id, token } = sdk.getUserData()!;
  expect(posts[0]!.body).toMatchObject({ platform_id: 2, app_id: 'g1', param1: 's1', uid: 'u1' });
  // The page gets back the identity that the web server gave, with the id as text.
  expect(page.onLoginRsp).toHaveBeenCalledExactlyOnceWith({ prefix: '', token, uid: String(id) });

  const [watched, paid, checked] = [vi.fn(), vi.fn(), vi.fn()];
  sdk.showRewardedVideoAd(0, watched);
  const order = { cp_trade_sn: '31', product_id: '5', product_name: '月卡', callback_url: 'url' };
  sdk.pay({ ...order, total_charge: '6' }, paid);
  sdk.checkContent('坏字*眼', 5, checked);
  // Only the content check is waited for; the video and the payment must have answered by then.
  await vi.waitFor(() => expect(checked).toHaveBeenCalledOnce());
  expect(watched).toHaveBeenCalledExactlyOnceWith(video);
  expect([paid, checked].map(({ mock }) => mock.calls[0]![0].code)).toEqual(codes);
  expect(checked.mock.calls[0]![0].data).toEqual(data);
  // The price of '6' yuan reaches the page as '600' fen.
  expect(page.buy.mock.calls[0]![0]).toMatchObject({ order_id: '31', real_pay_money: '600', role_uid: '7' });
});

test('a role report keeps its own details and has those of the channel', () => {
  const page = channelPage('1');
  const { sdk } = startPlatform(page);
  const role = { association_name: '公会', server_zone_id: '3', ext_data: { title: '勇者', role_power: 9 } };
  // Goes straight to the adapter, which takes a whole record; the facade's method of the same name
  // takes an action number.
  sdk.peApi.upploadRoleData(role as never);
  // The role's own fields stay and the channel's names are added beside them. In `ext_data` the
  // title survives, while the given `role_power` of 9 gives way to 0.
  expect(page.uploadUserData).toHaveBeenCalledExactlyOnceWith({
    ...role,
    party_name: '公会',
    zone_id: '3',
    zone_name: undefined,
    ext_data: { title: '勇者', role_power: 0, role_vip_level: 0 },
  });
});

/**
 * Each entry is one way to treat the callback that the page is handed; the test uses it for all of
 * the page's methods that take part.
 */
const manners: Record<string, (answer: (reply: never) => void) => void> = {
  'answers twice, and otherwise': answer => {
    answer({ ret: '1' } as never);
    answer({ ret: '0' } as never);
  },
  'says nothing': () => {},
  'talks nonsense': answer => answer(null as never),
  'breaks down': () => {
    throw new Error('of the page');
  },
};

test.each(Object.entries(manners))(
  'a channel page that %s gets one answer to each call',
  async (_, react) => {
    // Must come before the start of the platform, so that timers set from then on are fake ones.
    vi.useFakeTimers();
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const { sdk } = startPlatform({
      initSdk: react,
      // These two reports have no callback, so the manner gets an empty one; what counts here is
      // that an exception does no harm.
      onLoginRsp: () => react(() => {}),
      uploadUserData: () => react(() => {}),
      showRewordVideoAd: react,
      buy: (_order, answer) => react(answer),
      verifyChatContent: (_check, answer) => react(answer),
      channelSdk: { callUrl() {}, openUrlInApp() {} },
    });
    const heard = ['login', 'video', 'payment', 'check'].map(() => vi.fn());
    const [login, video, payment, check] = heard as [Mock, Mock, Mock, Mock];
    sdk.login(login);
    sdk.upploadRoleData(1);
    sdk.showRewardedVideoAd(0, video);
    const order = { cp_trade_sn: '31', product_id: '5', product_name: '月卡', callback_url: 'url' };
    sdk.pay({ ...order, total_charge: '6' }, payment);
    sdk.checkContent('名字', 5, check);
    // Passes 1300 seconds, over 21 minutes, without real waiting, so that time limits for a silent
    // page can run out. The async form also lets promises settle between timers.
    await vi.advanceTimersByTimeAsync(1_300_000);
    vi.useRealTimers();
    // Exactly one each: silence must not leave a caller at 0, nor a second answer bring it to 2.
    expect(heard.map(({ mock }) => mock.calls.length)).toEqual([1, 1, 1, 1]);
  },
);
