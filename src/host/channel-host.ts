/*
 * Finds storage and requests for the channel layer. A mini-game host that the game knows serves
 * directly. When the game believes itself in a browser, the global objects of other hosts are
 * looked for, and the first one found is spoken to in its dialect; failing that, the browser
 * serves. A dialect holds only the differences in arguments and results, so `speaking` is written
 * once for all of them.
 */
import { type Answer, ask, type Outcome, REQUEST_TIMEOUT, within } from './answer';
import { host } from './current';
import type { HttpReply, HttpRequest, KeyValueStore } from './host';
import { lenientStore } from './store';

/** Storage and requests, all that the maker's channel layer needs of a host. */
interface ChannelHost {
  /** Keeps JSON text instead of records. */
  readonly storesText?: boolean;
  readonly storage: KeyValueStore;
  request(request: HttpRequest): Promise<Answer<HttpReply<string>>>;
}

/** The global object of a host that the game itself does not run on. */
interface ChannelApi {
  // The hosts differ in what these take and give.
  getStorageSync(key: unknown): unknown;
  /**
   * The value is optional because some hosts take a single object that holds both key and value.
   */
  setStorageSync(key: unknown, value?: unknown): void;
  removeStorageSync(key: unknown): void;
  clearStorageSync(): void;
  request(
    request: Record<string, unknown> & Outcome<{ statusCode?: number; status?: number; data: unknown }>,
  ): void;
}

/**
 * How one family of hosts wants its calls put. `headers` is the name of the request field that
 * carries them, not their content.
 */
interface Dialect {
  read(api: ChannelApi, key: string): unknown;
  write(api: ChannelApi, key: string, value: unknown): void;
  remove(api: ChannelApi, key: string): void;
  headers: 'header' | 'headers';
  storesText?: boolean;
}

const PLAIN: Dialect = {
  read: (api, key) => api.getStorageSync(key),
  write: (api, key, value) => api.setStorageSync(key, value),
  remove: (api, key) => api.removeStorageSync(key),
  headers: 'header',
};

const QUICK_GAME: Dialect = {
  read: (api, key) => api.getStorageSync({ key }),
  write: (api, key, value) => api.setStorageSync({ key, value }),
  remove: (api, key) => api.removeStorageSync({ key }),
  headers: 'header',
  storesText: true,
};

const ALIPAY: Dialect = {
  // The value comes wrapped in an object; null inside it is turned into undefined, which stands
  // for a missing entry.
  read: (api, key) => (api.getStorageSync({ key }) as { data?: unknown }).data ?? undefined,
  write: (api, key, data) => api.setStorageSync({ key, data }),
  remove: (api, key) => api.removeStorageSync({ key }),
  headers: 'headers',
};

/** By the name of the host's global object. */
const DIALECTS: Record<string, Dialect> = {
  qg: QUICK_GAME,
  hbs: QUICK_GAME,
  my: ALIPAY,
  qq: PLAIN,
  bl: PLAIN,
  gamebox: PLAIN,
  ks: PLAIN,
};

/** The host that the program runs on, whether or not the game knows it. */
export function channelHost(): ChannelHost {
  // Reads `host` at the time of the call, so a host set by `useHost` beforehand counts.
  if (host.kind !== 'browser') return { storage: host.storage, request: host.network.request };
  const globals = globalThis as unknown as Record<string, ChannelApi | undefined>;
  // Where several of these objects exist, the order of the table decides.
  for (const [name, dialect] of Object.entries(DIALECTS)) {
    const api = globals[name];
    if (api) return speaking(api, dialect);
  }
  return { storage: host.storage, request: host.network.request };
}

function speaking(api: ChannelApi, dialect: Dialect): ChannelHost {
  return {
    storesText: dialect.storesText,
    storage: lenientStore({
      read(key) {
        const value = dialect.read(api, key);
        // These hosts may give an empty string or null for a key, and both count as missing. An
        // empty text that was really stored therefore reads as missing too.
        return value === '' || value === null ? undefined : value;
      },
      write: (key, value) => dialect.write(api, key, value),
      remove: key => dialect.remove(api, key),
      clear: () => api.clearStorageSync(),
    }),
    // Headers go under the name that the dialect wants. A success without any status counts as
    // 200, and data that the host has already parsed is turned back into text: `{ ret: 1 }`
    // becomes `{"ret":1}`.
    request: ({ url, method, headers, body, timeout = REQUEST_TIMEOUT }) =>
      within(
        timeout,
        ask(
          outcome =>
            api.request({
              url,
              method,
              [dialect.headers]: headers,
              data: body,
              dataType: 'text',
              ...outcome,
            }),
          ({ statusCode, status, data }) => ({
            status: statusCode ?? status ?? 200,
            body: typeof data === 'string' ? data : JSON.stringify(data),
          }),
        ),
      ),
  };
}
