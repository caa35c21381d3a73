import type { HostError } from '#host/answer';
import type { VideoAd } from '#host/services';
import type { GameConf } from './channel-record';
import type { ServiceOptions } from './customer-service';
import type { ContentCheck, GameClubRequest, SubscribeRequest, SurveyRequest } from './features';
import type { PopupRequest } from './gift-popup';
import type { Callback, Handlers, Order, Text } from './records';
import type { ClickRequest, RoleReport } from './reports';
import type { ShareOptions } from './share';

export interface SdkConfig extends Handlers {
  game_id: string;
  game_name: string;
  game_ver: string;
  channel_id: string;
  android_game_channel_id: string;
  ios_game_channel_id: string;
  android_app_id: string;
  ios_app_id: string;
  company_id: number;
  offer_id: string;
  /** Both chosen by the device when the SDK starts. */
  game_channel_id?: string;
  mapping_game_id?: string;
}

/** What the game's web server needs to log the player in. */
export interface SdkSession {
  session_id: string;
  uid: string;
  game_ver: string;
}

export interface LoginRequest {
  success(session: SdkSession): void;
  fail: Callback;
  /** The player may be offered another client. */
  showTurningIcon?: () => void;
}

/** The web server's login answer. */
export interface LoginRecord extends Handlers {
  prefix?: string;
  user_id: Text;
  access_token: string;
  sign_ver?: string;
}

/** The member layer's record, or what the game knows of it: the kind of report in `action` instead of an event. */
export interface RoleData extends Omit<RoleReport, 'event'> {
  event?: string;
  action?: number;
  vip_level?: Text;
  server_zone_name?: Text;
  user_id?: Text;
  sign_ver?: string;
}

export interface Purchase extends Order, Handlers {
  vip_level?: Text;
  user_id?: Text;
  sign_ver?: string;
}

export interface ShareRequest {
  type: number;
  query?: string;
  options?: ShareOptions;
}

export interface AdRequest {
  /** 2 is a rewarded video. */
  type: number;
  adUnitId: string;
  errorCallback?: (error: HostError) => void;
}

export interface TqConfig {
  px_game_conf: GameConf;
  px_login_rsp: { user_id?: Text; access_token?: string };
  px_role_info: Pick<
    RoleData,
    | 'role_id'
    | 'role_name'
    | 'role_level'
    | 'server_id'
    | 'server_name'
    | 'server_zone_id'
    | 'server_zone_name'
  >;
}

/** One channel's way to do what the game asks of the SDK. */
export interface ChannelAdapter {
  init(
    config: SdkConfig,
    game: Pick<GameConf, 'game_id' | 'game_name' | 'channel_id' | 'game_channel_id'>,
    onStart: (answer: { sign_ver?: string }) => void,
  ): void;
  login(request: LoginRequest): void;
  uploadLogin?(record: LoginRecord): void;
  uploadRoleData?(role: RoleData, config: TqConfig): void;
  /** `content` is what the order statistic answered. */
  buy(order: Purchase, content?: unknown): void;
  share(request: ShareRequest): void;
  /** Throws where the host cannot make one. */
  createAd(request: AdRequest): VideoAd;
  toSurvey(request: SurveyRequest): void;
  getClickData(request: ClickRequest): void;
  getGameClubData(request: GameClubRequest): void;
  installShortcut(request: Handlers): void;
  toService(options?: ServiceOptions): void;
  toSubscribeMessage(request: SubscribeRequest): void;
  verifyChatContent(check: ContentCheck, callback: (ret: number, reply: unknown) => void): void;
  popupActivity(request: PopupRequest): void;
}
