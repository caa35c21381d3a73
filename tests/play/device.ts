import { browserHost } from '#host/browser';
import { host, useHost } from '#host/current';
import type { Host, Network } from '#host/host';
import { signal } from '#host/signal';

/** What a device keeps when the game ends on it. */
export type Memory = Map<string, unknown>;

interface Connected {
  memory: Memory;
  network: Network;
  query: Record<string, string>;
}

let current: Connected;
const emit = { show: (_: object) => {}, hide: () => {} };

/** Addresses that the page went to. */
export const opened: string[] = [];

/** One browser for all plays of a test file, as the program keeps its listeners: only memory and network change. */
export function useDevice(next: Connected): void {
  current = next;
}

let device: Host | undefined;

/** False at the start of each test file. */
export const isDevicePluggedIn = () => host === device;

export function startDevice(): void {
  const browser = browserHost();
  device = {
    ...browser,
    get network() {
      return current.network;
    },
    storage: {
      read: key => current.memory.get(key),
      write: (key, value) => void current.memory.set(key, value),
      remove: key => void current.memory.delete(key),
      clear: () => current.memory.clear(),
    },
    life: {
      ...browser.life,
      launch: () => ({ query: current.query }),
      onShow: signal<object>(show => Object.assign(emit, { show })),
      onHide: signal(hide => Object.assign(emit, { hide })),
      exit: () => {},
    },
    page: { server: 'localhost:5173', open: url => void opened.push(url) },
  };
  useHost(device);
}

/** The player leaves the game for something else, and comes back. */
export const hide = (): void => emit.hide();
export const show = (): void => emit.show({});
