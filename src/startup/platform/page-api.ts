/*
 * Gives a web page's answers to requests meant for mini-game hosts. Preloads, interstitials and
 * the permission request call back with an OK code before they return; the other methods only
 * write a log line. Login, rewarded videos and payment stay abstract here, so a subclass has to
 * supply them.
 */
import { CCLog } from '../cc-log';
import { HttpCode } from '../web-server/enums';
import type { WebCallback, WebReply } from '../web-server/http-util';
import type { AdView } from './ad-view';
import { PEApi } from './pe-api';

/**
 * All callers receive this same object, so a callback must not change it.
 */
const DONE: WebReply = { code: HttpCode.OK, msg: 'success' };

/** Web pages: what mini-game hosts do there is only noted. */
export abstract class PageApi extends PEApi {
  override preloadRewardedVideoAd(callback: WebCallback): void {
    callback(DONE);
  }

  override preloadInterstitialAd(callback: WebCallback): void {
    callback(DONE);
  }

  override showInterstitialAd(callback: WebCallback): void {
    callback(DONE);
  }

  override showBanner(ad: AdView): void {
    CCLog('showBanner', ad.adunit);
  }

  override showCustomAd(ad: AdView): void {
    CCLog('showCustomAd', ad.adunit);
  }

  override getAuth(callback: WebCallback): void {
    callback({ code: HttpCode.OK, msg: '已授权' });
  }

  override reportEvent(name: string, data: Record<string, unknown>): void {
    CCLog('reportEvent', name, data);
  }

  override vibrateShort(strength?: number): void {
    CCLog('vibrateShort', strength);
  }

  override vibrateLong(): void {
    CCLog('vibrateLong');
  }
}
