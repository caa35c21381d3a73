/*
 * Fits the `tt` API to the `Host` interface. It starts from what all mini-game hosts share, then
 * replaces the kind and device and adds files, payment and the other services. Calls that report
 * through handlers run through `ask` and end as an `Answer`. Where the API lacks an optional
 * function, the member is left undefined, so callers can test for it before they offer the
 * feature.
 */
import { ask } from './answer';
import type { Host } from './host';
import { ads, device, files, miniGame, sharing } from './mini-game';
import type { ByteDanceApi } from './mini-game-api';

export function byteDanceHost(api: ByteDanceApi): Host {
  // Asked anew at each use; without the call the result is undefined and the fields below become
  // empty strings.
  const program = () => api.getEnvInfoSync?.().microapp;
  return {
    ...miniGame(api),
    kind: 'bytedance',
    device: device(api, {
      appId: () => program()?.appId ?? '',
      environment: () => program()?.envType ?? '',
    }),
    files: files(api, 'ttfile://user', async path => {
      try {
        // Tells a missing path only by throwing.
        api.getFileSystemManager().accessSync(path);
        return true;
      } catch {
        return false;
      }
    }),
    payment: {
      // The handlers are spread last, so nothing in the payment can replace them and leave the
      // promise open.
      pay: payment => ask(outcome => api.requestGamePayment({ ...payment, ...outcome })),
      payThroughService:
        api.openAwemeCustomerService &&
        (payment => ask(outcome => api.openAwemeCustomerService!({ ...payment, ...outcome }))),
    },
    ads: ads(api),
    sharing: sharing(api),
    service: {
      openConversation:
        api.openCustomerServiceConversation &&
        (options => ask(outcome => api.openCustomerServiceConversation!({ ...options, ...outcome }))),
      contactButton: api.createContactButton && (options => api.createContactButton!(options)),
    },
    programs: {
      openScene:
        api.navigateToScene && (scene => ask(outcome => api.navigateToScene!({ scene, ...outcome }))),
      openWebView: api.openWebview && (page => ask(outcome => api.openWebview!({ ...page, ...outcome }))),
      closeWebView: api.closeWebview && (() => api.closeWebview!()),
    },
    shortcuts: {
      add: api.addShortcut && (() => ask(outcome => api.addShortcut!(outcome))),
      check: api.checkShortcut && (() => ask(outcome => api.checkShortcut!(outcome))),
    },
  };
}
