import { CCLog } from '../cc-log';
import { HttpCode } from '../web-server/enums';
import { __Route, HttpUtil, type WebCallback, type WebReply } from '../web-server/http-util';
import type { AdView } from './ad-view';
import type { ConfigData, pe_adPlayState, Sdk } from './definitions';
import type { PaymentRecord, RoleData, SurveyRecord } from './records';

/** Who the web server says the player is. */
export interface Identity {
  id: number;
  token: string;
  /** The version that is under the host's review, if any. */
  extend: string;
}

/** What the web server answers a login with. */
export interface LoginData {
  id: number;
  token: string;
  verData?: string;
  /** Of the maker's platform, which gets them back. */
  prefix?: string;
  access_token?: string;
  user_id?: string | number;
  expires?: number;
}

export interface Outcome {
  success?(result?: unknown): void;
  fail?(error?: unknown): void;
}

const NOT_OFFERED: WebReply = { code: HttpCode.Not_Found, msg: '当前终端暂不支持该功能' };

/**
 * The way to one kind of host. What is the same everywhere stands here, and for the rest a neutral answer; adapters
 * replace what their host can do.
 */
export abstract class PEApi {
  httpUtil!: HttpUtil;
  userData: Identity | undefined;
  configData: ConfigData = {};
  rewardedVideoAdCallback: ((state: pe_adPlayState) => void) | undefined;
  interstitialAdCallback: WebCallback | undefined;
  _getServerListCache: WebReply<{ verData?: string }> | undefined;

  constructor(readonly sdk: Sdk) {}

  abstract login(callback: WebCallback): void;
  abstract showRewardedVideoAd(callback: (state: pe_adPlayState) => void): void;
  abstract pay(record: PaymentRecord, callback: WebCallback): void;

  init(config: ConfigData): void {
    this.configData = config;
  }

  /** Again after a change of the facade's status, which chooses the server. */
  initHttp(): void {
    this.httpUtil = new HttpUtil(this);
  }

  hasToken(): boolean {
    return Boolean(this.userData?.token);
  }

  check(callback: WebCallback): void {
    this.httpUtil.request<LoginData>(__Route.check, {}, reply => callback(this.identify(reply)));
  }

  setIdentity({ data }: WebReply<LoginData>): void {
    if (data) this.userData = { id: data.id, token: data.token, extend: data.verData ?? '' };
  }

  /** The first answer comes from the server; later ones at once, while the list is fetched for the next. */
  getServerList(callback: WebCallback): void {
    const known = this._getServerListCache;
    if (known) callback(known);
    if (!this.hasToken()) {
      if (!known) callback({ code: HttpCode.Not_Login, msg: '还未登陆,无法获取服务器列表' });
      return;
    }
    const { platform, zone_id, gameVersion } = this.sdk;
    const body = {
      platform_id: platform,
      tishen: this.sdk.isTishen() ? 1 : 0,
      zone_id,
      clientVer: gameVersion,
    };
    this.httpUtil.request<{ verData?: string }>(__Route.serverList, body, reply => {
      if (reply.code === HttpCode.OK) {
        if (this.userData && reply.data?.verData) this.userData.extend = reply.data.verData;
        // A failure must not stand in the way of the next start.
        this._getServerListCache = reply;
      }
      if (!known) callback(reply);
    });
  }

  getGameNoticeList(server_id: number, callback: WebCallback): void {
    this.httpUtil.request(__Route.loginNotice, { pack_id: this.sdk.pack_id, server_id }, callback);
  }

  updateScore(..._scores: [unknown, unknown, unknown, unknown]): void {}

  getBannerAd(_ad: AdView): AdView['adObject'] {
    return null;
  }

  getAdConfigByName(_name: string): unknown[] {
    return [];
  }

  preloadRewardedVideoAd(callback: WebCallback): void {
    callback(NOT_OFFERED);
  }

  preloadInterstitialAd(callback: WebCallback): void {
    callback(NOT_OFFERED);
  }

  showInterstitialAd(callback: WebCallback): void {
    callback(NOT_OFFERED);
  }

  showBanner(_ad: AdView): void {}

  showCustomAd(_ad: AdView): void {}

  getAuth(callback: WebCallback): void {
    callback(NOT_OFFERED);
  }

  checkAuthByScope(_scope: string, callback: WebCallback): void {
    callback({ code: HttpCode.OK, msg: '已授权' });
  }

  getAuthByScope(_scope: string, callback: WebCallback): void {
    callback({ code: HttpCode.OK, msg: '已授权' });
  }

  uploadUserStorage(_key: string, _value: unknown, callback?: WebCallback): void {
    callback?.({ code: HttpCode.OK, msg: '上传成功' });
  }

  reportEvent(_name: string, _data: Record<string, unknown>): void {}

  vibrateShort(_strength?: number): void {}

  vibrateLong(): void {}

  upploadRoleData(_role: RoleData): void {}

  pxGetClickData(event: string, id: string, level: string): void {
    CCLog('pxGetClickData', event, id, level);
  }

  checkContent(_text: string, _kind: number, callback: WebCallback): void {
    callback({ code: HttpCode.OK, msg: '检测成功' });
  }

  shareWxMessage(_card: Record<string, unknown>, callback: WebCallback): void {
    callback(NOT_OFFERED);
  }

  pxToService(): void {}

  pxGetGameClubData({ fail }: Outcome): void {
    fail?.(NOT_OFFERED);
  }

  pxToSubscribeMessage(_template: string, callback: WebCallback<SubscribeAnswer>): void {
    callback({ ...NOT_OFFERED, data: undefined });
  }

  pxShareWxMessage(_request: { type: number }): void {}

  pxInstallShortcut({ fail }: Outcome): void {
    fail?.(NOT_OFFERED);
  }

  pxToSurvey(_survey: SurveyRecord, callback: WebCallback): void {
    callback({ code: HttpCode.OK, msg: '填写成功' });
  }

  installShortcut(): void {}

  openURL(_url: string): void {}

  /** Takes the identity from a login's reply. One that names nobody is no login. */
  protected identify(reply: WebReply<LoginData>): WebReply<LoginData> {
    if (reply.code !== HttpCode.OK) return reply;
    if (!reply.data?.token) return { code: HttpCode.ERROR, msg: '服务器返回错误' };
    this.setIdentity(reply);
    return reply;
  }
}

/** The host's answer for each template, with the player's account at the host. */
export interface SubscribeAnswer {
  content: Record<string, unknown> & { game_id: string; open_id: string };
}
