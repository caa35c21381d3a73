/*
 * Exercises sharing, customer service and host features of the SDK against a test host, WeChat or
 * ByteDance, and a maker created anew for each test. A test starts a run, sets how single host
 * calls or back-end paths answer, calls the SDK and waits for settle before it asserts. The
 * assertions look at both ends: the options the host received, read from run.manners, and what the
 * game's handlers heard, gathered by listen or by mocks.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { createMaker, type Maker } from '#server/maker/maker';
import { settle, useFakeTime } from '#tests/hosts/fake-time';
import type { Manner } from '#tests/hosts/manners';
import { type RunOptions, startRun } from '#tests/hosts/sdk-run';
import type { ServiceOptions } from './customer-service';
import { checkShortcut } from './features';
import { member } from './member';
import type { RoadAnswer, SdkResult } from './records';
import { shareWxMessage } from './share';

const IOS = { platform: 'ios', system: 'iOS 17.1' };

let maker: Maker;

useFakeTime();

beforeEach(() => {
  maker = createMaker();
});

/**
 * Starts a run with the maker of the current test, which the type of options keeps callers from
 * replacing. The game record must be stored before the SDK call under test: its game_name is the
 * fallback title of a share, and its game_id goes into the reminder result.
 */
function start(kind: RunOptions['kind'], options: Omit<RunOptions, 'kind' | 'maker'> = {}) {
  const run = startRun({ kind, maker, ...options });
  run.storage.set('game_config', { game_id: '10001', game_name: '冒险小队' });
  return run;
}

/** Hears which of the two handlers answers, and what. */
function listen() {
  // One list serves both handlers, so comparing it proves the order and number of the answers and
  // that the other handler stayed silent.
  const answers: unknown[][] = [];
  return {
    answers,
    success: ({ ret, msg }: SdkResult) => void answers.push(['success', ret, msg]),
    fail: ({ ret, msg }: SdkResult) => void answers.push(['fail', ret, msg]),
  };
}

describe('share', () => {
  const SHARE_INFO = '/v1/miniGameWeb/shareGameInfo';
  const CARD = { title: '一起来冒险', imageUrl: 'share.png', query: 'id=1' };

  // When the share information is refused, WeChat falls back to the stored game_name with a null
  // image, while ByteDance sends an empty templateId and no title. The query id=1 survives in all
  // four rows.
  test.each<{ kind: RunOptions['kind']; manner: Manner; card: object }>([
    { kind: 'wechat', manner: 'answer', card: CARD },
    { kind: 'wechat', manner: 'refuse', card: { title: '冒险小队', imageUrl: null, query: 'id=1' } },
    { kind: 'bytedance', manner: 'answer', card: { ...CARD, desc: '' } },
    { kind: 'bytedance', manner: 'refuse', card: { templateId: '', query: 'id=1' } },
  ])('to a chat on $kind; share information: $manner', async ({ kind, manner, card }) => {
    const run = start(kind);
    run.manners.set(SHARE_INFO, manner);
    void shareWxMessage(2, 'id=1');
    await settle();
    expect(run.manners.optionsOf('shareAppMessage')).toEqual([card]);
  });

  test('from the menu of the host, with a report for the advertising platform', async () => {
    const run = start('wechat');
    const track = vi.fn();
    member.conversionTracker = { track };
    run.sdk.pxShareWxMessage({ type: 1 });
    await settle();
    // Calls the function registered for the menu, as the host would. The SDK was given no query,
    // so the card carries an empty one.
    expect(run.shares.toChat?.()).toEqual({ ...CARD, query: '' });
    expect(track).toHaveBeenCalledExactlyOnceWith('SHARE', { target: 'APP_MESSAGE' });
  });
});

describe('customer service', () => {
  test.each<{ app: string; system?: object; opens: string }>([
    { app: 'Douyin', opens: 'openCustomerServiceConversation' },
    { app: 'ppx', opens: 'showModal' },
  ])('ByteDance application $app: $opens', async ({ app, opens }) => {
    const run = start('bytedance', { system: { appName: app } });
    run.sdk.pxToService();
    await settle();
    expect(run.manners.calls.map(({ name }) => name)).toContain(opens);
    // Zero for ppx shows that the dialog replaces the conversation; finding showModal among the
    // calls would not rule out both.
    expect(run.manners.optionsOf('openCustomerServiceConversation')).toHaveLength(app === 'ppx' ? 0 : 1);
  });

  // In Douyin the configured kinds 1 and 2 swap, so kf_type 1 opens type 2, and 3 stays 3. In
  // Toutiao the same 3 opens type 1.
  test.each([
    { app: 'Douyin', kf_type: 1, type: 2 },
    { app: 'Douyin', kf_type: 2, type: 1 },
    { app: 'Douyin', kf_type: 3, type: 3 },
    { app: 'Toutiao', kf_type: 3, type: 1 },
  ])('kind of conversation in $app for $kf_type', async ({ app, kf_type, type }) => {
    const run = start('bytedance', { system: { appName: app } });
    // Takes the place of the configuration that tqLogin writes on member, so it must be there
    // before pxToService runs.
    member.kf_config = { kf_type };
    run.sdk.pxToService();
    await settle();
    expect(run.manners.optionsOf('openCustomerServiceConversation')).toEqual([
      expect.objectContaining({ type }),
    ]);
  });

  test('without conversations a button is made once and hides at a tap', async () => {
    const run = start('bytedance', { without: ['openCustomerServiceConversation'] });
    const options: ServiceOptions = { tt_style: { left: 0, top: 90 }, ...listen() };
    run.sdk.pxToService(options);
    // The second call must reuse the button of the first: one creation, two showings.
    run.sdk.pxToService(options);
    await settle();
    const [button, ...more] = run.manners.optionsOf('createContactButton');
    expect(button).toMatchObject({
      type: 'image',
      text: '联系客服',
      style: { left: -10, top: 90, width: 60 },
    });
    expect(more).toEqual([]);
    expect(run.manners.optionsOf('showContactButton')).toHaveLength(2);
  });

  test.each<{ name: string; stored: object; road: RoadAnswer; opens: string }>([
    { name: 'conversation', stored: {}, road: {}, opens: 'openCustomerServiceConversation' },
    { name: 'program', stored: { applet_kf_app_id: 'wx-service' }, road: {}, opens: 'navigateToMiniProgram' },
    {
      name: 'another client',
      stored: {},
      road: { ios_pay_ban_status: 2, strategy: 1, jump_url: 'https://client' },
      opens: 'setClipboardData',
    },
  ])('WeChat: $name', async ({ stored, road, opens }) => {
    maker.road = road;
    const run = start('wechat');
    for (const [key, value] of Object.entries(stored)) run.storage.set(key, value);
    const heard = listen();
    run.sdk.pxToService({ checkVip: true, ...heard });
    await settle();
    const places = ['openCustomerServiceConversation', 'navigateToMiniProgram', 'setClipboardData'];
    // Filtering all three places, instead of looking for the expected one, proves that the other
    // two stayed closed.
    expect(places.filter(place => run.manners.optionsOf(place).length > 0)).toEqual([opens]);
    expect(heard.answers).toEqual([['success', 1, expect.any(String)]]);
  });
});

describe('host features', () => {
  test.each<{ manner: Manner; handler: string; result: object }>([
    { manner: 'answer', handler: 'success', result: { t1: 'accept' } },
    { manner: 'refuse', handler: 'fail', result: { errMsg: 'fail cancel' } },
    { manner: 'twice', handler: 'success', result: { t1: 'accept' } },
  ])('reminders: $manner', async ({ manner, handler, result }) => {
    const run = start('wechat', { storage: new Map([['openid', 'player']]) });
    run.manners.set('requestSubscribeMessage', manner);
    const handlers = { success: vi.fn(), fail: vi.fn() };
    run.sdk.pxToSubscribeMessage({ tmplIds: ['t1'], ...handlers });
    await settle();
    // The computed key picks the expected handler at run time; the cast only satisfies the type
    // checker, since handler may also be fail. What is left in other must stay silent.
    const { [handler as 'success']: called, ...other } = handlers;
    // Even under twice the handler may be called only once. A refusal adds errCode -2; in the
    // other rows the spread of false adds nothing.
    expect(called).toHaveBeenCalledExactlyOnceWith({
      ...result,
      ...(manner === 'refuse' && { errCode: -2 }),
      open_id: 'player',
      game_id: '10001',
    });
    for (const silent of Object.values(other)) expect(silent).not.toHaveBeenCalled();
  });

  const NOT_OFFERED = ['fail', 0, '当前终端暂不支持该功能'];

  // A refusal passes on the host's own number, here -2, as ret. On WeChat even the manner answer
  // ends in NOT_OFFERED, because the run has no shortcut to add there.
  test.each<{ kind: RunOptions['kind']; manner: Manner; answer: unknown[] }>([
    { kind: 'bytedance', manner: 'answer', answer: ['success', 1, '添加桌面成功'] },
    { kind: 'bytedance', manner: 'twice', answer: ['success', 1, '添加桌面成功'] },
    { kind: 'bytedance', manner: 'refuse', answer: ['fail', -2, 'fail cancel'] },
    { kind: 'wechat', manner: 'answer', answer: NOT_OFFERED },
  ])('shortcut on $kind: $manner', async ({ kind, manner, answer }) => {
    const run = start(kind);
    run.manners.set('addShortcut', manner);
    const heard = listen();
    run.sdk.pxInstallShortcut(heard);
    await settle();
    expect(heard.answers).toEqual([answer]);
  });

  // The empty system passes both conditions of checkShortcut with the run's defaults. iOS fails
  // the one for Android, and ppx is missing from the list of applications.
  test.each([
    { system: {}, answer: ['success', 1, 'ok'] },
    { system: IOS, answer: NOT_OFFERED },
    { system: { appName: 'ppx' }, answer: NOT_OFFERED },
  ])('whether the shortcut exists: $system', async ({ system, answer }) => {
    start('bytedance', { system });
    const heard = listen();
    await checkShortcut(heard);
    expect(heard.answers).toEqual([answer]);
  });

  // Both failures have ret 0 and differ in msg: the first ends at the host, before anything is
  // posted, the second at the back end.
  test.each<{ manners: Record<string, Manner>; answer: unknown[] }>([
    { manners: {}, answer: ['success', 1, 'ok'] },
    { manners: { getGameClubData: 'refuse' }, answer: ['fail', 0, '获取数据失败'] },
    { manners: { '/v2/oauth/checkWechatShareInfo': 'refuse' }, answer: ['fail', 0, '解密失败'] },
  ])('game club: $manners', async ({ manners, answer }) => {
    const run = start('wechat');
    for (const [name, manner] of Object.entries(manners)) run.manners.set(name, manner);
    const heard = listen();
    run.sdk.pxGetGameClubData(heard);
    await settle();
    expect(heard.answers).toEqual([answer]);
  });

  // ret is 0 both when the back end rejects the text and when the request is refused, and the
  // reply handed over carries the same ret.
  test.each<{ content: string; manner: Manner; ret: number }>([
    { content: '冒险者', manner: 'answer', ret: 1 },
    { content: '敏感的名字', manner: 'answer', ret: 0 },
    { content: '冒险者', manner: 'refuse', ret: 0 },
  ])('content check of $content: $ret', async ({ content, manner, ret }) => {
    const run = start('wechat');
    run.manners.set('/v1/miniGame/msgSecCheckData', manner);
    const callback = vi.fn();
    run.sdk.pxVerifyChatContent({ type: 5, content }, callback);
    await settle();
    expect(callback).toHaveBeenCalledExactlyOnceWith(ret, expect.objectContaining({ ret }));
  });
});
