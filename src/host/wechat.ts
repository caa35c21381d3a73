/*
 * Puts together the `Host` for WeChat from what mini games have in common and from calls of its
 * own. Calls that report through callbacks go through `ask`, which passes in the callbacks as
 * `outcome` and gives back an answer to wait for. Several members are left undefined where the api
 * lacks the function behind them, so callers have to look before they call.
 */
import { ask } from './answer';
import type { Host } from './host';
import { ads, device, files, miniGame, sharing } from './mini-game';
import type { RequirePlugin, WeChatApi } from './mini-game-api';
import { signal } from './signal';

export function weChatHost(api: WeChatApi, requirePlugin?: RequirePlugin): Host {
  // Without `getAccountInfoSync` the whole chain gives undefined, `.miniProgram` included, so both
  // readers below need their `?.` and a fallback.
  const program = () => api.getAccountInfoSync?.().miniProgram;
  // The common members come first, so that those named below replace them.
  return {
    ...miniGame(api),
    kind: 'wechat',
    device: device(api, {
      appId: () => program()?.appId ?? '',
      environment: () => program()?.envVersion ?? '',
    }),
    files: files(api, api.env.USER_DATA_PATH, async path => {
      // Any failure of `access` counts as the file not being there.
      const answer = await ask(outcome => api.getFileSystemManager().access({ path, ...outcome }));
      return answer.ok;
    }),
    payment: { pay: payment => ask(outcome => api.requestMidasPayment({ ...payment, ...outcome })) },
    ads: { ...ads(api), custom: api.createCustomAd && (options => api.createCustomAd!(options)) },
    sharing: {
      ...sharing(api),
      onShareToTimeline: api.onShareTimeline && (card => void ask(() => api.onShareTimeline!(card))),
    },
    service: {
      openConversation: options =>
        ask(outcome => api.openCustomerServiceConversation!({ ...options, ...outcome })),
    },
    programs: { open: target => ask(outcome => api.navigateToMiniProgram({ ...target, ...outcome })) },
    shortcuts: {
      onAddedToFavourites: api.onAddToFavorites && signal(emit => api.onAddToFavorites!(emit)),
    },
    friends: {
      store: (key, value) =>
        ask(outcome => api.setUserCloudStorage({ KVDataList: [{ key, value }], ...outcome })),
      post: message => api.getOpenDataContext().postMessage(message),
    },
    gameClub: api.getGameClubData && {
      data: dataTypeList => ask(outcome => api.getGameClubData!({ dataTypeList, ...outcome })),
    },
    plugins: requirePlugin && plugins(api, requirePlugin),
    reportEvent: (name, data) => void ask(() => api.reportEvent(name, data)),
  };
}

function plugins(api: WeChatApi, requirePlugin: RequirePlugin): Host['plugins'] {
  const loaded = new Map<string, unknown>();
  return {
    load(name) {
      // Asks `has`, not the value, so a plug-in that gave undefined is not loaded twice. When
      // `requirePlugin` throws, nothing is stored, and the next call tries again.
      if (!loaded.has(name)) {
        loaded.set(name, requirePlugin(name, { enableRequireHostModule: true, customEnv: { wx: api } }));
      }
      return loaded.get(name);
    },
  };
}
