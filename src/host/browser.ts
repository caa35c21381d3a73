/*
 * Builds the host out of what web pages offer: `localStorage`, `fetch`, `WebSocket` and the events
 * of window and document. Globals that exist only on pages are mostly read through `globalThis`
 * with a fallback, so that making the host does not fail without a page. Requests end as an
 * `Answer` after passing through `send`, and events become signals that listeners subscribe to.
 */
import { type Answer, REQUEST_TIMEOUT, refused, within } from './answer';
import { browserRecorder } from './browser-recorder';
import type { ChannelPage, Host, HttpReply, HttpRequest, Network, SystemInfo } from './host';
import { signal } from './signal';
import { guardedSocket } from './socket';
import { lenientStore } from './store';

/** Marks what is no text, so that a text is kept as it stands and every value comes back as it went in. */
const JSON_MARK = 'json:';

/** Also serves Node, which lacks the page and its storage. */
export function browserHost(): Host {
  return {
    kind: 'browser',
    device: {
      info: systemInfo,
      os: osOfBrowser,
      appId: () => '',
      environment: () => '',
      brightness: () => null,
      supports: () => false,
      keepScreenOn: () => {},
    },
    storage: lenientStore({
      // The text 12 is stored bare and comes back as a string; the number 12 is stored as
      // `json:12` and comes back as a number.
      read(key) {
        const text = localStorage.getItem(key);
        if (text === null) return undefined;
        return text.startsWith(JSON_MARK) ? JSON.parse(text.slice(JSON_MARK.length)) : text;
      },
      write(key, value) {
        // A string that itself starts with the mark must be wrapped too: `json:1` kept bare would
        // be read back as the number 1.
        const plain = typeof value === 'string' && !value.startsWith(JSON_MARK);
        localStorage.setItem(key, plain ? value : JSON_MARK + JSON.stringify(value));
      },
      remove: key => localStorage.removeItem(key),
      clear: () => localStorage.clear(),
    }),
    network: network(),
    life: {
      // Of a name that the query repeats, the last value wins.
      launch: () => ({ query: Object.fromEntries(new URLSearchParams(globalThis.location?.search ?? '')) }),
      onShow: onVisibility('visible', () => ({})),
      onHide: onVisibility('hidden', () => undefined),
      onMemoryWarning: signal(() => {}),
      onError: signal<unknown>(emit => {
        globalThis.window?.addEventListener('error', event => emit(event.error ?? event.message));
        globalThis.window?.addEventListener('unhandledrejection', event => emit(event.reason));
      }),
      collectGarbage: () => {},
      onUpdateReady: () => {},
      exit() {
        globalThis.window?.close();
        // A tab that the player has opened cannot be closed: there the program starts anew.
        globalThis.location?.reload();
      },
    },
    page: {
      server: globalThis.location?.host ?? '',
      open: url => globalThis.location.assign(url),
      // A getter, so that an object which a script puts there after the host was made is still
      // found.
      get channel() {
        return (globalThis as { _rv?: ChannelPage })._rv;
      },
    },
    recorder: browserRecorder(),
  };
}

function network(): Network {
  return {
    request: request => send(request, response => response.text()),
    requestBytes: request => send(request, async response => new Uint8Array(await response.arrayBuffer())),
    connect: (url, events) =>
      guardedSocket(events, guarded => {
        const socket = new WebSocket(url);
        // By default binary messages arrive as `Blob`, which the check in `onmessage` would drop.
        socket.binaryType = 'arraybuffer';
        socket.onopen = guarded.open;
        socket.onclose = guarded.close;
        // The browser's event carries no reason, so the address is all there is to tell.
        socket.onerror = () => guarded.error({ errMsg: `no connection to ${url}` });
        socket.onmessage = ({ data }) => {
          if (data instanceof ArrayBuffer) guarded.message(new Uint8Array(data));
        };
        return { send: data => socket.send(data.slice()), close: () => socket.close() };
      }),
    // Only a clear `false` means offline; without a navigator the type is just not known.
    type: () => (globalThis.navigator?.onLine === false ? 'none' : ''),
    onChange: signal(emit => {
      globalThis.window?.addEventListener('online', () => emit(true));
      globalThis.window?.addEventListener('offline', () => emit(false));
    }),
  };
}

function send<Body>(
  { url, method, headers, body, timeout = REQUEST_TIMEOUT }: HttpRequest,
  read: (response: Response) => Promise<Body>,
): Promise<Answer<HttpReply<Body>>> {
  const exchange = async (): Promise<Answer<HttpReply<Body>>> => {
    try {
      const response = await fetch(url, { method, headers, body });
      // Any status is an answer, 404 and 500 as well. The body is read inside the `try`, so a
      // connection that breaks off halfway is refused like one that never stood.
      return { ok: true, value: { status: response.status, body: await read(response) } };
    } catch (error) {
      return refused(error);
    }
  };
  // The time covers reading the body too, since `exchange` ends only after it.
  return within(timeout, exchange());
}

function onVisibility<T>(state: DocumentVisibilityState, value: () => T) {
  return signal<T>(emit => {
    globalThis.document?.addEventListener('visibilitychange', () => {
      // The event comes for both changes, so each signal passes on just its own state.
      if (document.visibilityState === state) emit(value());
    });
  });
}

function osOfBrowser(): 'android' | 'ios' | 'pc' {
  const agent = globalThis.navigator?.userAgent ?? '';
  if (/android/i.test(agent)) return 'android';
  return /iphone|ipad/i.test(agent) ? 'ios' : 'pc';
}

function systemInfo(): SystemInfo {
  // Names that the global object lacks come out as undefined here, where bare use would throw; the
  // fallbacks below then give a screen of 0 by 0 and a ratio of 1.
  const { navigator, screen, devicePixelRatio } = globalThis;
  return {
    platform: osOfBrowser(),
    system: osOfBrowser(),
    brand: '',
    model: '',
    version: '',
    language: navigator?.language ?? '',
    screenWidth: screen?.width ?? 0,
    screenHeight: screen?.height ?? 0,
    pixelRatio: devicePixelRatio ?? 1,
  };
}
