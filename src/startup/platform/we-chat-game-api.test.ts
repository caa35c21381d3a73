/*
 * Runs the WeChat services against a simulated host and checks what their callbacks hear. `start`
 * builds a fresh API whose video and interstitial are one and the same hand-played advertisement,
 * so a test decides when it loads, fails or closes. Most answers come through promises, so a test
 * calls the API, lets `settle` run the pending work and only then emits events or looks at the
 * callback. The numbers expected are the reply codes, such as 1005 for opened and 1006 for closed
 * or failed.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { Node } from '#engine/node';
import { DESIGN_HEIGHT, DESIGN_WIDTH, screen } from '#engine/screen';
import { host } from '#host/current';
import type { CustomAdOptions } from '#host/services';
import { settle, useFakeTime } from '#tests/hosts/fake-time';
import { HostEvent } from '#tests/hosts/manners';
import { startPlatform } from '#tests/hosts/platform-run';
import { AdType, AdView } from './ad-view';
import { type ConfigData, pe_adPlayState } from './definitions';
import { WeChatGameApi } from './we-chat-game-api';

useFakeTime();

const ADS = { rewarded_video_adUnitId: 'video', screen_adUnitId: 'screen' };

/** An advertisement of the host, played by hand. */
function handAd() {
  // The events stay outside `api` so that a test can emit them, while the code under test only
  // gets their `on` functions for registering listeners.
  const events = {
    load: new HostEvent(),
    error: new HostEvent<{ errMsg: string }>(),
    close: new HostEvent<{ isEnded?: boolean } | undefined>(),
  };
  return {
    ...events,
    api: {
      show: vi.fn(async () => {}),
      load: vi.fn(async () => {}),
      onLoad: events.load.on,
      onError: events.error.on,
      onClose: events.close.on,
    },
  };
}

/**
 * The host's makers are replaced before the API creates its first advertisement, since it keeps
 * the object it gets and would go on using the host's own one.
 */
function start(config: ConfigData = { ad: ADS }) {
  const { sdk, run, posts } = startPlatform('wechat', { launch: { scene: 7 } });
  const ad = handAd();
  run!.api.createRewardedVideoAd = () => ad.api;
  run!.api.createInterstitialAd = () => ad.api;
  const api = new WeChatGameApi(sdk);
  api.init(config);
  api.initHttp();
  return { api, run: run!, posts, ad };
}

// The launch scene given in `start` must come back as JSON text in `options`, and the host's code
// as `param1`. A refusal by the host reaches the callback as 404 with the host's own message,
// without a request to the server.
test('logs in with the host’s code', async () => {
  const { api, run, posts } = start();
  const callback = vi.fn();
  void api.login(callback);
  await settle();
  expect(callback).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ code: 200 }));
  const body = { param1: 'code-player', options: '{"scene":7}', wx_version: '8.0.50', language: 'zh_CN' };
  expect(posts[0]!.body).toMatchObject(body);
  expect(api.hasToken()).toBe(true);

  run.manners.set('login', 'refuse');
  void api.login(callback);
  await settle();
  expect(callback).toHaveBeenLastCalledWith({ code: 404, msg: 'fail cancel' });
});

describe('rewarded videos', () => {
  const { success, fail, error } = pe_adPlayState;

  // A close without a result counts as watched to the end; only a result that lacks a true
  // `isEnded` counts as broken off.
  test.each([
    { result: { isEnded: true }, state: success },
    { result: undefined, state: success },
    { result: { isEnded: false }, state: fail },
  ])('closed with $result: $state', async ({ result, state }) => {
    const { api, ad } = start();
    const callback = vi.fn();
    void api.showRewardedVideoAd(callback);
    await settle();
    ad.close.emit(result);
    // The first close clears the stored callback, so the repeated one must find nobody to tell.
    ad.close.emit(result);
    expect(callback).toHaveBeenCalledExactlyOnceWith(state);
  });

  // With one failure the second `show` succeeds and the close brings `success`. With two, `error`
  // comes before the close, which then changes nothing. Either way the video is loaded again just
  // once.
  test.each([
    { name: 'comes at the second attempt', failures: 1, state: success },
    { name: 'never comes', failures: 2, state: error },
  ])('one that $name', async ({ failures, state }) => {
    const { api, ad } = start();
    for (let i = 0; i < failures; i++) {
      // The host reports the failure twice, as an event and as a rejection. The event comes while
      // the video isn't playing yet, so it must not end the request before the second attempt.
      ad.api.show.mockImplementationOnce(async () => {
        ad.error.emit({ errMsg: 'no ad' });
        throw new Error('no ad');
      });
    }
    const callback = vi.fn();
    void api.showRewardedVideoAd(callback);
    await settle();
    ad.close.emit({ isEnded: true });
    expect(callback).toHaveBeenCalledExactlyOnceWith(state);
    expect(ad.api.load).toHaveBeenCalledOnce();
  });

  test('one that has loaded too late does not show', async () => {
    const { api, ad } = start();
    ad.api.show.mockRejectedValueOnce(new Error('no ad'));
    // Loading takes 20,000 ms but an attempt may last 15,000, so the player hears `error` first.
    // When the load ends after all, nobody waits any more and the second `show` is left out.
    ad.api.load.mockImplementationOnce(() => new Promise(loaded => setTimeout(loaded, 20_000)));
    const callback = vi.fn();
    void api.showRewardedVideoAd(callback);
    await settle();
    expect(callback).toHaveBeenCalledExactlyOnceWith(error);
    expect(ad.api.show).toHaveBeenCalledOnce();
  });

  // Both answers come within the call itself, before any advertisement is made, so there is
  // nothing to settle.
  test.each([
    { config: {}, answer: { code: 404, msg: '没有找到 ad 配置字段' } },
    { config: { ad: {} }, answer: { code: 404, msg: '没有找到 rewarded_video 配置字段' } },
  ])('none is preloaded with $config', ({ config, answer }) => {
    const { api } = start(config);
    const callback = vi.fn();
    api.preloadRewardedVideoAd(callback);
    expect(callback).toHaveBeenCalledExactlyOnceWith(answer);
  });
});

// The preload callback isn't used up by its first answer: a failure and two loads give three
// replies. The failure codes differ, 404 for the video and 1006 for the interstitial.
test.each([
  { name: 'preloadRewardedVideoAd', codes: [404, 200, 200] },
  { name: 'preloadInterstitialAd', codes: [1006, 200, 200] },
] as const)('$name tells of each load and failure', ({ name, codes }) => {
  const { api, ad } = start();
  const heard: number[] = [];
  api[name](({ code }) => heard.push(code));
  ad.error.emit({ errMsg: '' });
  ad.load.emit();
  ad.load.emit();
  expect(heard).toEqual(codes);
});

test('an interstitial is open until the player closes it', async () => {
  const { api, ad } = start();
  const codes: number[] = [];
  void api.showInterstitialAd(({ code }) => codes.push(code));
  await settle();
  expect(codes).toEqual([1005]);
  ad.close.emit(undefined);
  expect(codes).toEqual([1005, 1006]);

  // A failed `show` may or may not be preceded by an error event. The caller must hear 1006 once
  // in both cases, from the rejection if the event is missing and from the event if it came.
  for (const isTold of [false, true]) {
    ad.api.show.mockImplementationOnce(async () => {
      if (isTold) ad.error.emit({ errMsg: 'no ad' });
      throw new Error('no ad');
    });
    const answers: number[] = [];
    void api.showInterstitialAd(({ code }) => answers.push(code));
    await settle();
    expect(answers).toEqual([1006]);
  }
});

test('a custom advertisement is made once and stands where its style says', () => {
  const { api } = start();
  const made: CustomAdOptions[] = [];
  const object = { show: vi.fn(), hide: vi.fn(), destroy: vi.fn(), onLoad() {}, onError() {} };
  host.ads!.custom = options => {
    made.push(options);
    return object;
  };
  // One number is a distance in pixels, a second one a share of the screen: 0.5 of the 844 pixels
  // of height gives the expected 422.
  const style = { left: [20], top: [0, 0.5], fixed: true };
  // Both views name the same ad unit, so the second must take over the object made for the first.
  const views = [1, 2].map(() => new AdView(AdType.customAd, 'unit', style));
  for (const view of views) api.showCustomAd(view);
  expect(made).toEqual([
    { adUnitId: 'unit', adIntervals: expect.any(Number), style: { left: 20, top: 422, fixed: true } },
  ]);
  // The interval is 31 plus a whole number from 0 to 8, which makes 39 the highest value.
  expect(made[0]!.adIntervals).toBeGreaterThanOrEqual(31);
  expect(made[0]!.adIntervals).toBeLessThanOrEqual(39);
  // The object made for the first view is driven through the second here. Of the four calls, just
  // one `show` and one `hide` may reach it: hiding what isn't shown does nothing.
  const view = views[1]!;
  view.hide();
  view.show();
  view.hide();
  view.hide();
  expect([object.show, object.hide].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});

describe('the player’s profile', () => {
  test('comes at once with permission, else after a tap on the host’s button', async () => {
    const { api, run } = start();
    const answers: unknown[] = [];
    const note = (code: number, payload: unknown) => answers.push([code, payload]);
    api.getWxUserInfo(null, note);
    await settle();
    expect(answers.splice(0)).toEqual([[200, { nickName: '冒险者', avatarUrl: 'head.png' }]]);

    // Permission is now missing, and without a node there is no place for the host's button, so
    // the answer is a failure with 1003.
    run.api.getSetting = ({ success }) => success?.({ authSetting: {} });
    api.getWxUserInfo(null, note);
    await settle();
    expect(answers.splice(0)).toEqual([[1003, '发起授权失败']]);

    const taps = new HostEvent<{ userInfo?: { nickName: string } }>();
    const button = { onTap: taps.on, destroy: vi.fn() };
    const create = vi.fn(() => button);
    run.api.createUserInfoButton = create;
    const node = new Node('head');
    node.setSize(145, 95);
    // Between the host's button and the lower edge there are 727 of the phone's 844 pixels.
    screen.resize(390, 844, { above: 83, below: 34 });
    // The screen is shared state, so its design size is restored even if an expectation below
    // fails.
    onTestFinished(() => screen.resize(DESIGN_WIDTH, DESIGN_HEIGHT));
    node.setPosition(375, screen.visibleHeight / 2);
    api.getWxUserInfo(node, note);
    await settle();
    taps.emit({ userInfo: { nickName: '甲' } });
    // The second tap carries no profile and would be answered with 1003 if the first hadn't ended
    // the request.
    taps.emit({});
    expect(answers).toEqual([
      [1007, button],
      [200, { nickName: '甲' }],
    ]);
    expect(button.destroy).toHaveBeenCalledOnce();
    // The middle of what the game has, less half the button.
    const { style } = (create.mock.calls as unknown[][])[0]![0] as { style: Record<string, number> };
    // The node stands in the middle of the width: 156 plus half of 78 is 195, half of the 390
    // pixels.
    expect(style).toMatchObject({ left: expect.closeTo(156), width: expect.closeTo(78) });
    expect(style.top! + style.height! / 2).toBeCloseTo(83 + 727 / 2);
  });
});
