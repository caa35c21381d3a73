/*
 * Turns the callback api of a mini-game host into the services of `Host`. `miniGame` builds the
 * part that needs the api alone; `device` and `files` are also handed what differs between hosts,
 * such as the test for a file. A typical call runs through `ask`: its `outcome` callbacks are
 * spread into the host's options, and an `Answer` comes back, shaped by a reader where one is
 * given. `within` puts a time limit on slow calls. State is kept in two places: the last known
 * values in `lastKnown` and the pending call of the recorder.
 */
import { unzipSync } from 'fflate';
import { type Answer, ask, type Outcome, REQUEST_TIMEOUT, within } from './answer';
import type {
  Canvas,
  Device,
  Dialogs,
  Files,
  Host,
  HttpReply,
  HttpRequest,
  Life,
  Network,
  Pictures,
  SystemInfo,
} from './host';
import type { MiniGameApi, RecorderManager, SocketTask } from './mini-game-api';
import { stage } from './mini-game-stage';
import { type Account, type Ads, type Recorder, SAMPLE_RATE, type Sharing } from './services';
import { signal } from './signal';
import { guardedSocket } from './socket';
import { lenientStore } from './store';

/** Of 20 megabytes over a slow network; by themselves, hosts give up after a minute. */
const DOWNLOAD_TIMEOUT = 300_000;

/** What both mini-game hosts offer in the same form. */
export function miniGame(api: MiniGameApi) {
  return {
    storage: lenientStore({
      // Both answer an empty text when there is none.
      read: key => {
        const value = api.getStorageSync(key);
        return value === '' ? undefined : value;
      },
      write: (key, value) => api.setStorageSync(key, value),
      remove: key => api.removeStorageSync(key),
      clear: () => api.clearStorageSync(),
    }),
    network: network(api),
    life: life(api),
    package: {
      // `loadSubpackage` takes no time limit of its own, so `within` has to set one: 300,000
      // milliseconds are five minutes.
      loadPart: name =>
        within(
          DOWNLOAD_TIMEOUT,
          ask(outcome => api.loadSubpackage({ name, ...outcome })),
        ),
      read: filePath =>
        ask(
          outcome => api.getFileSystemManager().readFile({ filePath, ...outcome }),
          ({ data }) => new Uint8Array(data),
        ),
    },
    stage: stage(api),
    dialogs: dialogs(api),
    clipboard: { write: data => ask(outcome => api.setClipboardData({ data, ...outcome })) },
    pictures: pictures(api),
    account: account(api),
    reminders: {
      subscribe: tmplIds => ask(outcome => api.requestSubscribeMessage({ tmplIds, ...outcome })),
    },
    vibration: {
      short: type => void ask(outcome => api.vibrateShort({ type, ...outcome })),
      long: () => void ask(outcome => api.vibrateLong(outcome)),
    },
    recorder: api.getRecorderManager && recorder(api),
  } satisfies Partial<Host>;
}

export function device(api: MiniGameApi, own: Pick<Device, 'appId' | 'environment'>): Device {
  return {
    ...own,
    info: () => systemInfo(api),
    os() {
      // A desktop is known by `platform` alone, a phone by `platform` and `system` together, as
      // either may hold the name: "devtools" with "iOS 16" gives 'ios'. When the host tells
      // nothing, both are empty and the result is 'other'.
      const { platform, system } = systemInfo(api);
      if (/windows|mac/i.test(platform)) return 'pc';
      if (/android/i.test(`${platform} ${system}`)) return 'android';
      return /ios/i.test(`${platform} ${system}`) ? 'ios' : 'other';
    },
    brightness: lastKnown(null, () =>
      ask(
        outcome => api.getScreenBrightness(outcome),
        (result: { value: number }): number | null => result.value,
      ),
    ),
    // Where the host has no `canIUse`, every capability counts as missing.
    supports: capability => api.canIUse?.(capability) ?? false,
    keepScreenOn: () => void ask(outcome => api.setKeepScreenOn({ keepScreenOn: true, ...outcome })),
  };
}

const UNKNOWN_SYSTEM: SystemInfo = {
  platform: '',
  system: '',
  brand: '',
  model: '',
  version: '',
  language: '',
  screenWidth: 0,
  screenHeight: 0,
  pixelRatio: 1,
};

function systemInfo(api: MiniGameApi): SystemInfo {
  try {
    // The defaults come first, so a field that the host leaves out keeps its own, such as 1 for
    // `pixelRatio`, and what the host tells wins.
    return { ...UNKNOWN_SYSTEM, ...api.getSystemInfoSync() };
  } catch {
    // This is the shared constant itself, not a copy: callers must not change what they get.
    return UNKNOWN_SYSTEM;
  }
}

export function files(api: MiniGameApi, userFolder: string, exists: Files['exists']): Files {
  const manager = () => api.getFileSystemManager();
  /** For older hosts. */
  const unzip = (filePath: string, path: string) =>
    ask(
      outcome => manager().readFile({ filePath, ...outcome }),
      ({ data }) => {
        // The whole archive is held in memory, but the filter unpacks just the wanted entry. Names
        // must match exactly: "./a.txt" does not find "a.txt".
        const entry = unzipSync(new Uint8Array(data), { filter: ({ name }) => name === path })[path];
        // An entry of zero bytes is still an object and passes; only a missing one throws.
        if (!entry) throw new Error(`no entry ${path}`);
        // Where the host lacks `TextDecoder`, this is the substitute that mini-game-globals
        // defines, which has to be loaded before.
        return new TextDecoder().decode(entry);
      },
    );
  return {
    userFolder,
    exists,
    write: (filePath, data) =>
      ask(outcome => manager().writeFile({ filePath, data: bufferOf(data), ...outcome })),
    copy: (srcPath, destPath) => ask(outcome => manager().copyFile({ srcPath, destPath, ...outcome })),
    makeFolder: dirPath => ask(outcome => manager().mkdir({ dirPath, recursive: true, ...outcome })),
    removeFolder: dirPath => ask(outcome => manager().rmdir({ dirPath, recursive: true, ...outcome })),
    readZipEntry: (filePath, path) =>
      within(
        REQUEST_TIMEOUT,
        manager().readZipEntry
          ? ask(
              outcome =>
                manager().readZipEntry!({ filePath, entries: [{ path, encoding: 'utf8' }], ...outcome }),
              ({ entries }) => {
                const entry = entries[path];
                // Tests the type and not the truth of `data`, so that an empty file reads as an
                // empty text and does not count as missing.
                if (typeof entry?.data !== 'string') throw new Error(entry?.errMsg ?? `no entry ${path}`);
                return entry.data;
              },
            )
          : unzip(filePath, path),
      ),
    download: url =>
      within(
        DOWNLOAD_TIMEOUT,
        ask(
          outcome => api.downloadFile({ url, timeout: DOWNLOAD_TIMEOUT, ...outcome }),
          ({ statusCode, tempFilePath }) => ({ status: statusCode, body: tempFilePath }),
        ),
      ),
  };
}

export function ads(api: MiniGameApi): Ads {
  return {
    // With `multiton` off, the host keeps one ad object and gives it again on later calls, so
    // listeners added each time would pile up.
    rewardedVideo: adUnitId => api.createRewardedVideoAd({ adUnitId, multiton: false }),
    interstitial: adUnitId => api.createInterstitialAd({ adUnitId }),
  };
}

export function sharing(api: MiniGameApi): Sharing {
  return {
    showMenu: menu => void ask(outcome => api.showShareMenu({ ...menu, ...outcome })),
    onShareToChat: card => void ask(() => api.onShareAppMessage(card)),
    share: card => void ask(() => api.shareAppMessage(card)),
  };
}

function network(api: MiniGameApi): Network {
  // `responseType` and `read` have to agree: the host's data is cast to `Raw` without a check, so
  // "text" with a reader of buffers would compile and fail only at run time.
  const send = <Raw, Body>(
    request: HttpRequest,
    responseType: string,
    read: (data: Raw) => Body,
  ): Promise<Answer<HttpReply<Body>>> => {
    const { url, method, headers = {}, body, timeout = REQUEST_TIMEOUT } = request;
    // The same limit goes to the host and to `within`, so that the wait does not depend on the
    // host's timer alone.
    return within(
      timeout,
      ask(
        outcome =>
          api.request({
            url,
            method,
            header: headers,
            data: body,
            timeout,
            // Anything but "json" leaves the parsing to us.
            dataType: 'text',
            responseType,
            ...outcome,
          }),
        ({ statusCode, data }) => ({ status: statusCode, body: read(data as Raw) }),
      ),
    );
  };
  return {
    // Should the host hand over a parsed value all the same, it is turned back into JSON text: an
    // object with `a` of 1 becomes {"a":1}.
    request: request =>
      send(request, 'text', (data: unknown) => (typeof data === 'string' ? data : JSON.stringify(data))),
    requestBytes: request => send(request, 'arraybuffer', (data: ArrayBuffer) => new Uint8Array(data)),
    connect: (url, events) =>
      guardedSocket(events, guarded => {
        // `fail` tells that the call itself went wrong, `onError` below that the connection did;
        // both lead to the same handler.
        const task: SocketTask = api.connectSocket({ url, fail: guarded.error });
        task.onOpen(guarded.open);
        task.onError(guarded.error);
        task.onClose(guarded.close);
        task.onMessage(({ data }) => {
          // Text frames are dropped, as `SocketEvents` carries bytes only.
          if (typeof data !== 'string') guarded.message(new Uint8Array(data));
        });
        return {
          // `send` returns nothing, so a message that could not be sent is reported as an error of
          // the socket.
          send: data => task.send({ data: bufferOf(data), fail: guarded.error }),
          close: () => task.close({}),
        };
      }),
    type: lastKnown('', () =>
      ask(
        outcome => api.getNetworkType(outcome),
        (result: { networkType: string }) => result.networkType,
      ),
    ),
    onChange: signal(emit => api.onNetworkStatusChange(({ isConnected }) => emit(isConnected))),
  };
}

function life(api: MiniGameApi): Life {
  return {
    launch: () => api.getLaunchOptionsSync(),
    onShow: signal(emit => api.onShow(emit)),
    onHide: signal(emit => api.onHide(emit)),
    onMemoryWarning: signal(emit => api.onMemoryWarning?.(emit)),
    onError: signal<unknown>(emit => {
      api.onError?.(emit);
      // The reason is unwrapped, so handlers get the bare value here too and need not know which
      // of the two events it came from.
      api.onUnhandledRejection?.(({ reason }) => emit(reason));
    }),
    collectGarbage: () => api.triggerGC?.(),
    onUpdateReady(handler) {
      const manager = api.getUpdateManager?.();
      // Nothing restarts until the handler calls the function it is given. Where there is no
      // update manager, the handler never runs.
      manager?.onUpdateReady(() => handler(() => manager.applyUpdate()));
    },
    exit: () => void ask(outcome => api.exitMiniProgram(outcome)),
  };
}

function dialogs(api: MiniGameApi): Dialogs {
  return {
    async ask(dialog) {
      const answer = await ask<{ confirm?: boolean }>(outcome => api.showModal({ ...dialog, ...outcome }));
      return answer.ok && answer.value.confirm === true;
    },
    toast: title => void ask(outcome => api.showToast({ title, icon: 'none', ...outcome })),
    hideLoading: () => void ask(outcome => api.hideLoading(outcome)),
  };
}

function pictures(api: MiniGameApi): Pictures {
  return {
    canvas(width, height): Canvas {
      const canvas = api.createCanvas();
      // Setting the size clears a canvas and resets its context, so it comes before anything is
      // drawn.
      canvas.width = width;
      canvas.height = height;
      return {
        drawing: canvas.getContext('2d'),
        save: () =>
          ask(
            outcome => canvas.toTempFilePath(outcome),
            ({ tempFilePath }) => tempFilePath,
          ),
      };
    },
    load: source =>
      ask(({ success, fail }) => {
        // An image takes no options object, so the callbacks are tied to its events by hand.
        const image = api.createImage();
        image.onload = () => success?.(image);
        image.onerror = () => fail?.({ errMsg: `cannot load ${source}` });
        image.src = source;
      }),
    preview: path => ask(outcome => api.previewImage({ urls: [path], ...outcome })),
  };
}

function account(api: MiniGameApi): Account {
  return {
    login: () => ask(outcome => api.login(outcome)),
    settings: withSubscriptions => ask(outcome => api.getSetting({ withSubscriptions, ...outcome })),
    authorize: scope => ask(outcome => api.authorize({ scope, ...outcome })),
    userInfo: () =>
      ask(
        outcome => api.getUserInfo(outcome),
        ({ userInfo }) => userInfo,
      ),
    userInfoButton(style) {
      // The button is returned directly and not as an `Answer`, so its absence can be told only by
      // throwing.
      if (!api.createUserInfoButton) throw new Error('no user-info button on this host');
      return api.createUserInfoButton({ type: 'text', text: '', style });
    },
  };
}

/**
 * The manager's listeners cannot be taken off, so they are added once, at the first call, and pass
 * each event to `waiting`, the outcome of the latest call. Calls therefore have to follow one
 * another: a second one begun before the first is answered takes its place, and the first gets no
 * event any more.
 */
function recorder(api: MiniGameApi): Recorder {
  const scope = 'scope.record';
  let manager: RecorderManager | undefined;
  let waiting: Outcome<{ tempFilePath?: string }> = {};
  const listen = (): RecorderManager => {
    const made = api.getRecorderManager!();
    made.onStart(() => waiting.success?.({}));
    made.onStop(file => waiting.success?.(file));
    made.onError(error => waiting.fail?.(error));
    return made;
  };
  const tell = (call: (manager: RecorderManager) => void) =>
    ask<{ tempFilePath?: string }>(outcome => {
      // Set before the host is called, and the listeners too, so that even an immediate event
      // finds its receiver.
      waiting = outcome;
      manager ??= listen();
      call(manager);
    });
  const stop = async (): Promise<Answer<Int16Array>> => {
    const answer = await tell(manager => manager.stop());
    if (!answer.ok) return answer;
    const { tempFilePath: filePath = '' } = answer.value;
    // A sample takes 2 bytes, so shifting by 1 gives the number of samples: 3,200 bytes make
    // 1,600. The explicit length also drops an odd last byte, on which `Int16Array` would
    // otherwise throw.
    return ask(
      outcome => api.getFileSystemManager().readFile({ filePath, ...outcome }),
      ({ data }) => new Int16Array(data, 0, data.byteLength >> 1),
    );
  };
  return {
    async isOffered() {
      const answer = await account(api).settings(false);
      // Only a recorded refusal counts as no. A player who has not decided yet, or settings that
      // cannot be read, leave the recorder on offer.
      return !answer.ok || answer.value.authSetting?.[scope] !== false;
    },
    allow: () => account(api).authorize(scope),
    async start() {
      // Plain samples of 2 bytes, without a head.
      const options = { sampleRate: SAMPLE_RATE, numberOfChannels: 1, format: 'PCM' };
      const answer = await tell(manager => manager.start(options));
      // `stop` is handed out only with a successful start, so a caller cannot end a recording that
      // never began.
      return answer.ok ? { ok: true, value: { stop } } : answer;
    },
  };
}

/** The host tells some things only after a while: the last it told, asking again each time. */
function lastKnown<T>(start: T, query: () => Promise<Answer<T>>): () => T {
  let value = start;
  const refresh = async () => {
    const answer = await query();
    // A failed query leaves the last value in place.
    if (answer.ok) value = answer.value;
  };
  // Asked once right away, so that the first reader may already find an answer.
  void refresh();
  return () => {
    // The answer to this query serves later reads; this one returns what is known now. With a
    // start of null and a host that tells 0.4, the first read may give null and a later one 0.4.
    void refresh();
    return value;
  };
}

/** Hosts send a buffer whole, also the part that the view leaves out. */
function bufferOf(data: Uint8Array): ArrayBuffer {
  // `slice` copies just the viewed bytes into a buffer of their own: a view of 10 bytes on a
  // buffer of 1,000 gives one of 10.
  return data.slice().buffer;
}
