/*
 * Builds the tt object that a test hands to the program: the shared mini-game calls are spread
 * first and this host's own laid over them. Calls with handlers go through respond, which logs
 * them and answers in the manner set for their name; the others are logged at most. The shared
 * test controls come back beside it.
 */
import type { ByteDanceApi } from '#host/mini-game-api';
import { HostEvent } from './manners';
import { miniGameStandIn, type StandInOptions } from './mini-game';

/** Stands in for the ByteDance mini-game host. */
export function byteDanceStandIn(options: StandInOptions = {}) {
  const common = miniGameStandIn(
    {
      platform: 'android',
      system: 'Android 14',
      brand: 'Phone',
      model: 'P1',
      version: '30.1.0',
      SDKVersion: '3.20.0',
      appName: 'Douyin',
      language: 'zh',
      screenWidth: 390,
      screenHeight: 844,
      pixelRatio: 3,
    },
    options,
  );
  const respond = common.manners.respond.bind(common.manners);
  const taps = new HostEvent();
  const note = (name: string) => () => void common.manners.calls.push({ name, options: {} });

  const tt: ByteDanceApi = {
    ...common.api,
    getEnvInfoSync: () => ({ microapp: { appId: 'tt-game', envType: 'production' } }),
    // The payment is made inside perform, so "refuse" and "silent" leave nothing paid, while
    // "lost" pays and never says so.
    requestGamePayment: payment => respond('requestGamePayment', payment, () => options.pay?.(payment)),
    openAwemeCustomerService: payment =>
      respond('openAwemeCustomerService', payment, () => options.pay?.(payment)),
    createContactButton(button) {
      common.manners.calls.push({ name: 'createContactButton', options: { ...button } });
      return {
        show: note('showContactButton'),
        hide: note('hideContactButton'),
        onTap: taps.on,
      };
    },
    getMenuButtonLayout: () => ({ bottom: 56 }),
    navigateToScene: o => respond('navigateToScene', o, () => ({})),
    openWebview: o => respond('openWebview', o, () => ({})),
    closeWebview: note('closeWebview'),
    addShortcut: o => respond('addShortcut', o, () => ({})),
    checkShortcut: o => respond('checkShortcut', o, () => ({ status: { exist: true }, errMsg: 'ok' })),
  };
  // Deleted last, so that names from the shared calls can be lacking too; the program then finds
  // undefined there.
  for (const name of options.without ?? []) Reflect.deleteProperty(tt, name);
  return { ...common, api: tt, tapContactButton: () => taps.emit() };
}
