import type { Answer, HostError } from './answer';
import type { Unsubscribe } from './host';

export interface HostSettings {
  authSetting?: Record<string, boolean | undefined>;
  subscriptionsSetting?: { mainSwitch?: boolean; itemSettings?: Record<string, string> };
}

export interface UserInfo {
  nickName?: string;
  avatarUrl?: string;
}

/** In the host's screen units, from the top left. */
export interface ButtonStyle {
  left: number;
  top: number;
  width: number;
  height: number;
  lineHeight: number;
  backgroundColor: string;
  textAlign: string;
  fontSize: number;
  borderRadius: number;
  borderWidth?: number;
  borderColor?: string;
  /** One host calls the text's colour so, the other `textColor`. */
  color?: string;
  textColor?: string;
}

export interface UserInfoButton {
  onTap(handler: (result: { userInfo?: UserInfo; errMsg?: string }) => void): void;
  destroy(): void;
}

export interface Account {
  login(): Promise<Answer<{ code?: string; errMsg?: string }>>;
  settings(withSubscriptions: boolean): Promise<Answer<HostSettings>>;
  authorize(scope: string): Promise<Answer>;
  userInfo(): Promise<Answer<UserInfo>>;
  /** Throws where the host cannot make one. */
  userInfoButton(style: ButtonStyle): UserInfoButton;
}

/** The hosts' own form; which fields are set depends on the host and the kind of goods. */
export interface GamePayment {
  mode?: 'game';
  env?: 0;
  currencyType?: string;
  platform?: string;
  zoneId: string | number;
  buyQuantity?: number;
  offerId?: string;
  outTradeNo?: string;
  customId?: string;
  /** JSON text that the host hands to the back end. */
  extraInfo?: string;
  goodType?: number;
  goodsId?: string;
  goodName?: string;
  /** In fen. */
  orderAmount?: number;
}

export interface Payment {
  pay(payment: GamePayment): Promise<Answer>;
  /** Through the host application's customer service, where its own game payment is not allowed. */
  payThroughService?(payment: GamePayment): Promise<Answer>;
}

export interface VideoAd {
  show(): Promise<unknown>;
  load(): Promise<unknown>;
  onLoad(handler: () => void): void;
  onError(handler: (error: HostError) => void): void;
  /** Without a result, the video was watched to its end. */
  onClose(handler: (result?: { isEnded?: boolean }) => void): void;
}

export interface InterstitialAd {
  show(): Promise<unknown>;
  onLoad(handler: () => void): void;
  onError(handler: (error: HostError) => void): void;
  onClose(handler: () => void): void;
}

export interface CustomAd {
  show(): unknown;
  hide(): unknown;
  destroy(): void;
  onLoad(handler: () => void): void;
  onError(handler: (error: HostError) => void): void;
}

export interface CustomAdOptions {
  adUnitId: string;
  /** Seconds between two ads. */
  adIntervals: number;
  style: { left: number; top: number; fixed: boolean };
}

/** Each throws where the host cannot make one. */
export interface Ads {
  rewardedVideo(adUnitId: string): VideoAd;
  interstitial(adUnitId: string): InterstitialAd;
  custom?(options: CustomAdOptions): CustomAd;
}

/** Title, picture, query and what else the host takes. */
export type ShareCard = Record<string, unknown>;

export interface ShareMenu {
  withShareTicket?: boolean;
  menus: string[];
}

export interface Sharing {
  showMenu(menu: ShareMenu): void;
  /** The host asks for the card when the player shares from its menu; the last handler given answers. */
  onShareToChat(card: () => ShareCard): void;
  onShareToTimeline?(card: () => ShareCard): void;
  share(card: ShareCard): void;
}

export interface Reminders {
  /** For each template id "accept" or why not. */
  subscribe(templateIds: string[]): Promise<Answer<Record<string, unknown>>>;
}

export interface ContactButtonOptions {
  type: string;
  image: string;
  text: string;
  style: ButtonStyle;
}

export interface ContactButton {
  show(): void;
  hide(): void;
  onTap(handler: () => void): void;
}

export interface CustomerService {
  openConversation?(options: Record<string, unknown>): Promise<Answer>;
  contactButton?(options: ContactButtonOptions): ContactButton;
}

export interface ProgramTarget {
  appId: string;
  path?: string;
  extraData: Record<string, unknown>;
}

export interface Programs {
  open?(target: ProgramTarget): Promise<Answer>;
  /** A place in the host application, such as its side bar. */
  openScene?(scene: string): Promise<Answer>;
  openWebView?(page: { url: string; referer: string }): Promise<Answer>;
  closeWebView?(): void;
}

export interface Shortcuts {
  add?(): Promise<Answer>;
  check?(): Promise<Answer<{ status?: unknown; errMsg?: string }>>;
  onAddedToFavourites?(handler: () => void): Unsubscribe;
}

export interface Vibration {
  short(type: 'light' | 'medium' | 'heavy'): void;
  long(): void;
}

/** Of a recording, in a second: as many as a telephone takes. */
export const SAMPLE_RATE = 8000;

export interface Recorder {
  /** False without a microphone, or once the player has refused it. */
  isOffered(): Promise<boolean>;
  /** The host asks the player for the microphone, unless he has answered before. */
  allow(): Promise<Answer>;
  /** Records from its answer on. */
  start(): Promise<Answer<Recording>>;
}

export interface Recording {
  /** Ends it, and gives all samples, from -32768 to 32767. */
  stop(): Promise<Answer<Int16Array>>;
}

export interface Friends {
  /** What friends may see of the player. */
  store(key: string, value: string): Promise<Answer>;
  /** To the host's context that draws what friends have stored. */
  post(message: Record<string, unknown>): void;
}

export interface GameClub {
  data(dataTypes: Record<string, unknown>[]): Promise<Answer<{ encryptedData?: string; iv?: string }>>;
}

export interface Plugins {
  /** Throws where the host cannot load it. A plug-in is loaded once and kept. */
  load(name: string): unknown;
}
