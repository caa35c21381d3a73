/*
 * Connects the game's login, payment, video, survey, sharing and other requests to the channel SDK
 * of a mini-game host, and turns each outcome into the web reply or ad state that the game
 * expects. init has to come before login, since it picks the settings whose ids wxLogin sends. A
 * login goes from the SDK's session to the web server, then back to the SDK with the accepted
 * user, before the caller hears of it. Login sets its own time limit; pay, the survey and the
 * content check set none here, so CorvaneSdk wraps their callbacks in answerOnce.
 */
import { host } from '#host/current';
import type { VideoAd } from '#host/services';
import { settings } from '#settings';
import { CCError } from '../cc-log';
import sdk from '../sdk';
import type { SdkSession } from '../sdk/channel-adapter';
import { text } from '../sdk/records';
import { HttpCode } from '../web-server/enums';
import { __Route, type WebCallback } from '../web-server/http-util';
import { answerOnce, NO_ANSWER, PATIENCE, PLAYER_TIME } from './answer-once';
import { type ConfigData, pe_adPlayState } from './definitions';
import { storeForFriends } from './friend-storage';
import { type LoginData, type Outcome, PEApi, type SubscribeAnswer } from './pe-api';
import type { PaymentRecord, RoleData, SurveyRecord } from './records';
import { starred } from './starred';
import { playVideo } from './videos';

const REWARDED_VIDEO = 2;
const SHARE_MENUS = 1;
const TEXT_CHECK = 3;

/** The mini-game hosts, through the maker's SDK. */
export class CVApi extends PEApi {
  /**
   * Holds the WeChat settings until init has looked at the host.
   */
  sdkConfig: (typeof settings.sdkConfig)['wechat'] = settings.sdkConfig.wechat;
  /**
   * Undefined until the first video is asked for. Later videos use the same ad, so its onClose
   * handler is registered once and not again for each showing.
   */
  rewardedVideoAd: VideoAd | undefined;

  override init(config: ConfigData): void {
    super.init(config);
    // Any host other than ByteDance gets the WeChat settings.
    this.sdkConfig = host.kind === 'bytedance' ? settings.sdkConfig.bytedance : settings.sdkConfig.wechat;
    sdk.pxInit({
      ...this.sdkConfig,
      game_ver: '1.0.0',
      // The share menu is asked for only after the SDK has started; a failed start is logged and
      // leaves it out.
      success: () => this.pxShareWxMessage({ type: SHARE_MENUS }),
      fail: error => CCError('SDK start:', error),
    });
  }

  /** First with the platform, then with the game's web server. */
  login(callback: WebCallback): void {
    // A player whom ByteDance doesn't know logs in there first.
    const time = host.kind === 'bytedance' ? PLAYER_TIME : PATIENCE;
    // One limit spans both steps, the SDK login and the web server's reply: 600,000 ms on
    // ByteDance and 30,000 ms elsewhere. Whatever arrives later is dropped, so the caller never
    // hears twice.
    const answer = answerOnce(callback, NO_ANSWER, time);
    sdk.pxLogin({
      success: session => this.wxLogin(session, answer),
      fail: ({ msg }) => answer({ code: HttpCode.Not_Found, msg: msg ?? '' }),
    });
  }

  wxLogin({ session_id, game_ver, uid }: SdkSession, callback: WebCallback): void {
    const { game_id, channel_id, ios_game_channel_id, android_game_channel_id } = this.sdkConfig;
    // Only iOS gets its own game_channel_id; every other system, Windows included, sends the
    // Android one. The device details go along on WeChat alone, while other hosts send '{}'.
    const body = {
      platform_id: 2,
      app_id: game_id,
      param1: session_id,
      param2: null,
      param3: null,
      options: JSON.stringify(host.life.launch()),
      version: this.sdk.gameVersion,
      systemInfo: host.kind === 'wechat' ? JSON.stringify(host.device.info()) : '{}',
      sdk_version: this.sdk.version,
      channel_id,
      game_ver,
      uid,
      game_channel_id: host.device.os() === 'ios' ? ios_game_channel_id : android_game_channel_id,
    };
    this.httpUtil.request<LoginData>(__Route.login, body, reply => {
      // The SDK is told before the caller, and only when the server has accepted the player and
      // sent data. The callback below runs for refusals too.
      if (reply.code === HttpCode.OK && reply.data) this.login2(reply.data);
      callback(this.identify(reply));
    });
  }

  /** The platform learns whom the game has let in. */
  login2({ prefix, user_id, access_token }: LoginData): void {
    sdk.onLoginRsp({
      prefix,
      user_id: user_id ?? '',
      access_token: access_token ?? '',
      // A failure here is only logged: the web server has already let the player in, and the login
      // goes on.
      fail: error => CCError('SDK login:', error.msg),
    });
  }

  createRewardedVideoAd(): VideoAd {
    const { weChatVideo, byteDanceVideo } = settings.ads;
    const ad = sdk.pxCreateWxAd({
      type: REWARDED_VIDEO,
      adUnitId: host.kind === 'bytedance' ? byteDanceVideo : weChatVideo,
      errorCallback: error => CCError('rewarded video:', error),
    });
    // Only a close with isEnded set earns the reward. Closing early, or a close event without a
    // result, counts as fail.
    ad.onClose(result => this.#endVideo(result?.isEnded ? pe_adPlayState.success : pe_adPlayState.fail));
    this.rewardedVideoAd = ad;
    return ad;
  }

  async showRewardedVideoAd(callback: (state: pe_adPlayState) => void): Promise<void> {
    // Must be stored before playVideo runs, because the second function below compares it with
    // this request's callback. Once a newer request or an end has replaced it, that comparison is
    // false.
    this.rewardedVideoAdCallback = callback;
    const isShown = await playVideo(
      () => this.rewardedVideoAd ?? this.createRewardedVideoAd(),
      () => this.rewardedVideoAdCallback === callback,
    );
    // A video that was shown reports its end through onClose; one that could not be shown is ended
    // here, as error.
    if (!isShown) this.#endVideo(pe_adPlayState.error);
  }

  #endVideo(state: pe_adPlayState): void {
    const callback = this.rewardedVideoAdCallback;
    // Cleared before the call, so a second end event finds nothing to call, and a callback that
    // starts another video at once doesn't have its new callback wiped.
    this.rewardedVideoAdCallback = undefined;
    callback?.(state);
  }

  pay(record: PaymentRecord, callback: WebCallback): void {
    // The promise is not awaited; the outcome comes through the callbacks. Each of the three
    // replies carries the record, so the caller can tell which order it belongs to.
    void sdk.pxBuy({
      ...record,
      success: () => callback({ code: HttpCode.OK, msg: '充值成功', data: record }),
      // No other answer may follow, and the player must be able to try again.
      paysElsewhere: () => callback({ code: HttpCode.Message, msg: '请在打开的页面完成支付', data: record }),
      fail: error => {
        CCError('SDK payment:', error.msg);
        callback({ code: HttpCode.Error, msg: '充值失败', data: record });
      },
    });
  }

  override pxToSurvey(survey: SurveyRecord, callback: WebCallback): void {
    sdk.pxToSurvey({
      ...survey,
      success: () => callback({ code: HttpCode.OK, msg: '填写调查问卷成功', data: survey }),
      fail: () => callback({ code: HttpCode.Error, msg: '填写调查问卷失败', data: survey }),
    });
  }

  override upploadRoleData(role: RoleData): void {
    sdk.pxUploadRoleData({ ...role });
  }

  override reportEvent(name: string, data: Record<string, unknown>): void {
    // On a host without reportEvent the event is dropped silently.
    host.reportEvent?.(name, data);
  }

  override pxGetClickData(event: string, id: string, level: string): void {
    sdk.pxGetClickData({ event, id, level });
  }

  override checkContent(content: string, scene: number, callback: WebCallback): void {
    // Any ret other than 1 is a refusal, and its data is then the starred text instead of the
    // platform's reply.
    sdk.pxVerifyChatContent({ type: TEXT_CHECK, content, scene }, (ret, reply) => {
      if (ret === 1) callback({ code: HttpCode.OK, msg: '检测成功', data: reply });
      else callback({ code: HttpCode.Error, msg: '检测失败', data: starred(content) });
    });
  }

  override uploadUserStorage(key: string, value: unknown, callback?: WebCallback): void {
    void storeForFriends(key, value, callback);
  }

  override pxToSubscribeMessage(template: string, callback: WebCallback<SubscribeAnswer>): void {
    sdk.pxToSubscribeMessage({
      tmplIds: [template],
      success: result => {
        const { game_id, open_id } = result;
        // The two ids come after the spread, so their text forms win over the raw ones. The other
        // entries stay, among them the player's choice under the template's id, such as t1:
        // 'accept', which CorvaneSdk looks up there.
        const content = { ...result, game_id: text(game_id), open_id: text(open_id) };
        callback({ code: HttpCode.OK, msg: '', data: { content } });
      },
      // A failure carries no data, and subscribeSystemMessage therefore keeps no choice for it.
      fail: ({ errMsg }) => callback({ code: HttpCode.Error, msg: text(errMsg) }),
    });
  }

  override pxShareWxMessage(request: { type: number }): void {
    sdk.pxShareWxMessage(request);
  }

  override pxToService(): void {
    sdk.pxToService();
  }

  override pxGetGameClubData(request: Outcome): void {
    sdk.pxGetGameClubData(request);
  }

  override pxInstallShortcut(request: Outcome): void {
    sdk.pxInstallShortcut(request);
  }

  /** Mini games cannot leave for a page; where the host has no window for it, the player opens it elsewhere. */
  override async openURL(url: string): Promise<void> {
    // Without a web view the result is undefined, which is treated like a failed opening and leads
    // on to the clipboard.
    const opened = await host.programs?.openWebView?.({ url, referer: '' });
    if (opened?.ok) return;
    // The hint to paste the link appears only if the copy has worked.
    const copied = await host.clipboard?.write(url);
    if (copied?.ok) host.dialogs?.toast('链接已复制，请在浏览器中打开');
  }
}
