import { guarded } from '#engine/errors';
import { host } from '#host/current';
import { settings } from '#settings';
import { CCLog } from '../cc-log';
import { localTime } from '../clock';
import { HttpCode } from '../web-server/enums';
import type { WebCallback, WebReply } from '../web-server/http-util';
import { gameSocketUrl } from '../web-server/servers';
import { answerOnce, NO_ANSWER, PATIENCE, PLAYER_TIME } from './answer-once';
import { CVApi } from './cv-api';
import { CVH5Api } from './cv-h5-api';
import { type ConfigData, pe_adPlayState, pe_sdkPlatform, pe_sdkStatus, type Sdk } from './definitions';
import { H5Api } from './h5-api';
import type { Identity, Outcome, PEApi, SubscribeAnswer } from './pe-api';
import { ports, type Views } from './ports';
import { type GameOrder, paymentRecord, roleData, type SurveyRequest, surveyRecord } from './records';
import { starred } from './starred';
import { keepSubscription } from './subscriptions';

export { SERVER_DOMAIN } from '../web-server/servers';
export { pe_adPlayState, pe_sdkPlatform, pe_sdkStatus } from './definitions';

/** How the player came: 1 from the host's side bar or recent list, 2 from the desktop. */
const START_SCENES: Partial<Record<typeof host.kind, Record<string, number>>> = {
  wechat: { 1023: 2, 1089: 1, 1104: 1, 1256: 1, 1257: 1, 1259: 1, 1271: 1 },
  bytedance: { '021020': 2, '021036': 1 },
};

/** The one door to the host and to the maker's platform. Every callback is called once, whatever the place does. */
export class CorvaneSdk implements Sdk {
  readonly version = 'v1.0.0';
  readonly gameVersion = 'v6.2.1';
  readonly app_id = '1';
  readonly pack_id = 1;
  zone_id = 1;
  platform: pe_sdkPlatform = pe_sdkPlatform.dev;
  status: pe_sdkStatus = pe_sdkStatus.pro;
  peApi!: PEApi;
  isReport = true;
  isDebug = false;
  /** Hears of every reported event. */
  eventCallback: ((name: string, data: Record<string, unknown>) => void) | null = null;
  /** The view manager of the running scene. */
  viewManage!: Views;
  vxsubscribeing = false;

  readonly #start = localTime();
  /** The video that is under way, with the time of its beginning. */
  #video: { begun: number; end: (state: pe_adPlayState) => void } | undefined;

  /** The maker's platform is there; a plain browser has the test login in its place. */
  get isCorvane(): boolean {
    return host.kind !== 'browser' || host.page?.channel !== undefined;
  }

  /** At every start of the main scene. The player stays who they are. */
  init(viewManage: Views): void {
    this.viewManage = viewManage;
    if (this.peApi) {
      // The player may have come to new areas since.
      this.peApi._getServerListCache = undefined;
      return;
    }
    const { ads, share } = settings;
    this.initApi({
      ad: { rewarded_video_adUnitId: ads.weChatVideo, screen_adUnitId: ads.weChatInterstitial },
      share,
    });
    this.setShareData();
  }

  initApi(config: ConfigData): void {
    if (host.kind === 'wechat') host.device.keepScreenOn();
    this.status = this.isCorvane ? pe_sdkStatus.corvane : pe_sdkStatus.test;
    this.platform = this.isCorvane ? pe_sdkPlatform.corvane : pe_sdkPlatform.dev;
    if (!this.isCorvane) this.peApi = new H5Api(this);
    else if (host.kind !== 'browser') this.peApi = new CVApi(this);
    else {
      this.zone_id = 3;
      this.peApi = new CVH5Api(this);
    }
    this.peApi.init(config);
    this.peApi.initHttp();
  }

  /** From now on the servers of that status are asked. */
  setStatus(status: pe_sdkStatus): void {
    this.status = status;
    this.peApi.initHttp();
  }

  getConfigData(): ConfigData {
    return this.peApi.configData;
  }

  // Login

  login(callback: WebCallback): void {
    this.peApi.login(callback);
  }

  getUserData(): Identity | undefined {
    return this.peApi.userData;
  }

  getServerList(callback: WebCallback): void {
    this.peApi.getServerList(callback);
  }

  getGameNoticeList(serverId: number, callback: WebCallback): void {
    this.peApi.getGameNoticeList(serverId, callback);
  }

  getWsSocketUrl(): string {
    return gameSocketUrl(this.status);
  }

  /** The web server names the version that the host is reviewing. */
  isTishen(): boolean {
    return this.getUserData()?.extend === this.gameVersion;
  }

  // Reports

  reportEvent(name: string, data: Record<string, unknown>): void {
    if (!this.isReport) return;
    if (this.isDebug) CCLog('reportEvent', name, data);
    this.eventCallback?.(name, data);
    this.peApi.reportEvent(name, data);
  }

  /** 1 enters the game, 2 is new, 5 has another name, 6 is at the home screen, 7 restarts the game. */
  upploadRoleData(action: number, extra?: unknown): void {
    const role = ports.role();
    const area = ports.area();
    if (role && area) this.peApi.upploadRoleData(roleData(action, role, area, extra));
  }

  pxGetClickData(event: string, id: string, level: string): void {
    this.peApi.pxGetClickData(event, id, level);
  }

  updateCloudStorage(key: string, value: unknown, callback?: WebCallback | null): void {
    if (host.kind === 'wechat') this.peApi.uploadUserStorage(key, value, callback ?? undefined);
  }

  saveGameData(key: string, value: string, callback: WebCallback): void {
    this.peApi.uploadUserStorage(key, value, answerOnce(callback, NO_ANSWER, PATIENCE));
  }

  // Purchases and advertisements

  /** The goods come from the game server. An answer of 200 says only that the player has paid. */
  pay(order: GameOrder, callback: WebCallback): void {
    const role = ports.role();
    const area = ports.area();
    if (!role || !area) {
      callback({ code: HttpCode.Not_Login, msg: '还未登陆' });
      return;
    }
    const record = paymentRecord(role, area, order);
    const silence = { code: HttpCode.Error, msg: '充值失败', data: record };
    if (!(Number(record.total_charge) > 0)) {
      callback(silence);
      return;
    }
    // The player must see that the tap has counted, and not tap again, until the host's window covers the game.
    this.viewManage.startShortLoad();
    const uncover = answerOnce<void>(() => this.viewManage.endShortLoad(), undefined, PATIENCE);
    const answer = answerOnce(callback, silence, PLAYER_TIME);
    this.peApi.pay(record, reply => {
      uncover();
      answer(reply);
    });
  }

  checkSkipAD(): boolean {
    return ports.skipsAds();
  }

  /** `force` has even those watch who need not. */
  showRewardedVideoAd(
    adPlace: number,
    callback: (state: pe_adPlayState) => void,
    force = false,
    id = 0,
  ): void {
    if (!force && this.checkSkipAD()) {
      callback(pe_adPlayState.success);
      return;
    }
    if (this.#video && localTime() - this.#video.begun < PATIENCE) {
      callback(pe_adPlayState.fail);
      return;
    }
    // A video covers the game: a player who can ask for another has left that one, and the host has not told.
    this.#video?.end(pe_adPlayState.error);
    const report = (step: number) =>
      this.reportEvent('ad', {
        server_id: ports.area()?.serverId,
        time: Math.floor((localTime() - this.#start) / 1000),
        step,
        pid: ports.role()?.playerId,
        ad_id: adPlace,
        id,
      });
    this.viewManage.closeAllAd();
    ports.music.pause();
    report(1);
    // The player must not tap again, or elsewhere, while the video loads.
    this.viewManage.startShortLoad();
    const uncover = answerOnce<void>(() => this.viewManage.endShortLoad(), undefined, PATIENCE);
    const end = answerOnce(
      (state: pe_adPlayState) => {
        this.#video = undefined;
        uncover();
        if (state === pe_adPlayState.success) report(2);
        guarded('rewarded video', callback, state);
        this.viewManage.flushAd();
        ports.music.resume();
      },
      pe_adPlayState.error,
      PLAYER_TIME,
    );
    this.#video = { begun: localTime(), end };
    this.peApi.showRewardedVideoAd(end);
  }

  // Other services of the host

  /** Asks the player for one kind of reminder and tells the game server the answer. */
  subscribeSystemMessage(template: string, type: number): void {
    if (host.kind !== 'wechat' || this.vxsubscribeing) return;
    this.vxsubscribeing = true;
    const answer = answerOnce<WebReply<SubscribeAnswer>>(
      ({ data }) => {
        this.vxsubscribeing = false;
        if (data) keepSubscription(type, data.content[template] === 'accept', data.content);
      },
      NO_ANSWER,
      PLAYER_TIME,
    );
    this.peApi.pxToSubscribeMessage(template, answer);
  }

  /** What players share from the host's own menu. */
  setShareData(): void {
    if (host.kind !== 'wechat') return;
    host.sharing?.showMenu({ withShareTicket: true, menus: ['shareAppMessage', 'shareTimeline'] });
    const { share } = this.getConfigData();
    if (!share) return;
    const card = () => ({
      title: share.title,
      imageUrl: share.images,
      query: `inviter_code=${share.id}`,
    });
    host.sharing?.onShareToChat(card);
    host.sharing?.onShareToTimeline?.(card);
  }

  /** The web server learns from the launch options of a new player who has invited them, and with which card. */
  showShareMenu(title: string, image: string, id: number): void {
    if (!host.sharing) {
      this.showTips('当前终端暂不支持该功能');
      return;
    }
    const query = `inviter_code=${ports.role()?.playerId ?? ''}&share_id=${id}`;
    host.sharing.share({ title, query, ...(image && { imageUrl: image }) });
  }

  /** `kind` is 2 for names and 5 for what many read. */
  checkContent(text: string, kind: number, callback: WebCallback): void {
    const silence = { code: HttpCode.Error, msg: '检测失败', data: starred(text) };
    this.peApi.checkContent(text, kind, answerOnce(callback, silence, PATIENCE));
  }

  toServey(request: SurveyRequest, callback: WebCallback): void {
    const role = ports.role();
    const area = ports.area();
    if (!role || !area) {
      callback({ code: HttpCode.Not_Login, msg: '还未登陆' });
      return;
    }
    this.peApi.pxToSurvey(surveyRecord(role, area, request), answerOnce(callback, NO_ANSWER, PLAYER_TIME));
  }

  pxInstallShortcut({ success, fail }: Outcome): void {
    const answer = answerOnce(
      (tell: () => void) => tell(),
      () => fail?.(NO_ANSWER),
      PLAYER_TIME,
    );
    this.peApi.pxInstallShortcut({
      success: result => answer(() => success?.(result)),
      fail: error => answer(() => fail?.(error)),
    });
  }

  pxToService(): void {
    this.peApi.pxToService();
  }

  openURL(url: string): void {
    this.peApi.openURL(url);
  }

  getStartScene(): number {
    return START_SCENES[host.kind]?.[String(host.life.launch().scene)] ?? 0;
  }

  showTips(text: string): void {
    this.viewManage.showTips(text);
  }
}

export const cvSdk = new CorvaneSdk();
