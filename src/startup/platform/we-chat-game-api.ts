/*
 * Answers the game's calls for login, advertisements, permissions and vibration with the host's
 * services, and turns each outcome into a reply code and message. Video and interstitial objects
 * are made on first use and kept. Their listeners are registered once, at creation, and look up
 * the current callback when an event comes, so a new request takes over the events by replacing
 * that callback. The asynchronous show methods compare the stored callback with their own after
 * waiting, to learn whether their request still counts. Calls for a service that the host lacks
 * mostly do nothing or answer with a failure.
 */
import { host } from '#host/current';
import type { InterstitialAd, VideoAd } from '#host/services';
import { settings } from '#settings';
import { HttpCode } from '../web-server/enums';
import { __Route, type WebCallback, type WebReply } from '../web-server/http-util';
import { AdEvent, type AdView } from './ad-view';
import { answerOnce, NO_ANSWER, PATIENCE } from './answer-once';
import { pe_adPlayState } from './definitions';
import { storeForFriends } from './friend-storage';
import { type LoginData, PEApi } from './pe-api';
import type { PaymentRecord } from './records';
import { isShown, playVideo } from './videos';
import { getWxUserInfo } from './we-chat-user-info';

const CANNOT_OPEN = '创建插屏广告失败';
/**
 * In order of strength, as `vibrateShort` uses the strength less one as the index.
 */
const SHOCKS = ['light', 'medium', 'heavy'] as const;

/** The WeChat host's own services, without the maker's SDK. Nothing is paid here. */
export class WeChatGameApi extends PEApi {
  rewardedVideoAd: VideoAd | undefined;
  interstitialAd: InterstitialAd | undefined;
  /** By ad unit. */
  readonly customAdMap = new Map<string, NonNullable<AdView['adObject']>>();
  /**
   * True from a successful start until the video ends; a new request resets it. It decides whether
   * an error event ends the request or is left to the second attempt.
   */
  #isPlaying = false;

  async login(callback: WebCallback): Promise<void> {
    const answer = answerOnce(callback, NO_ANSWER, PATIENCE);
    const login = await host.account?.login();
    if (login?.ok && login.value.code) {
      this.wxLogin(login.value.code, answer);
      return;
    }
    // A host may report success without a code; then the message is taken from that answer.
    // Without an account service there is neither, and the message is empty.
    const error = login?.ok ? login.value : login?.error;
    answer({ code: HttpCode.Not_Found, msg: error?.errMsg ?? '' });
  }

  wxLogin(code: string, callback: WebCallback): void {
    const { platform, app_id, gameVersion, version } = this.sdk;
    const info = host.device.info();
    // The host's login code travels as `param1` and the launch options as JSON text. `version` is
    // the game's own, `wx_version` the host's.
    const body = {
      platform_id: platform,
      app_id,
      param1: code,
      param2: null,
      param3: null,
      options: JSON.stringify(host.life.launch()),
      version: gameVersion,
      wx_version: info.version,
      language: info.language,
      sdk_version: version,
    };
    // `identify` handles the reply before the callback runs, so the caller hears its result and
    // not the raw reply.
    this.httpUtil.request<LoginData>(__Route.login, body, reply => callback(this.identify(reply)));
  }

  // Advertisements

  /** One object serves all videos; the callback hears of each time that the host has loaded one or failed to. */
  createRewardedVideoAd(adUnit: string, preloaded?: WebCallback): VideoAd {
    const ad = host.ads!.rewardedVideo(adUnit);
    ad.onLoad(() => preloaded?.({ code: HttpCode.OK, msg: '预加载成功' }));
    ad.onError(() => {
      preloaded?.({ code: HttpCode.Not_Found, msg: '预加载失败' });
      // As long as it doesn't play, there may be another attempt.
      if (this.#isPlaying) this.#endVideo(pe_adPlayState.error);
    });
    // The event may come without a result, which counts as watched to the end. A result such as `{
    // isEnded: false }` counts as broken off.
    ad.onClose(result =>
      this.#endVideo(!result || result.isEnded ? pe_adPlayState.success : pe_adPlayState.fail),
    );
    this.rewardedVideoAd = ad;
    return ad;
  }

  /**
   * If a video object exists already, the new callback hears just this one answer; the object's
   * listeners go on telling the callback it was made with.
   */
  override preloadRewardedVideoAd(callback: WebCallback): void {
    const { ad } = this.configData;
    if (this.rewardedVideoAd) callback({ code: HttpCode.Message, msg: '已经进行了预加载' });
    else if (!ad) callback({ code: HttpCode.Not_Found, msg: '没有找到 ad 配置字段' });
    else if (!ad.rewarded_video_adUnitId) {
      callback({ code: HttpCode.Not_Found, msg: '没有找到 rewarded_video 配置字段' });
    } else this.createRewardedVideoAd(ad.rewarded_video_adUnitId, callback);
  }

  async showRewardedVideoAd(callback: (state: pe_adPlayState) => void): Promise<void> {
    this.#isPlaying = false;
    this.rewardedVideoAdCallback = callback;
    // Looked up anew at each attempt: an object that exists is reused, and one that could not be
    // made is tried again.
    const find = () => this.rewardedVideoAd ?? this.createRewardedVideoAd(settings.ads.weChatFixed);
    // The stored callback marks the request. It differs as soon as the video has ended or another
    // request has begun.
    const isAwaited = () => this.rewardedVideoAdCallback === callback;
    // `playVideo` also gives true when nobody waits any longer, so its result alone doesn't mean
    // that this request's video is running.
    if (await playVideo(find, isAwaited)) this.#isPlaying = isAwaited();
    else this.#endVideo(pe_adPlayState.error);
  }

  /**
   * The fields are cleared before the callback runs, so that it may ask for the next video at once
   * without losing that request's state.
   */
  #endVideo(state: pe_adPlayState): void {
    const callback = this.rewardedVideoAdCallback;
    this.rewardedVideoAdCallback = undefined;
    this.#isPlaying = false;
    callback?.(state);
  }

  /** Whoever has asked last hears of each load, failure and end. */
  createInterstitialAd(adUnit: string): InterstitialAd {
    const ad = host.ads!.interstitial(adUnit);
    // The field is read at each event, not here, so an object made by preloading later tells
    // whoever shows it.
    const tell = (reply: WebReply) => this.interstitialAdCallback?.(reply);
    ad.onLoad(() => tell({ code: HttpCode.OK, msg: '创建插屏广告成功' }));
    ad.onError(error => tell(closed(CANNOT_OPEN + (error.errMsg ?? ''))));
    ad.onClose(() => tell(closed('用户关闭了插屏广告')));
    this.interstitialAd = ad;
    return ad;
  }

  override preloadInterstitialAd(callback: WebCallback): void {
    if (this.interstitialAd) callback({ code: HttpCode.Message, msg: '已经缓存' });
    else if (!this.configData.ad) callback({ code: HttpCode.Not_Found, msg: 'ad 字段不存在' });
    else {
      // Must be set before the advertisement is made, or an early load event would find nobody to
      // tell.
      this.interstitialAdCallback = callback;
      this.createInterstitialAd(settings.ads.weChatFixed);
    }
  }

  /** The callback hears that the advertisement has opened, and then that it was closed; or that it cannot open. */
  override async showInterstitialAd(callback: WebCallback): Promise<void> {
    const unit = this.configData.ad?.screen_adUnitId;
    if (!this.configData.ad) callback(closed('adv_unit_conf 字段不存在'));
    else if (!unit) callback({ code: HttpCode.Not_Found, msg: 'screen 字段不存在' });
    else {
      let hasFailed = false;
      // A new function for each request, so the comparison below tells two requests apart even if
      // both pass the same callback. It remembers whether the latest reply was a failure.
      const answer = (reply: WebReply) => {
        hasFailed = reply.code === HttpCode.Close;
        callback(reply);
      };
      this.interstitialAdCallback = answer;
      const shown = await isShown(() => this.interstitialAd ?? this.createInterstitialAd(unit));
      // A newer request has taken over while this one waited, and the outcome is left to that one.
      if (this.interstitialAdCallback !== answer) return;
      if (shown.ok) answer({ code: HttpCode.Open, msg: 'show插屏广告成功' });
      // The advertisement itself may have told already.
      else if (!hasFailed) answer(closed(CANNOT_OPEN + (shown.error.errMsg ?? '')));
    }
  }

  /**
   * A descriptor that has its banner already keeps it, so repeated calls make no second one.
   */
  override showBanner(ad: AdView): void {
    ad.adObject ??= this.getBannerAd(ad);
  }

  /** Makes the advertisement; the descriptor shows it. */
  override showCustomAd(view: AdView): void {
    if (view.adObject || !host.ads?.custom) return;
    const { adunit, style } = view;
    const known = this.customAdMap.get(adunit);
    // Views of the same ad unit share one object, which stays at the place worked out for the
    // first of them.
    if (known) {
      view.adObject = known;
      return;
    }
    const { screenWidth, screenHeight } = host.device.info();
    const ad = host.ads.custom({
      adUnitId: adunit,
      // Seconds; spread, so that not all places change at once.
      adIntervals: 31 + Math.floor(9 * Math.random()),
      style: {
        left: placeOf(style.left, screenWidth),
        top: placeOf(style.top, screenHeight),
        fixed: style.fixed,
      },
    });
    ad.onError(() => view.setAdCallback(AdEvent.onError));
    ad.onLoad(() => view.setAdCallback(AdEvent.onLoad));
    this.customAdMap.set(adunit, ad);
    view.adObject = ad;
  }

  // The player's account

  getWxUserInfo(...request: Parameters<typeof getWxUserInfo>): void {
    // The bare name means the imported function, not this method, so nothing calls itself here.
    // The outcome comes through the callback alone.
    void getWxUserInfo(...request);
  }

  override getAuth(callback: WebCallback): void {
    this.checkAuthByScope('scope.userInfo', callback);
  }

  /**
   * Reads a permission that was given earlier, while `getAuthByScope` asks the host to grant it. A
   * failed answer or a missing account service counts as not granted in both.
   */
  override async checkAuthByScope(scope: string, callback: WebCallback): Promise<void> {
    const answer = await host.account?.settings(false);
    callback(authorised(answer?.ok && answer.value.authSetting?.[scope]));
  }

  override async getAuthByScope(scope: string, callback: WebCallback): Promise<void> {
    const answer = await host.account?.authorize(scope);
    callback(authorised(answer?.ok));
  }

  override uploadUserStorage(key: string, value: unknown, callback?: WebCallback): void {
    void storeForFriends(key, value, callback);
  }

  override reportEvent(name: string, data: Record<string, unknown>): void {
    host.reportEvent?.(name, data);
  }

  /** From 1 to 3. */
  override vibrateShort(strength = 1): void {
    // Strength 1 gives `light` and 3 gives `heavy`; 0 or 4 finds no entry and the device stays
    // still.
    const shock = SHOCKS[strength - 1];
    if (shock) host.vibration?.short(shock);
  }

  override vibrateLong(): void {
    host.vibration?.long();
  }

  pay(record: PaymentRecord, callback: WebCallback): void {
    // The answer comes before `pay` returns, with the record handed back as it was given.
    callback({ code: HttpCode.OK, msg: '充值成功', data: record });
  }
}

function authorised(isGranted: boolean | undefined): WebReply {
  return isGranted ? { code: HttpCode.OK, msg: '已授权' } : { code: HttpCode.Message, msg: '未授权' };
}

/**
 * A failure to open and a close by the player share this code; only the message tells them apart.
 */
const closed = (msg: string): WebReply => ({ code: HttpCode.Close, msg });

/** In the host's pixels. */
function placeOf([pixels = 0, share]: number[], length: number): number {
  // A share takes precedence over pixels: on a length of 844, `[0, 0.5]` gives 422, `[20]` gives
  // 20 and an empty list 0. A share of 0 counts as well, because only a missing one is passed
  // over.
  return share === undefined ? pixels : share * length;
}
