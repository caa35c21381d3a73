/*
 * Runs CorvaneSdk on simulated WeChat, ByteDance and browser hosts under a fake clock, and checks
 * what the game hears and what the hosts and servers receive. Cases get their own platform from
 * startPlatform, which returns the SDK together with records such as posts and seen. Manners set
 * how a named host call or server path behaves, and must be in place before the operation that
 * uses it. settle then lets the pending answers and time limits run out before the expectations
 * are checked.
 */
import { describe, expect, test, vi } from 'vitest';
import { storage } from '#engine/storage';
import { settle, useFakeTime } from '#tests/hosts/fake-time';
import type { Manner } from '#tests/hosts/manners';
import { startPlatform } from '#tests/hosts/platform-run';
import { gameApi } from '../game-api';
import { type CorvaneSdk, pe_adPlayState } from './cv-sdk';

// The limits under test last 30,000 and 600,000 ms, which would otherwise have to pass in real
// time.
useFakeTime();

/**
 * The price is in yuan and is text, as the game hands it over; the conversion to fen happens
 * inside pay.
 */
const ORDER = {
  cp_trade_sn: '31',
  product_id: '5',
  product_name: '月卡',
  total_charge: '6',
  callback_url: 'https://game.example.com/pay',
};

/**
 * Also a check in itself: it fails unless the login gives exactly one answer, with code 200. Tests
 * that need a player who is already in call it first.
 */
async function logIn(sdk: CorvaneSdk) {
  const answer = vi.fn();
  sdk.login(answer);
  await settle();
  expect(answer).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ code: 200 }));
}

describe('login on a mini-game host', () => {
  // Only iOS leads to channel 1002. A WeChat device that names no system and a Windows device on
  // ByteDance both fall to the Android channel, 1001.
  test.each([
    { kind: 'wechat', system: { platform: 'ios', system: 'iOS 17' }, channel: '1002' },
    { kind: 'wechat', system: {}, channel: '1001' },
    { kind: 'bytedance', system: { platform: 'windows', system: 'Windows 11' }, channel: '1001' },
  ] as const)('$kind $system.platform', async ({ kind, system, channel }) => {
    const { sdk, posts, maker } = startPlatform(kind, { system, launch: { scene: 1, query: { from: 'a' } } });
    await logIn(sdk);
    expect(posts).toHaveLength(1);
    expect(posts[0]!.url).toBe('https://game.example.com/web_server/login');
    expect(posts[0]!.body).toMatchObject({
      platform_id: 2,
      app_id: '1000',
      param1: 'session-1001',
      uid: '1001',
      game_ver: '1.0.0',
      game_channel_id: channel,
      options: '{"scene":1,"query":{"from":"a"}}',
    });
    // The game keeps the id as a number, while the report to the platform further down carries it
    // as the text '10001'.
    expect(sdk.getUserData()).toMatchObject({ id: 10_001, token: expect.stringMatching(/^\w{32}$/) });
    // The maker's platform hears whom the game has let in.
    const login = maker.reports.find(({ path }) => path === '/v1/data/statistic');
    expect(login?.body.verify).toMatchObject({ user_id: '10001' });
  });
});

test('who has to sign up at ByteDance first has the time for it', async () => {
  const { sdk, run } = startPlatform('bytedance');
  // 120,000 ms lies beyond the usual 30,000 but within the 600,000 allowed on ByteDance. With the
  // shorter limit the player would get NO_ANSWER, and logIn would fail on its code.
  run!.api.login = ({ success }) => void setTimeout(() => success?.({ code: 'code-player' }), 120_000);
  await logIn(sdk);
});

describe.each(['wechat', 'bytedance'] as const)('whatever %s does, there is one answer to', kind => {
  type Callback = (answer: unknown) => void;
  // Each operation lists the host calls and server paths it may pass through; each of them is made
  // to misbehave in turn while the rest work normally.
  const operations: { name: string; calls: string[]; run(sdk: CorvaneSdk, callback: Callback): void }[] = [
    {
      name: 'the login',
      calls: ['login', '/v2/oauth/thirdOpenAuthorize', '/web_server/login'],
      run: (sdk, callback) => sdk.login(callback),
    },
    {
      name: 'the server list',
      calls: ['/web_server/list'],
      run: (sdk, callback) => sdk.getServerList(callback),
    },
    {
      name: 'the notices',
      calls: ['/web_server/loginNotice'],
      run: (sdk, callback) => sdk.getGameNoticeList(24, callback),
    },
    {
      name: 'a payment',
      calls: ['/v1/payment/order', '/v1/sdkOrder/placeAnOrder', 'requestMidasPayment', 'requestGamePayment'],
      run: (sdk, callback) => sdk.pay(ORDER, callback),
    },
    {
      name: 'a content check',
      calls: ['/v1/miniGame/msgSecCheckData'],
      run: (sdk, callback) => sdk.checkContent('名字', 2, callback),
    },
    {
      name: 'a survey',
      calls: ['navigateToMiniProgram'],
      run: (sdk, callback) => sdk.toServey({}, callback),
    },
    {
      name: 'the shortcut',
      calls: ['addShortcut'],
      run: (sdk, callback) => sdk.pxInstallShortcut({ success: callback, fail: callback }),
    },
    {
      name: 'saving a value',
      calls: ['setUserCloudStorage'],
      run: (sdk, callback) => sdk.saveGameData('key', '1', callback),
    },
  ];
  const manners: Manner[] = ['answer', 'refuse', 'silent', 'lost', 'broken', 'twice'];

  // One case arises for each pair of operation and call, so the login alone gives three. That
  // makes 13 cases per host, each run with all six manners.
  test.each(operations.flatMap(operation => operation.calls.map(call => ({ ...operation, call }))))(
    '$name ($call)',
    async ({ call, run }) => {
      for (const manner of manners) {
        // A new platform for each manner keeps a pending answer or a cached list from reaching the
        // next round.
        const platform = startPlatform(kind);
        // The login's own calls are left out, since logging in here would use them up before the
        // manner is set.
        if (!call.includes('login') && call !== '/v2/oauth/thirdOpenAuthorize') await logIn(platform.sdk);
        platform.run!.manners.set(call, manner);
        const callback = vi.fn();
        run(platform.sdk, callback);
        await settle();
        // Silence is what the time limits are for, and a doubled answer is what answerOnce holds
        // back. The manner is passed as the message, so a failure names the one that caused it.
        expect(callback, manner).toHaveBeenCalledOnce();
      }
    },
  );
});

describe('rewarded videos', () => {
  const { success, fail, error } = pe_adPlayState;

  // Step 1 is reported when a video is started, step 2 only when it was watched to the end. A
  // player who breaks off gets fail, a host that cannot show the video gives error, and neither
  // reaches step 2.
  test.each([
    { place: 'wechat', manners: {}, result: success, steps: [1, 2] },
    { place: 'bytedance', manners: {}, result: success, steps: [1, 2] },
    { place: 'wechat', manners: { watchAd: 'refuse' }, result: fail, steps: [1] },
    { place: 'wechat', manners: { showAd: 'refuse' }, result: error, steps: [1] },
    { place: 'browser', manners: {}, result: success, steps: [1, 2] },
  ] as const)('$place, $manners: $result', async ({ place, manners, result, steps }) => {
    const { sdk, run, seen, reportEvent } = startPlatform(place);
    for (const [name, manner] of Object.entries(manners)) run?.manners.set(name, manner);
    // The callback writes into the same list as the view and the music, so its place among them
    // can be checked.
    const callback = vi.fn(() => void seen.push('answer'));
    sdk.showRewardedVideoAd(801, callback, false, 3);
    await settle();
    expect(callback).toHaveBeenCalledExactlyOnceWith(result);
    // The order matters: the loading cover is gone before the game gets its answer, and the ads
    // and music return only after the callback has run.
    expect(seen).toEqual(['hide ads', 'silence', 'wait', 'go on', 'answer', 'show ads', 'music']);
    // The server and the player come from the running game, and the last argument of the call, 3,
    // becomes id.
    const event = { server_id: 24, time: expect.any(Number), pid: 7, ad_id: 801, id: 3 };
    expect(reportEvent.mock.calls).toEqual(steps.map(step => ['ad', { ...event, step }]));
  });

  test.each([
    { lacks: 'createRewardedVideoAd', result: error },
    { lacks: 'reportEvent', result: success },
  ])('a host without $lacks answers at once', async ({ lacks, result }) => {
    const { sdk, seen } = startPlatform('wechat', { without: [lacks] });
    const callback = vi.fn();
    sdk.showRewardedVideoAd(801, callback);
    // One second is far below the 30,000 and 600,000 ms limits, so an answer by now cannot be the
    // one a time limit gives.
    await vi.advanceTimersByTimeAsync(1000);
    expect(callback).toHaveBeenCalledExactlyOnceWith(result);
    // Music as the last event shows that the ending ran through, even where the host lacks a
    // function.
    expect(seen.at(-1)).toBe('music');
  });

  test('one whose end the host keeps to itself holds up no later one', async () => {
    const { sdk, run } = startPlatform('wechat');
    const [first, second] = [vi.fn(), vi.fn()];
    run!.manners.set('watchAd', 'silent');
    sdk.showRewardedVideoAd(801, first);
    // A request within 30,000 ms of the running video is refused. At 40,000 that time has passed,
    // so the second request ends the first as error and starts its own video.
    await vi.advanceTimersByTimeAsync(40_000);
    // The manner changes before the second request, so that one is watched normally while the
    // first never hears from the host.
    run!.manners.set('watchAd', 'answer');
    sdk.showRewardedVideoAd(801, second);
    await vi.advanceTimersByTimeAsync(1000);
    expect(first).toHaveBeenCalledExactlyOnceWith(error);
    expect(second).toHaveBeenCalledExactlyOnceWith(success);
  });

  test('who has the privilege watches only when forced', async () => {
    const { sdk, seen, reportEvent } = startPlatform('wechat', { skipsAds: true });
    const callback = vi.fn();
    sdk.showRewardedVideoAd(1703, callback);
    // Checked without settling, because the privileged path answers inside the call itself.
    expect(callback).toHaveBeenCalledExactlyOnceWith(success);
    // Skipping touches neither the ads, the music nor the loading cover, and sends no report.
    expect([seen, reportEvent.mock.calls]).toEqual([[], []]);
    // The third argument forces the video despite the privilege. The callback's count rises from
    // one to two, and the two reports are the start and the completed watching.
    sdk.showRewardedVideoAd(1703, callback, true);
    await settle();
    expect(callback).toHaveBeenCalledTimes(2);
    expect(reportEvent).toHaveBeenCalledTimes(2);
  });

  test('a second tap costs nobody the reward', async () => {
    const { sdk, seen } = startPlatform('wechat');
    const [first, second] = [vi.fn(), vi.fn()];
    sdk.showRewardedVideoAd(801, first);
    // Comes while the first video is less than 30,000 ms old, so it gets fail at once and the
    // first keeps its claim to the reward.
    sdk.showRewardedVideoAd(801, second);
    await settle();
    expect(second).toHaveBeenCalledExactlyOnceWith(fail);
    expect(first).toHaveBeenCalledExactlyOnceWith(success);
    // The refused tap returns before it pauses anything, so the music resumes once, for the first
    // video.
    expect(seen.filter(event => event === 'music')).toHaveLength(1);
  });
});

describe('reminders', () => {
  // Acceptance is stored as '1' and sent with isCancel 0; rejection is stored as '2' and sent with
  // isCancel 1.
  test.each([
    { answer: { t1: 'accept' }, kept: '1', isCancel: 0 },
    { answer: { t1: 'reject' }, kept: '2', isCancel: 1 },
  ])('the answer $answer is kept and sent', async ({ answer, kept, isCancel }) => {
    // The promise never resolves, so only what is stored and sent before the game server replies
    // is tested.
    const request = vi.spyOn(gameApi, 'request').mockReturnValue(new Promise(() => {}));
    const { sdk, run, seen } = startPlatform('wechat');
    await logIn(sdk);
    // The host's answer is a map from template id to choice, so 't1' has to match the template
    // asked for below.
    run!.api.requestSubscribeMessage = ({ success }) => success?.(answer);
    sdk.subscribeSystemMessage('t1', 8);
    await settle();
    expect(storage.get('subscribe_8')).toBe(kept);
    expect(seen).toEqual([`keep subscribe_8 ${kept}`]);
    const body = { types: [8], isCancel, game_id: '10001', open_id: 'player' };
    expect(request).toHaveBeenCalledExactlyOnceWith('area.areaHandler.subscribe', body, expect.anything());
  });

  test('one question at a time, and another one after a failure', async () => {
    vi.spyOn(gameApi, 'request').mockReturnValue(new Promise(() => {}));
    const { sdk, run, seen } = startPlatform('wechat');
    const asked = () => run!.manners.optionsOf('requestSubscribeMessage').length;
    // The order is deliberate: a refusal and a silence each have to release the flag that blocks
    // further questions, or the next round would ask nothing. The silent round is released by the
    // 600,000 ms limit.
    for (const manner of ['refuse', 'silent', 'answer'] as const) {
      run!.manners.set('requestSubscribeMessage', manner);
      const before = asked();
      sdk.subscribeSystemMessage('t1', 8);
      // Falls while the first question is still open and is dropped, not queued, so the count
      // rises by one per round instead of two.
      sdk.subscribeSystemMessage('t2', 7);
      await settle();
      expect(asked()).toBe(before + 1);
    }
    // The two failed rounds carry no data and store nothing; only the last one leaves a choice.
    expect(seen).toEqual(['keep subscribe_8 1']);
  });
});

describe('records', () => {
  // Parts of a yuan are cut off before the conversion, not rounded: 6.9 becomes 6 and then 600
  // fen, where rounding would give 700.
  test.each([
    { total_charge: '6', fen: '600' },
    { total_charge: '6.9', fen: '600' },
    { total_charge: '648', fen: '64800' },
  ])('$total_charge yuan are $fen fen', async ({ total_charge, fen }) => {
    const { sdk } = startPlatform('browser');
    const callback = vi.fn();
    sdk.pay({ ...ORDER, total_charge }, callback);
    const data = { total_charge: fen, role_id: '7', role_level: 10, server_id: '24', rate: '10' };
    expect(callback).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ code: 200, data: expect.objectContaining(data) }),
    );
  });

  // A price of 0.5 loses its fraction and becomes 0, which fails the test for an amount above zero
  // just as -6 does. The refusal comes before the platform is asked.
  test.each(['0', '0.5', '-6', ''])('%s yuan are no price', total_charge => {
    const { sdk } = startPlatform('browser');
    const callback = vi.fn();
    sdk.pay({ ...ORDER, total_charge }, callback);
    expect(callback).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ msg: '充值失败' }));
  });

  test('a role report tells the time of what it reports', () => {
    // A fixed clock lets the expected times be written out in full.
    vi.setSystemTime(1_700_000_000_000);
    const { sdk } = startPlatform('browser');
    const upload = vi.spyOn(sdk.peApi, 'upploadRoleData');
    for (const action of [1, 2, 3]) sdk.upploadRoleData(action);
    const times = upload.mock.calls.map(([role]) => [role.role_create_time, role.role_update_time]);
    // One row for each action from 1 to 3. Action 2 fills the creation time and action 3 the
    // update time, in milliseconds as text; '-1' stands where the action says nothing about that
    // time.
    expect(times).toEqual([
      ['-1', '-1'],
      ['1700000000000', '-1'],
      ['-1', '1700000000000'],
    ]);
  });

  test('a survey learns who the player is, and since when', () => {
    const { sdk } = startPlatform('browser');
    const survey = vi.spyOn(sdk.peApi, 'pxToSurvey');
    sdk.toServey({ survey_id: 3 }, () => {});
    // The request's own fields are merged with the player's. The level is text here, whereas a
    // payment record holds it as the number 10.
    expect(survey.mock.calls[0]![0]).toMatchObject({
      role_id: '7',
      role_level: '10',
      server_id: '24',
      survey_id: 3,
      role_create_time: new Date(1_700_000_000_000).toLocaleString(),
    });
  });

  test('before the game login there is nothing to report or to pay', () => {
    // Here the game has no role and area yet. A report is then dropped without a word, while a
    // payment must still answer its caller, with code 1001.
    const { sdk } = startPlatform('browser', { isUnknown: true });
    const upload = vi.spyOn(sdk.peApi, 'upploadRoleData');
    const callback = vi.fn();
    sdk.upploadRoleData(1);
    sdk.pay(ORDER, callback);
    expect(upload).not.toHaveBeenCalled();
    expect(callback).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ code: 1001 }));
  });
});

// WeChat gives scenes as numbers and ByteDance as text, where the leading zero counts. A scene
// that isn't listed gives 0, and so does any scene in a browser, for which there is no table.
test.each([
  { place: 'wechat', scene: 1023, start: 2 },
  { place: 'wechat', scene: 1271, start: 1 },
  { place: 'wechat', scene: 1001, start: 0 },
  { place: 'bytedance', scene: '021020', start: 2 },
  { place: 'bytedance', scene: '021036', start: 1 },
  { place: 'browser', scene: 1023, start: 0 },
] as const)('launched on $place from $scene: $start', ({ place, scene, start }) => {
  const { sdk } = startPlatform(place, { launch: { scene } });
  expect(sdk.getStartScene()).toBe(start);
});

describe('the server list', () => {
  test('comes fresh, then at once while the next is fetched', async () => {
    const { sdk, posts } = startPlatform('wechat');
    await logIn(sdk);
    const [first, second, third] = [vi.fn(), vi.fn(), vi.fn()];
    sdk.getServerList(first);
    // Asked before the first list has arrived, so this request cannot be served from memory and
    // has to wait too.
    sdk.getServerList(second);
    await settle();
    sdk.getServerList(third);
    // Checked before settling: the list from the earlier requests is handed over within the call,
    // while a new one is still on its way.
    expect(third).toHaveBeenCalledOnce();
    await settle();
    for (const callback of [first, second, third]) {
      expect(callback).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ code: 200 }));
    }
    const list = { platform_id: 2, tishen: 0, zone_id: 1, clientVer: 'v6.2.1', version: 1621, id: 10_001 };
    expect(posts[1]!.body).toMatchObject(list);
    // The login and one fetch for each of the three requests, the one answered from memory
    // included.
    expect(posts).toHaveLength(4);
  });

  test('a failure is forgotten', async () => {
    const { sdk, run } = startPlatform('wechat');
    await logIn(sdk);
    const codes: number[] = [];
    // The refused list must not be remembered, or the second request would get the 404 again at
    // once.
    for (const manner of ['refuse', 'answer'] as const) {
      run!.manners.set('/web_server/list', manner);
      sdk.getServerList(({ code }) => codes.push(code));
      await settle();
    }
    expect(codes).toEqual([404, 200]);
  });

  test('nobody gets it before the login', () => {
    const { sdk } = startPlatform('wechat');
    const callback = vi.fn();
    sdk.getServerList(callback);
    // Code 1001 comes within the call, without waiting for a server.
    expect(callback).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ code: 1001 }));
  });

  test.each([
    { verData: 'v6.2.1', isTishen: true },
    { verData: 'v6.2.0', isTishen: false },
  ])('tells whether this version is being reviewed ($verData)', async ({ verData, isTishen }) => {
    const { sdk } = startPlatform('wechat');
    await logIn(sdk);
    // Until a server list has brought a version, the player's data holds none that could match.
    expect(sdk.isTishen()).toBe(false);
    // The replacement answers immediately, so the result can be read straight after the request.
    // Its verData ends up in the player's data, where isTishen compares it with the game's
    // version: 'v6.2.1' matches and 'v6.2.0' doesn't.
    vi.spyOn(sdk.peApi.httpUtil, 'request').mockImplementation((_route, _body, callback) =>
      callback({ code: 200, msg: '', data: { verData } as never }),
    );
    sdk.getServerList(() => {});
    expect(sdk.isTishen()).toBe(isTishen);
  });
});
