/*
 * Keeps the offer buttons of the home view in step with the player's state. There are two ways in:
 * refresh, which rechargeSuccess also runs, follows a change of the offers, and updateSecond
 * follows the clock. Remaining times are worked out anew on each run, and expired offers are taken
 * out of the shared player data, so other readers of it no longer find them either. The view owns
 * the buttons and labels; the only state kept here is a flag against nested runs.
 */
import type { Node } from '#engine/node';
import type { Label } from '#engine/ui/label';
import { CCError } from '#startup/cc-log';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { endOfPeakGifts, timeLeftOf } from '#state/player/offers';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getSecond, getShortTimeTxt } from '#state/utils';
import type { HomeView } from '../home-view';
import { roleData } from '../role-data';

/** Longer than any offer lasts, in seconds. */
const LONGEST = 8_640_000;

/** In the record of a first charge: gift, start, whether bought, then the claimed days. */
const ALL_CLAIMED = 6;

/** Offers that end: their buttons count down, and go when the time is over or the player has bought. */
export class Offers {
  __updateXianshiTime = false;

  constructor(readonly home: HomeView) {}

  /** After a purchase, or a new offer. */
  refresh(): void {
    this.refreshShouChongButton();
    this.updateXianshiTime();
    this.refreshZhiGouButton();
    this.updateDianFengTime();
  }

  rechargeSuccess = (): void => {
    // The refresh comes first, so that whoever hears of the red points or the event finds expired
    // offers gone and the buttons up to date.
    this.refresh();
    tellRed(RedPointType.rechargeGift, RedPointType.shouchong);
    overallEventTarget.emit('HomeEnterUpdate');
  };

  updateSecond = (): void => {
    if (!playerData.role) return;
    const { shouchong, shouchongex, dianfeng = {} } = roleData();
    // Only a record with 0 in third place runs against the clock; a bought one is left to
    // refreshShouChongButton.
    if (shouchong?.[2] === 0) this.updateShouChongTime();
    if (shouchongex) this.updateShouChongExTime();
    if (playerData.xianshi.length > 0) this.updateXianshiTime();
    if (playerData.zhigou.length > 0) this.updateZhiGouTime();
    if (Object.keys(dianfeng).length > 0) this.updateDianFengTime();
    this.setSailTime();
  };

  refreshShouChongButton = (): void => {
    this.updateShouChongTime();
    this.updateShouChongExTime();
  };

  updateShouChongTime(): void {
    const { shouchongBtn, shouchongTimeLabel, buttons } = this.home;
    const role = roleData();
    const record = role.shouchong;
    if (!record || record.length >= ALL_CLAIMED) buttons.show(shouchongBtn, false);
    else if (record[2] === 1) {
      // Nothing counts down after the purchase, so the last time shown must not stay on the
      // button.
      if (shouchongTimeLabel) shouchongTimeLabel.node.active = false;
      buttons.show(shouchongBtn, !playerData.isReview);
    } else if (!this.#count(shouchongBtn, shouchongTimeLabel, timeLeftOf(record))) delete role.shouchong;
  }

  updateShouChongExTime(): void {
    const { shouchongExBtn, shouchongExTimeLabel, buttons } = this.home;
    const role = roleData();
    const { shouchongex } = role;
    if (!shouchongex) buttons.show(shouchongExBtn, false);
    else if (!this.#count(shouchongExBtn, shouchongExTimeLabel, timeLeftOf(shouchongex))) {
      delete role.shouchongex;
    }
  }

  /** Listeners of what the rule tells may ask for it again. */
  updateXianshiTime = (): void => {
    if (this.__updateXianshiTime) return;
    this.__updateXianshiTime = true;
    this.updateXianshiTime1();
    this.__updateXianshiTime = false;
  };

  updateXianshiTime1(): void {
    const { xianshiBtn, xianshiTimeLabel, buttons } = this.home;
    const { xianshi } = playerData;
    if (xianshi.length === 0) {
      buttons.show(xianshiBtn, false);
      return;
    }
    // The button shows the offer that ends first: with 500 and 90 seconds left, least becomes 90.
    let least = LONGEST;
    for (let index = xianshi.length - 1; index >= 0; index--) {
      const offer: readonly number[] | null | undefined = xianshi[index];
      if (!offer) {
        CCError('homeView updateXianshiTime:playerData.xianshi:', xianshi);
        continue;
      }
      const left = timeLeftOf(offer);
      // Without a known time the offer is neither counted nor removed, but it still keeps the list
      // from being empty.
      if (left === undefined) continue;
      if (left > 0) least = Math.min(least, left);
      else {
        xianshi.splice(index, 1);
        // The offer has already left the list; index is the place where it stood.
        overallEventTarget.emit('ActivityGiftPackViewRefresh', index);
      }
    }
    if (xianshi.length > 0) {
      this.#count(xianshiBtn, xianshiTimeLabel, least);
      return;
    }
    buttons.show(xianshiBtn, false);
    overallEventTarget.emit('ActivityGiftPackViewClose');
  }

  refreshZhiGouButton = (): void => {
    // An offer alone is not enough: the function must be open too, and the button stays hidden in
    // review.
    const hasOffer =
      playerData.zhigou.length > 0 && sysData.sysFuncOpen.IsOpenFunction(Functions.DIRECT_GIFTS);
    this.home.buttons.show(this.home.zhigouBtn, hasOffer && !playerData.isReview);
  };

  updateZhiGouTime(): void {
    // An unknown time counts as over here, other than in updateXianshiTime1. Of offers with 50, 0
    // and undefined left, only the first stays.
    const running = playerData.zhigou.filter(offer => (timeLeftOf(offer) ?? 0) > 0);
    // The filter only drops offers, so equal lengths mean that none has ended, and listeners are
    // not called each second for nothing.
    if (running.length === playerData.zhigou.length) return;
    playerData.zhigou = running;
    overallEventTarget.emit('ActivityZhiGouRefresh');
  }

  updateDianFengTime = (): void => {
    const { dianfengBtn, dianfengTimeLabel, buttons } = this.home;
    const role = roleData();
    // A closed function hides the button but leaves the record, so updateSecond keeps asking and
    // the button can appear once the function opens.
    if (
      Object.keys(role.dianfeng ?? {}).length === 0 ||
      !sysData.sysFuncOpen.IsOpenFunction(Functions.PEAK_GIFTS)
    ) {
      buttons.show(dianfengBtn, false);
      return;
    }
    const left = endOfPeakGifts() - getSecond();
    // Emptied rather than deleted; the next updateSecond then finds no keys and skips this offer.
    if (!this.#count(dianfengBtn, dianfengTimeLabel, left)) role.dianfeng = {};
  };

  setSailTime(): void {
    const { sailBtn, sailLb, lb_sail } = this.home;
    if (!sailBtn) return;
    const { endTime = 0, actName = '', activityId = 0 } = playerData.actSailData ?? {};
    const left = endTime - getSecond();
    if (endTime > 0 && left > 0) {
      if (sailLb) sailLb.text = getShortTimeTxt(left);
      sailBtn.active = true;
      if (lb_sail && lb_sail.text !== actName) lb_sail.text = actName;
    } else if (sailBtn.active) {
      // Once inactive, the button fails the check above, so closeActivity runs once at the end and
      // not every second after it.
      sailBtn.active = false;
      this.home.activityList.closeActivity(activityId, null);
    }
  }

  /** False when the time is over; then the button has gone. */
  #count(button: Node | null, label: Label | null, left = 0): boolean {
    // Review hides the button without changing the result: with 50 seconds left it is still true,
    // so the caller keeps the record of a running offer.
    this.home.buttons.show(button, left > 0 && !playerData.isReview);
    if (label && left > 0) label.text = getShortTimeTxt(left);
    return left > 0;
  }
}
