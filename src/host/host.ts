import type { Stage } from '#painter/stage';
import type { Answer, HostError } from './answer';
import type {
  Account,
  Ads,
  CustomerService,
  Friends,
  GameClub,
  Payment,
  Plugins,
  Programs,
  Recorder,
  Reminders,
  Sharing,
  Shortcuts,
  Vibration,
} from './services';

/** The place the program runs in. What only some hosts offer is optional: ask for it before offering it to the player. */
export interface Host {
  readonly kind: 'browser' | 'wechat' | 'bytedance';
  readonly device: Device;
  readonly storage: KeyValueStore;
  readonly network: Network;
  readonly life: Life;
  readonly page?: Page;
  readonly dialogs?: Dialogs;
  readonly clipboard?: Clipboard;
  readonly files?: Files;
  readonly package?: Package;
  readonly stage?: Stage;
  readonly pictures?: Pictures;
  readonly account?: Account;
  readonly payment?: Payment;
  readonly ads?: Ads;
  readonly sharing?: Sharing;
  readonly reminders?: Reminders;
  readonly service?: CustomerService;
  readonly programs?: Programs;
  readonly shortcuts?: Shortcuts;
  readonly vibration?: Vibration;
  readonly recorder?: Recorder;
  readonly friends?: Friends;
  readonly gameClub?: GameClub;
  readonly plugins?: Plugins;
  /** An event for the host's own statistics. */
  reportEvent?(name: string, data: Record<string, unknown>): void;
}

export type Unsubscribe = () => void;

/** As the host reports it: the login sends the whole record to the web server. */
export interface SystemInfo {
  platform: string;
  /** Two words, such as "Android 14". */
  system: string;
  brand: string;
  model: string;
  /** Of the application that runs the game. */
  version: string;
  SDKVersion?: string;
  appName?: string;
  language: string;
  screenWidth: number;
  screenHeight: number;
  /** Of the game, where it may have only a part of the screen. */
  windowWidth?: number;
  windowHeight?: number;
  pixelRatio: number;
  /** What neither a notch nor round corners hide. */
  safeArea?: { top: number; bottom: number };
  batteryLevel?: number;
}

export interface Device {
  info(): SystemInfo;
  os(): 'android' | 'ios' | 'pc' | 'other';
  /** The host account's id of this game; empty where there is none. */
  appId(): string;
  /** Such as "develop", "trial" or "release"; empty where the host does not tell. */
  environment(): string;
  /** From 0 to 1; null until the host has told it. */
  brightness(): number | null;
  supports(capability: string): boolean;
  keepScreenOn(): void;
}

/** Values come back as they went in. When the host refuses to store or is full, they last for the run alone. */
export interface KeyValueStore {
  /** `undefined` when there is none; some hosts cannot tell that from an empty text. */
  read(key: string): unknown;
  write(key: string, value: unknown): void;
  remove(key: string): void;
  clear(): void;
}

export interface HttpRequest {
  url: string;
  method: 'GET' | 'POST';
  headers?: Record<string, string>;
  body?: string;
  /** Milliseconds; 60,000 when not given. */
  timeout?: number;
}

export interface HttpReply<Body> {
  status: number;
  body: Body;
}

export interface SocketEvents {
  open(): void;
  message(data: Uint8Array): void;
  error(error: HostError): void;
  close(): void;
}

export interface Socket {
  readonly state: 'connecting' | 'open' | 'closed';
  send(data: Uint8Array): void;
  /** Ends it for good: no event follows. */
  close(): void;
}

export interface Network {
  /** Any reply is an answer, whatever its status. */
  request(request: HttpRequest): Promise<Answer<HttpReply<string>>>;
  requestBytes(request: HttpRequest): Promise<Answer<HttpReply<Uint8Array>>>;
  connect(url: string, events: SocketEvents): Socket;
  /** Such as "wifi"; empty until the host has told it. */
  type(): string;
  onChange(handler: (connected: boolean) => void): Unsubscribe;
}

export interface LaunchOptions {
  query?: Record<string, string>;
  /** A number on one host, a text on the other. */
  scene?: number | string;
  referrerInfo?: { appId?: string; extraData?: Record<string, unknown> };
}

export interface Life {
  launch(): LaunchOptions;
  onShow(handler: (options: LaunchOptions) => void): Unsubscribe;
  onHide(handler: () => void): Unsubscribe;
  onMemoryWarning(handler: () => void): Unsubscribe;
  /** What was thrown and nobody caught, in a promise or outside. */
  onError(handler: (error: unknown) => void): Unsubscribe;
  collectGarbage(): void;
  /** A new version has been downloaded; `apply` restarts the program with it. */
  onUpdateReady(handler: (apply: () => void) => void): void;
  /** Ends the program. */
  exit(): void;
}

export interface Page {
  /** Host and port that the page came from. */
  readonly server: string;
  open(url: string): void;
  /** The maker's channel page hands its services over as a global object. */
  readonly channel?: ChannelPage;
}

export interface PageAnswer {
  ret?: unknown;
  [field: string]: unknown;
}

export interface ChannelPage {
  initSdk(callback: (config: Record<string, unknown>) => void): void;
  onLoginRsp(login: { prefix: string; token: string; uid: string }): void;
  uploadUserData(role: Record<string, unknown>): void;
  showRewordVideoAd(callback: (answer: PageAnswer) => void): void;
  buy(order: Record<string, unknown>, callback: (answer: PageAnswer) => void): void;
  verifyChatContent(check: { content: string }, callback: (answer: PageAnswer) => void): void;
  channelSdk: { callUrl(url: string): void; openUrlInApp(url: string): void };
}

export interface Dialog {
  title?: string;
  content: string;
  confirmText?: string;
  cancelText?: string;
  showCancel?: boolean;
}

export interface Dialogs {
  /** Whether the player confirmed; a dialog that cannot be shown counts as cancelled. */
  ask(dialog: Dialog): Promise<boolean>;
  toast(text: string): void;
  hideLoading(): void;
}

export interface Clipboard {
  write(text: string): Promise<Answer>;
}

export interface Files {
  /** The game's own folder, without a slash at its end. */
  readonly userFolder: string;
  exists(path: string): Promise<boolean>;
  write(path: string, data: Uint8Array): Promise<Answer>;
  copy(from: string, to: string): Promise<Answer>;
  makeFolder(path: string): Promise<Answer>;
  /** With all that is in it. */
  removeFolder(path: string): Promise<Answer>;
  /** The entry's UTF-8 text. */
  readZipEntry(archive: string, entry: string): Promise<Answer<string>>;
  /** Any reply is an answer, whatever its status; its body is the path of a temporary file. */
  download(url: string): Promise<Answer<HttpReply<string>>>;
}

/** The program as the host has installed it. */
export interface Package {
  /** Fetches a part that was left out at first; its files then lie in their places. */
  loadPart(name: string): Promise<Answer>;
  /** The content of a file of the package. */
  read(path: string): Promise<Answer<Uint8Array>>;
}

export interface Picture {
  readonly width: number;
  readonly height: number;
}

/** The part of a canvas's 2D context that the program needs. */
export interface Drawing {
  fillStyle: unknown;
  font: string;
  textAlign: string;
  fillRect(x: number, y: number, width: number, height: number): void;
  drawImage(picture: Picture, x: number, y: number, width: number, height: number): void;
  fillText(text: string, x: number, y: number): void;
}

export interface Canvas {
  readonly drawing: Drawing;
  /** Gives the path of a temporary image file. */
  save(): Promise<Answer<string>>;
}

export interface Pictures {
  /** Off the screen. */
  canvas(width: number, height: number): Canvas;
  load(source: string): Promise<Answer<Picture>>;
  preview(path: string): Promise<Answer>;
}
