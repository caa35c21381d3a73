/*
 * Counts down the offers in the player's state and hides their buttons at the end. Each run of
 * updateSecond picks the offers that are there and works out their time anew from stored times and
 * the current second, so no counter is carried along. An expired offer is also removed from the
 * shared player data, which keeps updateSecond from asking for it again. Buttons go through
 * showSide of the base class, except the sail button, which is switched directly.
 */
import type { Node } from '#engine/node';
import type { Label } from '#engine/ui/label';
import { CCError } from '#startup/cc-log';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { RedPointType } from '#state/public-def/red-points';
import { getSecond, getServerOpenDay, getTimeTxt } from '#state/utils';
import { holders, roleData, tables } from '../neighbours';
import { SideButtons } from './side-buttons';

const DAY = 86_400;

/** Longer than any offer lasts, in seconds. */
const LONGEST = 8_640_000;

/** In the record of a first charge: gift, start, whether bought, then the claimed days. */
const ALL_CLAIMED = 6;

/** Seconds that an offer still lasts; nothing for a gift without a row. */
function timeLeft([giftId = 0, start = 0]: readonly number[]): number | undefined {
  const row = tables().sysShop?.idToGiftRef.get(giftId);
  // With a start at 1,000, an effectTime of 3,600 and the clock at 4,000, 600 seconds are left;
  // past the end the result is negative.
  return row && row.effectTime + start - getSecond();
}

/** Offers that end: their buttons count down and go when the time is over. */
export abstract class Countdowns extends SideButtons {
  __updateXianshiTime = false;
  #isWatchingCharge = false;

  updateSecond = (): void => {
    if (!holders().role) return;
    const { shouchong, shouchongex, dianfeng = {} } = roleData();
    if (shouchong?.[2] === 0) this.updateShouChongTime();
    if (shouchongex) this.updateShouChongExTime();
    if (playerData.xianshi.length > 0) this.updateXianshiTime();
    if (Object.keys(dianfeng).length > 0) this.updateDianFengTime();
    this.setSailTime();
  };

  updateShouChongTime(): void {
    const role = roleData();
    const record = role.shouchong;
    // Three fixed fields and three claimed days make six. This check must come first, as a bought
    // record would otherwise keep its button.
    if (!record || record.length >= ALL_CLAIMED) {
      this.showSide(this.shouchongBtn, false);
      return;
    }
    if (record[2] === 1) {
      if (this.shouchongTimeLabel) this.shouchongTimeLabel.node.active = false;
      this.showSide(this.shouchongBtn, !playerData.isReview);
      this.watchCharge(true);
      return;
    }
    // A gift without a row gives undefined, which #count takes as 0, so its record goes like an
    // expired one.
    if (!this.#count(this.shouchongBtn, this.shouchongTimeLabel, timeLeft(record))) delete role.shouchong;
  }

  /** Passed stages and levels can make a reward of a bought first charge available. */
  protected watchCharge(isWatching: boolean): void {
    // Repeated calls with the same value end here, so the listeners are not registered again each
    // time a bought record is looked at.
    if (isWatching === this.#isWatchingCharge) return;
    this.#isWatchingCharge = isWatching;
    for (const event of ['StagePass', 'LevelUp'] as const) {
      if (isWatching) overallEventTarget.on(event, this.checkShouchongRedpoint, this);
      else overallEventTarget.off(event, this.checkShouchongRedpoint, this);
    }
  }

  checkShouchongRedpoint = (): void => {
    overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.shouchong });
  };

  updateShouChongExTime(): void {
    const role = roleData();
    const { shouchongex } = role;
    if (!shouchongex) this.showSide(this.shouchongExBtn, false);
    else if (!this.#count(this.shouchongExBtn, this.shouchongExTimeLabel, timeLeft(shouchongex))) {
      delete role.shouchongex;
    }
  }

  /** Listeners of what the rule tells may ask for it again. */
  updateXianshiTime(): void {
    if (this.__updateXianshiTime) return;
    // Without the flag, a listener that calls back during the loop would start a second pass and
    // splice the array under the first.
    this.__updateXianshiTime = true;
    this.updateXianshiTime1();
    this.__updateXianshiTime = false;
  }

  updateXianshiTime1(): void {
    const { xianshi } = playerData;
    if (xianshi.length === 0) {
      this.showSide(this.xianshiBtn, false);
      return;
    }
    let least = LONGEST;
    // Backwards, because splice moves only what lies behind the index: when index 1 of three goes,
    // the old index 2 has already been seen.
    for (let index = xianshi.length - 1; index >= 0; index--) {
      const offer: readonly number[] | null | undefined = xianshi[index];
      if (!offer) {
        CCError('homeView updateXianshiTime:playerData.xianshi:', xianshi);
        continue;
      }
      const left = timeLeft(offer);
      // Unlike a first charge, an offer without a row stays in the list.
      if (left === undefined) continue;
      if (left > 0) least = Math.min(least, left);
      else {
        xianshi.splice(index, 1);
        overallEventTarget.emit('ActivityGiftPackViewRefresh', index);
      }
    }
    if (xianshi.length > 0) {
      this.#count(this.xianshiBtn, this.xianshiTimeLabel, least);
      return;
    }
    // Reached only when this pass removed the last offer; a list that was empty from the start
    // returns above without the close event.
    this.showSide(this.xianshiBtn, false);
    overallEventTarget.emit('ActivityGiftPackViewClose');
  }

  /** Until the daily reset that ends the server's first week. */
  updateDianFengTime(): void {
    const role = roleData();
    if (Object.keys(role.dianfeng ?? {}).length === 0) {
      this.showSide(this.dianfengBtn, false);
      return;
    }
    const reset = playerData.cycle.getCysNum(CycleOperType.Reset_time_Day0);
    // On day 3, with the reset 3,600 seconds ahead, 4 * 86,400 + 3,600 = 349,200 seconds are left;
    // on day 7 only the time to the reset remains.
    const left = DAY * (7 - getServerOpenDay()) + reset - getSecond();
    // An empty object is what updateSecond and the check above take for no offer.
    if (!this.#count(this.dianfengBtn, this.dianfengTimeLabel, left)) role.dianfeng = {};
  }

  setSailTime(): void {
    const { sailBtn, sailLb, lb_sail } = this;
    const { actSailData } = holders();
    if (!sailBtn) return;
    const { endTime = 0, actName = '', activityId = 0 } = actSailData ?? {};
    const left = endTime - getSecond();
    if (endTime > 0 && left > 0) {
      if (sailLb) sailLb.text = getTimeTxt(left);
      sailBtn.active = true;
      if (lb_sail && lb_sail.text !== actName) lb_sail.text = actName;
    } else if (sailBtn.active) {
      sailBtn.active = false;
      this.activityList.closeActivity(activityId, null);
    }
  }

  /** False when the time is over; then the button has gone. */
  #count(button: Node | null, label: Label | null, left = 0): boolean {
    this.showSide(button, left > 0 && !playerData.isReview);
    if (label && left > 0) label.text = getTimeTxt(left);
    return left > 0;
  }
}
