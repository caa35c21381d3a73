import { browserHost } from './browser';
import { byteDanceHost } from './bytedance';
import type { Host } from './host';
import type { ByteDanceApi, RequirePlugin, WeChatApi } from './mini-game-api';
import { weChatHost } from './wechat';

// Globals of the mini-game hosts. Some hosts keep them off the global object.
declare const tt: ByteDanceApi | undefined;
declare const wx: WeChatApi | undefined;
declare const requirePlugin: RequirePlugin | undefined;

/** The place this program runs in. Read it at each use: `useHost` replaces it. */
export let host: Host = findHost();

/** For tests and tools that bring a place of their own. */
export function useHost(next: Host): void {
  host = next;
}

function findHost(): Host {
  // Web pages inside the host applications have these objects too, but no launch options.
  if (typeof tt !== 'undefined' && 'getLaunchOptionsSync' in tt) return byteDanceHost(tt);
  if (typeof wx !== 'undefined' && 'getLaunchOptionsSync' in wx) {
    return weChatHost(wx, typeof requirePlugin === 'undefined' ? undefined : requirePlugin);
  }
  return browserHost();
}
