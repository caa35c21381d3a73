/*
 * Builds wx from the shared mini-game calls and those of this host, and besides it a plug-in whose
 * popup reports a purchase. Both use one Manners, so a test steers and looks up the calls of
 * either by name. Share cards and favourites handlers that the program leaves are kept for the
 * test to call.
 */
import type { Outcome } from '#host/answer';
import type { RequirePlugin, WeChatApi } from '#host/mini-game-api';
import type { ShareCard } from '#host/services';
import { HostEvent } from './manners';
import { miniGameStandIn, type StandInOptions } from './mini-game';

/** Stands in for the WeChat mini-game host. */
export function weChatStandIn(options: StandInOptions = {}) {
  // Single values can be replaced through options.system. The safe area runs from 47 to 810 of
  // 844, which leaves 34 at the bottom.
  const common = miniGameStandIn(
    {
      platform: 'android',
      system: 'Android 14',
      brand: 'Phone',
      model: 'P1',
      version: '8.0.50',
      SDKVersion: '3.5.0',
      language: 'zh_CN',
      screenWidth: 390,
      screenHeight: 844,
      pixelRatio: 3,
      safeArea: { top: 47, bottom: 810 },
      batteryLevel: 80,
    },
    options,
  );
  const respond = common.manners.respond.bind(common.manners);
  // The same object under a wider type, not a copy: onShareAppMessage of the shared calls writes
  // toChat to it, and onShareTimeline adds toTimeline.
  const shares: { toChat?: () => ShareCard; toTimeline?: () => ShareCard } = common.shares;
  const favourites = new HostEvent();

  const wx: WeChatApi = {
    ...common.api,
    env: { USER_DATA_PATH: 'wxfile://usr' },
    getAccountInfoSync: () => ({ miniProgram: { appId: 'wx-game', envVersion: 'release' } }),
    requestMidasPayment: payment => respond('requestMidasPayment', payment, () => options.pay?.(payment)),
    onShareTimeline(card) {
      shares.toTimeline = card;
    },
    onAddToFavorites: favourites.on,
    getMenuButtonBoundingClientRect: () => ({ bottom: 83 }),
    navigateToMiniProgram: target => respond('navigateToMiniProgram', target, () => ({})),
    setUserCloudStorage: o => respond('setUserCloudStorage', o, () => ({})),
    getOpenDataContext: () => ({
      postMessage: message => void common.manners.calls.push({ name: 'postMessage', options: message }),
    }),
    getGameClubData: o => respond('getGameClubData', o, () => ({ encryptedData: 'data', iv: 'iv' })),
    reportEvent: (name, data) =>
      void common.manners.calls.push({ name: 'reportEvent', options: { name, data } }),
  };

  /** The plug-in that sells gift packs. */
  const requirePlugin: RequirePlugin = () => ({
    default: () => ({
      canIUse: () => true,
      createPopupActivity: () => ({
        checkPermission: (o: Outcome<{ permitted: boolean }>) =>
          respond('checkPermission', o, () => ({ permitted: true })),
        // Logged and steered as "showPopup", not "show". The purchase comes as JSON text inside
        // the result, not as an object.
        show: (o: Outcome<{ paymentInfo: string }>) =>
          respond('showPopup', o, () => ({
            paymentInfo: JSON.stringify({ product_id: 'gift1', money: 6, product_name: '礼包' }),
          })),
      }),
    }),
  });

  // Reaches wx alone; the plug-in keeps its calls whatever the list says.
  for (const name of options.without ?? []) Reflect.deleteProperty(wx, name);
  return { ...common, api: wx, shares, requirePlugin, addToFavourites: () => favourites.emit() };
}
