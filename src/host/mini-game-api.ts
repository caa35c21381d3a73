/*
 * Describes, in types alone, what the adapters of this folder call on a mini-game host's global
 * object; nothing of it exists at run time. One interface holds what the two hosts share, and each
 * host has another that extends it with its own calls. Many calls take a single options object
 * into which the caller mixes the callbacks of `Outcome`, so their results arrive through
 * `success` and `fail` and not as return values. A member marked optional may be absent on the
 * running host, so a caller has to test for it or use `?.`.
 */
import type { HostError, Outcome } from './answer';
import type { Dialog, Drawing, LaunchOptions, SystemInfo } from './host';
import type {
  ButtonStyle,
  ContactButton,
  ContactButtonOptions,
  CustomAd,
  CustomAdOptions,
  GamePayment,
  HostSettings,
  InterstitialAd,
  ProgramTarget,
  ShareCard,
  ShareMenu,
  UserInfo,
  UserInfoButton,
  VideoAd,
} from './services';

/** The global objects of the mini-game hosts, as far as this program calls them. */

interface RequestTask {
  url: string;
  method: string;
  header: Record<string, string>;
  data?: string;
  timeout: number;
  dataType: string;
  /**
   * Decides the form of the reply: "text" brings a string and "arraybuffer" an ArrayBuffer. That
   * is why the reply's `data` is `unknown` and the caller has to know what it asked for.
   */
  responseType: string;
}

export interface SocketTask {
  readonly readyState?: number;
  send(message: { data: ArrayBuffer } & Outcome): void;
  close(options: Outcome): void;
  onOpen(handler: () => void): void;
  /**
   * Text frames arrive as a string, binary ones as an ArrayBuffer; a handler has to tell them
   * apart.
   */
  onMessage(handler: (message: { data: ArrayBuffer | string }) => void): void;
  onError(handler: (error: HostError) => void): void;
  onClose(handler: () => void): void;
}

/**
 * Keyed by the path that was asked for. One entry can fail while the call as a whole succeeds:
 * `data` is then missing and `errMsg` may say why, so look at the entry itself.
 */
interface ZipEntries {
  entries: Record<string, { data?: string; errMsg?: string } | undefined>;
}

export interface FileSystemManager {
  access(options: { path: string } & Outcome): void;
  /**
   * Returns nothing, so a path that cannot be reached can show only as an exception.
   */
  accessSync(path: string): void;
  writeFile(options: { filePath: string; data: ArrayBuffer } & Outcome): void;
  copyFile(options: { srcPath: string; destPath: string } & Outcome): void;
  /**
   * With `recursive`, missing parent folders are made as well.
   */
  mkdir(options: { dirPath: string; recursive: boolean } & Outcome): void;
  rmdir(options: { dirPath: string; recursive: boolean } & Outcome): void;
  readFile(options: { filePath: string } & Outcome<{ data: ArrayBuffer }>): void;
  /**
   * Where this is absent, the archive has to be read whole with `readFile` and unpacked by the
   * program.
   */
  readZipEntry?(
    options: { filePath: string; entries: { path: string; encoding: string }[] } & Outcome<ZipEntries>,
  ): void;
}

export interface HostCanvas {
  width: number;
  height: number;
  /**
   * Has to stand before the general form: TypeScript takes the first overload that fits, and
   * `string` fits "2d" too, which would turn the drawing context into `unknown`.
   */
  getContext(kind: '2d'): Drawing;
  getContext(kind: string, attributes?: object): unknown;
  toTempFilePath(options: Outcome<{ tempFilePath: string }>): void;
}

export interface HostImage {
  /**
   * Assigning it starts the loading, so set `onload` and `onerror` first; `width` and `height`
   * count only after `onload`.
   */
  src: string;
  width: number;
  height: number;
  onload: (() => void) | null;
  onerror: ((error?: unknown) => void) | null;
}

export interface HostTouches {
  /** Those that the event is about; lengths in screen units. */
  changedTouches: { identifier: number; clientX: number; clientY: number }[];
}

export interface InnerAudioContext {
  src: string;
  loop: boolean;
  volume: number;
  play(): void;
  pause(): void;
  destroy(): void;
  onEnded(handler: () => void): void;
  onError(handler: (error: HostError) => void): void;
}

/** There is one for the whole program, and it keeps its listeners. */
export interface RecorderManager {
  /**
   * Returns before anything is known. Whether the recording began is told to the listeners of
   * `onStart` or `onError`.
   */
  start(options: { sampleRate: number; numberOfChannels: number; format: string }): void;
  stop(): void;
  onStart(handler: () => void): void;
  /**
   * The only place where the recording is handed over, as the path of a file; `stop` itself
   * returns nothing.
   */
  onStop(handler: (file: { tempFilePath: string }) => void): void;
  onError(handler: (error: HostError) => void): void;
}

interface UpdateManager {
  onUpdateReady(handler: () => void): void;
  applyUpdate(): void;
}

/** What both hosts offer in the same form. */
export interface MiniGameApi {
  getSystemInfoSync(): SystemInfo;
  getLaunchOptionsSync(): LaunchOptions;
  getNetworkType(options: Outcome<{ networkType: string }>): void;
  getScreenBrightness(options: Outcome<{ value: number }>): void;
  setKeepScreenOn(options: { keepScreenOn: boolean } & Outcome): void;
  canIUse?(capability: string): boolean;

  getStorageSync(key: string): unknown;
  setStorageSync(key: string, value: unknown): void;
  removeStorageSync(key: string): void;
  clearStorageSync(): void;

  request(task: RequestTask & Outcome<{ statusCode: number; data: unknown }>): void;
  downloadFile(
    options: { url: string; timeout: number } & Outcome<{ statusCode: number; tempFilePath: string }>,
  ): void;
  /**
   * Returns the task at once, before there is a connection, so that handlers can be attached to it
   * in time.
   */
  connectSocket(options: { url: string } & Outcome): SocketTask;
  /**
   * No call to take a handler off again is declared here, neither for this event nor for the other
   * `on...` calls: what is registered stays.
   */
  onNetworkStatusChange(handler: (status: { isConnected: boolean }) => void): void;
  getFileSystemManager(): FileSystemManager;
  loadSubpackage(options: { name: string } & Outcome): void;

  onShow(handler: (options: LaunchOptions) => void): void;
  onHide(handler: () => void): void;
  onMemoryWarning?(handler: () => void): void;
  onError?(handler: (error: unknown) => void): void;
  onUnhandledRejection?(handler: (rejection: { reason: unknown }) => void): void;
  triggerGC?(): void;
  getUpdateManager?(): UpdateManager;
  exitMiniProgram(options: Outcome): void;

  /**
   * A cancelled dialog also ends in `success`, only without a true `confirm`; success alone is
   * therefore no consent.
   */
  showModal(options: Dialog & Outcome<{ confirm?: boolean }>): void;
  showToast(options: { title: string; icon: 'none' } & Outcome): void;
  hideLoading(options: Outcome): void;
  setClipboardData(options: { data: string } & Outcome): void;
  previewImage(options: { urls: string[] } & Outcome): void;
  /**
   * On these hosts the first canvas made is the one on the screen and later ones lie off it, so
   * the stage must get its canvas before any picture is drawn.
   */
  createCanvas(): HostCanvas;
  createImage(): HostImage;
  createInnerAudioContext(): InnerAudioContext;
  onAudioInterruptionEnd?(handler: () => void): void;
  getRecorderManager?(): RecorderManager;
  onTouchStart(handler: (event: HostTouches) => void): void;
  onTouchMove(handler: (event: HostTouches) => void): void;
  onTouchEnd(handler: (event: HostTouches) => void): void;
  onTouchCancel(handler: (event: HostTouches) => void): void;
  onWindowResize?(handler: () => void): void;
  /** Each host has another name for the place of its own button, which lies over the game. */
  getMenuButtonBoundingClientRect?(): { bottom: number };
  getMenuButtonLayout?(): { bottom: number };
  showKeyboard(
    options: {
      defaultValue: string;
      maxLength: number;
      multiple: boolean;
      /**
       * When true, the keyboard stays open after its confirm key.
       */
      confirmHold: boolean;
      confirmType: 'done';
    } & Outcome,
  ): void;
  hideKeyboard(options: Outcome): void;
  /**
   * `value` is the whole text of the field so far, not the last key pressed.
   */
  onKeyboardInput(handler: (event: { value: string }) => void): void;
  onKeyboardConfirm(handler: (event: { value: string }) => void): void;
  onKeyboardComplete(handler: (event: { value: string }) => void): void;
  vibrateShort(options: { type: string } & Outcome): void;
  vibrateLong(options: Outcome): void;

  /**
   * Both fields are optional, so a success does not yet prove that there is a `code`.
   */
  login(options: Outcome<{ code?: string; errMsg?: string }>): void;
  getSetting(options: { withSubscriptions: boolean } & Outcome<HostSettings>): void;
  authorize(options: { scope: string } & Outcome): void;
  getUserInfo(options: Outcome<{ userInfo: UserInfo }>): void;
  createUserInfoButton?(options: { type: 'text'; text: string; style: ButtonStyle }): UserInfoButton;

  createRewardedVideoAd(options: { adUnitId: string; multiton?: boolean }): VideoAd;
  createInterstitialAd(options: { adUnitId: string }): InterstitialAd;
  showShareMenu(options: ShareMenu & Outcome): void;
  /**
   * `card` runs when the player shares, not at registration, so it can build the card from the
   * state of that moment.
   */
  onShareAppMessage(card: () => ShareCard): void;
  shareAppMessage(card: ShareCard): void;
  requestSubscribeMessage(options: { tmplIds: string[] } & Outcome<Record<string, unknown>>): void;
  openCustomerServiceConversation?(options: Record<string, unknown> & Outcome): void;
}

export interface WeChatApi extends MiniGameApi {
  readonly env: { USER_DATA_PATH: string };
  getAccountInfoSync?(): { miniProgram: { appId: string; envVersion?: string } };
  requestMidasPayment(payment: GamePayment & Outcome): void;
  createCustomAd?(options: CustomAdOptions): CustomAd;
  onShareTimeline?(card: () => ShareCard): void;
  onAddToFavorites?(handler: () => void): void;
  navigateToMiniProgram(target: ProgramTarget & Outcome): void;
  setUserCloudStorage(options: { KVDataList: { key: string; value: string }[] } & Outcome): void;
  /**
   * Messages go one way: the context gets them, but nothing comes back through this object.
   */
  getOpenDataContext(): { postMessage(message: Record<string, unknown>): void };
  /**
   * The two texts belong together: without its `iv`, `encryptedData` cannot be decrypted.
   */
  getGameClubData?(
    options: { dataTypeList: Record<string, unknown>[] } & Outcome<{ encryptedData?: string; iv?: string }>,
  ): void;
  /**
   * Takes no callbacks, so nothing tells whether the event was accepted.
   */
  reportEvent(name: string, data: Record<string, unknown>): void;
}

export interface ByteDanceApi extends MiniGameApi {
  /**
   * Answers the same question as WeChat's `getAccountInfoSync` under other names: `microapp` for
   * `miniProgram`, `envType` for `envVersion`.
   */
  getEnvInfoSync?(): { microapp: { appId?: string; envType?: string } };
  requestGamePayment(payment: GamePayment & Outcome): void;
  openAwemeCustomerService?(payment: GamePayment & Outcome): void;
  createContactButton?(options: ContactButtonOptions): ContactButton;
  navigateToScene?(options: { scene: string } & Outcome): void;
  openWebview?(options: { url: string; referer: string } & Outcome): void;
  closeWebview?(): void;
  addShortcut?(options: Outcome): void;
  checkShortcut?(options: Outcome<{ status?: unknown; errMsg?: string }>): void;
}

/** A further global of one host. */
export type RequirePlugin = (
  name: string,
  options: { enableRequireHostModule: boolean; customEnv: Record<string, unknown> },
) => unknown;
