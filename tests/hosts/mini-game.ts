/*
 * Plays a mini-game host in memory: storage, files, network, sound, ads and the rest are maps,
 * logs and lists of handlers that one call of miniGameStandIn creates and its parts share. The
 * program works through api. Calls with handlers go to Manners, which logs them and answers a
 * microtask later in the manner set for their name. Events run the other way: the program leaves
 * handlers with the on… calls, and a test fires them through the functions returned beside api.
 */
import { strFromU8, unzipSync } from 'fflate';
import type { HostError } from '#host/answer';
import type { Dialog, Drawing, LaunchOptions, SystemInfo } from '#host/host';
import type {
  FileSystemManager,
  HostCanvas,
  HostImage,
  HostTouches,
  InnerAudioContext,
  MiniGameApi,
  RecorderManager,
  SocketTask,
} from '#host/mini-game-api';
import type { GamePayment, ShareCard, VideoAd } from '#host/services';
import { drawingStandIn, ScreenLog, webGlStandIn } from './graphics';
import { HostEvent, Manners } from './manners';

export interface HttpCall {
  url: string;
  method: string;
  body?: string;
}

/** The far end of a connection. */
export interface ServerSocket {
  /**
   * Gets what the program sends; the functions of ClientSocket carry the other direction.
   */
  receive(data: Uint8Array): void;
  close(): void;
}

/** What the far end may do with the connection. */
export interface ClientSocket {
  /**
   * Reaches the handlers registered so far. Called while connect is still running it reaches
   * nobody, as the program does not have the task yet.
   */
  opened(): void;
  send(data: Uint8Array): void;
  closed(): void;
}

export interface StandInOptions {
  system?: Partial<SystemInfo>;
  launch?: LaunchOptions;
  /** What an earlier run of the program has left. */
  storage?: Map<string, unknown>;
  /** The host's account of the player; also the login's code. */
  player?: string;
  /** The network: text or bytes are answered with status 200. */
  request?(call: HttpCall): string | Uint8Array | Promise<string | Uint8Array>;
  /**
   * Without it, or when it returns nothing, the connection fails with an error event.
   */
  connect?(url: string, client: ClientSocket): ServerSocket;
  /** The installed program, by path; parts of it are there once they are loaded. */
  installed?: ReadonlyMap<string, Uint8Array>;
  /** Folders of the parts by their names. */
  parts?: Readonly<Record<string, string>>;
  /** Runs a script of the program. */
  run?(path: string): void;
  /** The player has paid. */
  pay?(payment: GamePayment): void;
  /** Calls that this version of the host lacks. */
  without?: string[];
  /** The player's answer to a dialog; confirms when not given. */
  decide?(dialog: Dialog): boolean;
}

/** What both hosts have in common, and the means to play the host's part in a test. */
export function miniGameStandIn(system: SystemInfo, options: StandInOptions) {
  const manners = new Manners();
  // A map that is passed in is used itself, not copied, so the next run given the same map finds
  // what this one wrote.
  const storage = options.storage ?? new Map<string, unknown>();
  const files = new Map<string, Uint8Array>();
  // A copy, because loading a part deletes its entry here, while options.parts must go on telling
  // the folder.
  const parts = { ...options.parts };
  // Hides files of parts that are not loaded. With parts { fights: 'fights/' }, 'fights/a.png' is
  // undefined until loadSubpackage has run for "fights"; paths outside such folders are found at
  // once.
  const installed = (path: string) =>
    Object.values(parts).some(folder => path.startsWith(folder)) ? undefined : options.installed?.get(path);
  const shown = new HostEvent<LaunchOptions>();
  const hidden = new HostEvent();
  const memory = new HostEvent();
  const connection = new HostEvent<{ isConnected: boolean }>();
  const update = new HostEvent();
  const fingers = {
    start: new HostEvent<HostTouches>(),
    move: new HostEvent<HostTouches>(),
    end: new HostEvent<HostTouches>(),
    cancel: new HostEvent<HostTouches>(),
  };
  const interruption = new HostEvent();
  const keyboard = {
    input: new HostEvent<{ value: string }>(),
    confirm: new HostEvent<{ value: string }>(),
    complete: new HostEvent<{ value: string }>(),
  };
  const sounds: InnerAudioContext[] = [];
  const screen = new ScreenLog();
  const shares: { toChat?: () => ShareCard } = {};
  const respond = manners.respond.bind(manners);
  // Storage calls return at once and have no handlers, so they cannot go through respond. Of the
  // manners "refuse" alone has an effect here, and it throws.
  const refuseStorage = (name: string) => {
    if (manners.of(name) === 'refuse') throw new Error(`${name}:fail exceed storage max size`);
  };

  const api: MiniGameApi = {
    getSystemInfoSync: () => ({ ...system, ...options.system }),
    getLaunchOptionsSync: () => options.launch ?? { query: {}, scene: 1001 },
    getNetworkType: o => respond('getNetworkType', o, () => ({ networkType: 'wifi' })),
    getScreenBrightness: o => respond('getScreenBrightness', o, () => ({ value: 0.5 })),
    setKeepScreenOn: o => respond('setKeepScreenOn', o, () => ({})),
    // One manner covers all questions: with anything but "answer" set for "canIUse", every feature
    // is denied.
    canIUse: () => manners.of('canIUse') === 'answer',

    // Cloned on the way in and out, so changing an object after saving or reading it does not
    // change what is stored. A missing key gives an empty string, not undefined.
    getStorageSync: key => structuredClone(storage.get(key) ?? ''),
    setStorageSync(key, value) {
      // Comes before the write, so a refused call leaves the old value in place.
      refuseStorage('setStorageSync');
      storage.set(key, structuredClone(value));
    },
    removeStorageSync: key => void storage.delete(key),
    clearStorageSync: () => storage.clear(),

    request: task =>
      respond(new URL(task.url).pathname, task, async () => {
        // Thrown inside perform, so it arrives at the fail handler and not at the caller.
        if (!options.request) throw new Error('request:fail no network');
        const body = await options.request({ url: task.url, method: task.method, body: task.data });
        // The bytes are sliced first because a Uint8Array may be a window on a larger buffer, and
        // buffer alone would hand over all of it.
        return { statusCode: 200, data: typeof body === 'string' ? body : body.slice().buffer };
      }),
    downloadFile: o =>
      respond('downloadFile', o, async () => {
        const body = await options.request?.({ url: o.url, method: 'GET' });
        // Text, or no request function at all, counts as not found. This arrives through success
        // with status 404, so the program has to look at the status.
        if (!(body instanceof Uint8Array)) return { statusCode: 404, tempFilePath: '' };
        const tempFilePath = `tmp://${files.size}`;
        files.set(tempFilePath, body);
        return { statusCode: 200, tempFilePath };
      }),
    connectSocket: ({ url }) => socketTask(url, options.connect),
    onNetworkStatusChange: connection.on,
    getFileSystemManager() {
      // Each call makes a new manager over the same files, so the names in "without" are removed
      // from each one.
      const manager = fileSystem(files, installed, manners);
      for (const name of options.without ?? []) Reflect.deleteProperty(manager, name);
      return manager;
    },
    loadSubpackage: o =>
      respond('loadSubpackage', o, () => {
        // Looked up in options.parts and not in the copy, so loading a part again succeeds and
        // runs its script again.
        if (!options.parts?.[o.name]) throw new Error(`no subpackage ${o.name}`);
        // Before the script runs, so that it can already read the files of its own part.
        delete parts[o.name];
        options.run?.(`${options.parts[o.name]}game.js`);
      }),

    onShow: shown.on,
    onHide: hidden.on,
    onMemoryWarning: memory.on,
    triggerGC: () => void manners.calls.push({ name: 'triggerGC', options: {} }),
    getUpdateManager: () => ({
      onUpdateReady: update.on,
      applyUpdate: () => void manners.calls.push({ name: 'applyUpdate', options: {} }),
    }),
    exitMiniProgram: o => respond('exitMiniProgram', o, () => ({})),

    // Only a missing answer becomes true; a false from decide stays false.
    showModal: o => respond('showModal', o, () => ({ confirm: options.decide?.(o) ?? true })),
    showToast: o => respond('showToast', o, () => ({})),
    hideLoading: o => respond('hideLoading', o, () => ({})),
    setClipboardData: o => respond('setClipboardData', o, () => ({})),
    previewImage: o => respond('previewImage', o, () => ({})),
    createCanvas() {
      const made = canvas(files, manners, screen);
      screen.canvas ??= made;
      return made;
    },
    createImage: () => image(),
    createInnerAudioContext() {
      const sound = audio(manners);
      sounds.push(sound);
      return sound;
    },
    onAudioInterruptionEnd: interruption.on,
    getRecorderManager: () => recorderManager(files, manners),
    onTouchStart: fingers.start.on,
    onTouchMove: fingers.move.on,
    onTouchEnd: fingers.end.on,
    onTouchCancel: fingers.cancel.on,
    showKeyboard: o => respond('showKeyboard', o, () => ({})),
    hideKeyboard: o => respond('hideKeyboard', o, () => ({})),
    onKeyboardInput: keyboard.input.on,
    onKeyboardConfirm: keyboard.confirm.on,
    onKeyboardComplete: keyboard.complete.on,
    vibrateShort: o => respond('vibrateShort', o, () => ({})),
    vibrateLong: o => respond('vibrateLong', o, () => ({})),

    // With no player given the code is "code-player".
    login: o => respond('login', o, () => ({ code: `code-${options.player ?? 'player'}` })),
    getSetting: o => respond('getSetting', o, () => ({ authSetting: { 'scope.userInfo': true } })),
    authorize: o => respond('authorize', o, () => ({})),
    getUserInfo: o =>
      respond('getUserInfo', o, () => ({ userInfo: { nickName: '冒险者', avatarUrl: 'head.png' } })),

    createRewardedVideoAd: () => videoAd(manners),
    createInterstitialAd: () => videoAd(manners),
    showShareMenu: o => respond('showShareMenu', o, () => ({})),
    onShareAppMessage(card) {
      // A later card replaces the earlier one. The function is kept, not its result, so a test
      // gets the card as it is at the moment of calling.
      shares.toChat = card;
    },
    shareAppMessage: card => respond('shareAppMessage', card, () => ({})),
    // Every template is accepted: ['a', 'b'] gives { a: 'accept', b: 'accept' }.
    requestSubscribeMessage: o =>
      respond('requestSubscribeMessage', o, () =>
        Object.fromEntries(o.tmplIds.map(template => [template, 'accept'])),
      ),
    openCustomerServiceConversation: o => respond('openCustomerServiceConversation', o, () => ({})),
  };

  return {
    api,
    manners,
    storage,
    files,
    shares,
    sounds,
    screen,
    /** In screen units from the top left. */
    touch: (phase: keyof typeof fingers, x: number, y: number, identifier = 0) =>
      fingers[phase].emit({ changedTouches: [{ identifier, clientX: x, clientY: y }] }),
    type: (value: string) => keyboard.input.emit({ value }),
    // Completes without confirming, unlike enter, which fires both and confirm first.
    endTyping: (value: string) => keyboard.complete.emit({ value }),
    /** The keyboard's own key "done". */
    enter(value: string) {
      keyboard.confirm.emit({ value });
      keyboard.complete.emit({ value });
    },
    /** A call or an alarm is over that has left the game on the screen. */
    endInterruption: () => interruption.emit(),
    /** The player comes back to the game. */
    show: (launch: LaunchOptions = {}) => shown.emit(launch),
    hide: () => hidden.emit(),
    reportLowMemory: () => memory.emit(),
    reportNetwork: (isConnected: boolean) => connection.emit({ isConnected }),
    reportUpdate: () => update.emit(),
  };
}

/**
 * Joins the two ends: what the far end does becomes events for the program, and what the program
 * sends goes straight to the far end, with no manner in between.
 */
function socketTask(url: string, connect: StandInOptions['connect']): SocketTask {
  const opened = new HostEvent();
  const messages = new HostEvent<{ data: ArrayBuffer }>();
  const errors = new HostEvent<HostError>();
  const closed = new HostEvent();
  const server = connect?.(url, {
    opened: opened.emit,
    // Copied, so the program gets a buffer of exactly these bytes, and the far end may reuse its
    // own.
    send: data => messages.emit({ data: data.slice().buffer }),
    closed: closed.emit,
  });
  // Put off by a microtask, because the caller can register onError only after this function has
  // returned the task.
  if (!server) queueMicrotask(() => errors.emit({ errMsg: 'connectSocket:fail' }));
  return {
    // With no far end, sending and closing do nothing.
    send: ({ data }) => server?.receive(new Uint8Array(data)),
    close: () => server?.close(),
    onOpen: opened.on,
    onMessage: messages.on,
    onError: errors.on,
    onClose: closed.on,
  };
}

function fileSystem(
  files: Map<string, Uint8Array>,
  installed: (path: string) => Uint8Array | undefined,
  manners: Manners,
): FileSystemManager {
  const respond = manners.respond.bind(manners);
  // Written files come before installed ones of the same path. An empty file still counts as
  // present, since an empty array is truthy. The error becomes a call of fail inside respond, but
  // accessSync throws it at the caller.
  const read = (path: string): Uint8Array => {
    const data = files.get(path) ?? installed(path);
    if (!data) throw new Error(`no such file or directory ${path}`);
    return data;
  };
  return {
    access: o => respond('access', o, () => read(o.path)),
    accessSync: path => void read(path),
    writeFile: o => respond('writeFile', o, () => files.set(o.filePath, new Uint8Array(o.data))),
    // Both paths then hold the same array. A later writeFile puts a new array at its path and
    // leaves the other as it was.
    copyFile: o => respond('copyFile', o, () => files.set(o.destPath, read(o.srcPath))),
    // Folders exist only as beginnings of paths, so there is nothing to make.
    mkdir: o => respond('mkdir', o, () => ({})),
    rmdir: o =>
      respond('rmdir', o, () => {
        // The slash keeps neighbours: removing "a/b" deletes "a/b/c" and "a/b/c/d", but not
        // "a/bc".
        const inside = [...files.keys()].filter(path => path.startsWith(`${o.dirPath}/`));
        for (const path of inside) files.delete(path);
      }),
    // The copy has a buffer of its own, exactly as long as the file, and the program cannot change
    // the stored bytes through it.
    readFile: o => respond('readFile', o, () => ({ data: new Uint8Array(read(o.filePath)).buffer })),
    readZipEntry: o =>
      respond('readZipEntry', o, () => {
        // An archive that cannot be unpacked throws and fails the whole call, whereas an entry
        // that is not in it gets an errMsg of its own beside the others.
        const unzipped = unzipSync(read(o.filePath));
        return {
          entries: Object.fromEntries(
            o.entries.map(({ path }) => {
              const data = unzipped[path];
              return [path, data ? { data: strFromU8(data) } : { errMsg: `no entry ${path}` }];
            }),
          ),
        };
      }),
  };
}

function canvas(files: Map<string, Uint8Array>, manners: Manners, screen: ScreenLog): HostCanvas {
  const contexts = new Map<string, unknown>();
  const made: HostCanvas = {
    width: 300,
    height: 150,
    getContext(kind: string): Drawing {
      if (!contexts.has(kind)) {
        contexts.set(kind, kind === '2d' ? drawingStandIn(screen) : webGlStandIn(made, screen));
      }
      return contexts.get(kind) as Drawing;
    },
    toTempFilePath: o =>
      manners.respond('toTempFilePath', o, () => {
        const tempFilePath = `tmp://${files.size}`;
        // One byte stands for the picture; it is enough for the file to be found and copied.
        files.set(tempFilePath, new Uint8Array(1));
        return { tempFilePath };
      }),
  };
  return made;
}

function audio(manners: Manners): InnerAudioContext {
  // A function and not an arrow, so that "this" is the sound played and its src is read at the
  // time of the call, after the program has set it.
  const note = (name: string) =>
    function (this: InnerAudioContext) {
      manners.calls.push({ name, options: { src: this.src } });
    };
  return {
    src: '',
    loop: false,
    volume: 1,
    play: note('playSound'),
    pause: note('pauseSound'),
    destroy: note('destroySound'),
    // The handler is dropped, so no sound ever reports its end.
    onEnded() {},
    onError() {},
  };
}

/** Hears the numbers from 1 to 3. */
function recorderManager(files: Map<string, Uint8Array>, manners: Manners): RecorderManager {
  const started = new HostEvent();
  const stopped = new HostEvent<{ tempFilePath: string }>();
  const failed = new HostEvent<HostError>();
  return {
    // The recorder's events take the place of the handlers: success fires onStart and fail fires
    // onError. They come after the spread, so they win over handlers among the options.
    start: o =>
      manners.respond('startRecording', { ...o, success: started.emit, fail: failed.emit }, () => {}),
    // Answers whether or not a recording was started; a test steers it as "stopRecording".
    stop: () =>
      manners.respond('stopRecording', { success: stopped.emit, fail: failed.emit }, () => {
        const tempFilePath = `tmp://${files.size}`;
        // Three samples of 16 bits make a file of 6 bytes.
        files.set(tempFilePath, new Uint8Array(new Int16Array([1, 2, 3]).buffer));
        return { tempFilePath };
      }),
    onStart: started.on,
    onStop: stopped.on,
    onError: failed.on,
  };
}

/** Every address leads to a picture. */
function image(): HostImage {
  let source = '';
  return {
    width: 750,
    height: 1334,
    onload: null,
    onerror: null,
    get src() {
      return source;
    },
    set src(next) {
      source = next;
      // Waits a microtask, so an onload assigned right after src is still called. onerror is not
      // called for any address.
      queueMicrotask(() => this.onload?.());
    },
  };
}

/** Watched to its end as soon as it is shown. */
function videoAd(manners: Manners): VideoAd {
  const closed = new HostEvent<{ isEnded?: boolean } | undefined>();
  return {
    async show() {
      // In an async function this rejects the promise of show, and no close event follows.
      if (manners.of('showAd') === 'refuse') throw new Error('no ad');
      // "answer" closes with isEnded true and "silent" does not close at all; any other manner,
      // such as "refuse", closes with isEnded false, as if the player had left early.
      const watched = manners.of('watchAd');
      // Queued before the promise of show settles, so the close event comes before the code after
      // "await show()". Handlers for onClose have to be there by then.
      if (watched !== 'silent') queueMicrotask(() => closed.emit({ isEnded: watched === 'answer' }));
    },
    async load() {},
    onLoad() {},
    onError() {},
    onClose: closed.on,
  };
}
