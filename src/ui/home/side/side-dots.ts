/*
 * Decides which red dots the home screen shows on its entries and on the player's head.
 * `updateRedPoint` hands a notice over for gathering, while `updateRedPoint1` acts on one by its
 * type: it looks up a function in a table, which asks the game data and sets the dot. Some of
 * these functions go on to `setRedOther`, which covers the head and the seven-day button, or send
 * a further event. The growth path counts from `_dayToServerStart`, so that field has to hold the
 * current day before its dot is refreshed.
 */
import { Node } from '#engine/node';
import { optional } from '#engine/refs';
import { CCError } from '#startup/cc-log';
import type { RedPointNotice } from '#state/event-payloads';
import { getLocalStorage } from '#state/local-storage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { FunctionOpenId } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { calculateExactDaysBetweenTimestamps, getSecond, getServerOpenDay } from '#state/utils';
import { currentFund } from '../entrances/function-dots';
import { holders, roleData, tables } from '../neighbours';
import { gatherNotice } from '../red-notices';
import { Countdowns } from './countdowns';
import { showEntryDot } from './entry-dot';

const REWARD_DAYS = [1, 2, 3];
/**
 * The state of a task in `chongchiGiftPack`. Tasks with another state give no dot of their own,
 * but their keys still count as finished towards the stages of rewards.
 */
const CAN_BE_CLAIMED = 1;
const WEEKS_OF_GROWTH = 3;

/** Longer names come from older servers and have to be changed. */
const LONGEST_NAME = 6;

/** A notice by the function or the type of red point that it is about. */
interface OtherNotice {
  id?: number;
  type?: number;
  red?: boolean;
}

/** What the player finds in the menu behind his head. */
const headFunctions: ReadonlySet<number> = new Set([
  FunctionOpenId.openid_60001,
  FunctionOpenId.openid_140001,
  FunctionOpenId.openid_210001,
  FunctionOpenId.openid_230001,
  FunctionOpenId.openid_600001,
  FunctionOpenId.openid_240001,
  FunctionOpenId.openid_90004,
]);
const headTypes: ReadonlySet<number> = new Set([
  RedPointType.gameNotice,
  RedPointType.friendAdd,
  RedPointType.friendSend,
  RedPointType.skin,
  RedPointType.changeName,
  RedPointType.fadSkin,
]);

/** The red dots of the side buttons and of the player's head. */
export abstract class SideDots extends Countdowns {
  redHead = optional(Node);
  _dayToServerStart = 0;
  _updateRedSet: Record<number, RedPointNotice> = {};

  updateRedPoint = (notice: RedPointNotice): void => gatherNotice(this, notice);

  /**
   * The dot of the first charge is set within its check, and a false answer there ends the notice
   * before the list is refreshed. A type without an entry in `#dots` still refreshes the list.
   */
  updateRedPoint1({ type }: RedPointNotice): void {
    if (type === RedPointType.shouchong && !this.#checkFirstCharge()) return;
    this.#dots[type]?.();
    this.activityList.updateExEnterRedPoint();
  }

  readonly #dots: Readonly<Record<number, () => void>> = {
    [RedPointType.rechargeGift]: () => {
      const data = holders().activityRechargeData;
      const isRed =
        !!data &&
        (data.getWarOrderRed() ||
          data.getPowerCardRed() ||
          data.getFundRed() ||
          data.getMonthSignRed() ||
          data.getContinuousPayRed() ||
          data.getSignFundRed());
      showEntryDot(this.rechargeBtn, isRed);
      // The growth path asks the same recharge data about its fund, so its dot can change with
      // this notice too.
      this.refreshKaiFuRedPoint();
    },
    [RedPointType.kaifu]: () => this.refreshKaiFuRedPoint(),
    // Notices about the shop have the same number.
    [RedPointType.wildBoss]: () => {
      const data = holders().wildBossData;
      const isRed =
        !!data &&
        (data.checkSoloBossRedCondition() ||
          data.checkWildBossFullAwardCount() ||
          data.checkMaxLayerWildBossRed());
      showEntryDot(this.wildBossBtn, isRed);
    },
    [RedPointType.dailyDeal]: () => {
      const isOpen = sysData.sysFuncOpen.IsOpenFunction(FunctionOpenId.openid_190017);
      // The dot needs a value of exactly 1; a larger one doesn't light it.
      const count = playerData.redData.getRedDataByType(RedPointType.dailyDeal);
      showEntryDot(this.dailyDealBtn, isOpen && count === 1);
    },
    [RedPointType.skin]: () => this.setRedOther({ type: RedPointType.skin }),
    [RedPointType.gameNotice]: () => this.setRedOther({ type: RedPointType.gameNotice }),
    [RedPointType.fadSkin]: () => this.setRedOther({ type: RedPointType.fadSkin }),
    [RedPointType.changeName]: () => this.setRedOther({ type: RedPointType.changeName }),
    [RedPointType.friendAdd]: () =>
      overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: FunctionOpenId.openid_60001 }),
    [RedPointType.occupationPVP]: () => this.#showTournament(),
    [RedPointType.crossOccPVP]: () => this.#showTournament(),
    // The answer arrives after `updateRedPoint1` has refreshed the list, so a second notice, about
    // the guild, has to follow it. Without a guild the whole chain is skipped.
    [RedPointType.gvg]: () => {
      void holders()
        .guild?.setGvgRequestRed()
        .then(() => overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.guild }));
    },
  };

  /**
   * Two types of notice share this button. All three questions are put whichever type came, so
   * that news of one kind doesn't clear the dot of the other.
   */
  #showTournament(): void {
    const data = holders().occupationPVPData;
    const isRed = !!data && (data.hasRedPoint() || data.hasRedPoint4Check() || data.hasCrossRedPoint());
    showEntryDot(this.occupationPVPBtn, isRed);
  }

  /** False when there is nothing to claim any more, or not yet. */
  #checkFirstCharge(): boolean {
    // Index 1 is a time in seconds, index 2 has to be truthy before anything can be claimed, and
    // the claimed days follow from index 3. With days 1, 2 and 3 claimed the length is 3 + 3 = 6.
    const record = roleData().shouchong;
    if (!record?.[2] || record.length >= 6) {
      this.watchCharge(false);
      return false;
    }
    const days = calculateExactDaysBetweenTimestamps(record[1]! * 1000, getSecond() * 1000);
    const conditions = tables().sysShop?.shopConRef.firstRechargeCondition1 ?? [];
    const rules = sysData.classOf('sysActivity');
    const isAvailable = (day: number) =>
      days > 0 ||
      day === 1 ||
      (conditions[day - 1] ?? []).every(condition => rules?.checkTask(condition).finish ?? false);
    const claimed = record.slice(3);
    showEntryDot(
      this.shouchongBtn,
      REWARD_DAYS.some(day => isAvailable(day) && !claimed.includes(day)),
    );
    return true;
  }

  /** Of the growth path, which shows one week at a time. */
  refreshKaiFuRedPoint(): void {
    const today = this._dayToServerStart;
    // Days count from 1: day 7 is still in week 0, day 8 begins week 1, and on day 22 week 3 is
    // reached, where the method returns before looking anything up.
    const week = Math.floor((today - 1) / 7);
    if (!this.kaifuBtn?.active || week >= WEEKS_OF_GROWTH) return;
    // An error is logged and the dot stays as it was, so `updateRedPoint1` can still go on to
    // refresh the list.
    try {
      showEntryDot(this.kaifuBtn, hasGrowthReward(7 * week + 1, today));
    } catch (error) {
      CCError('refreshKaiFuRedPoint:', error);
    }
  }

  /** Free claims of idle rewards that are left, or a reward that the player has not looked at. */
  updateOutboardRedPoint = (): void => {
    const { cycle } = playerData;
    const used =
      cycle.getCysNum(CycleOperType.Day0_free_guaji_reward) +
      cycle.getCysNum(CycleOperType.Day0_month_guaji_reward);
    const card = holders().activityRechargeData?.getCardInfo(PRIVILEGE_CARD_ID.MONTH_CARD);
    // With the card in effect both counters share a limit of 2: one free claim and none by the
    // card make 1 < 2, so one is left. Without it the free claim alone counts.
    const isLeft = card?.effect === 1 ? used < 2 : cycle.getCysNum(CycleOperType.Day0_free_guaji_reward) < 1;
    const isOpen = sysData.sysFuncOpen.IsOpenFunction(FunctionOpenId.openid_100008);
    showEntryDot(this.outboardItem, isOpen && (isLeft || getLocalStorage('time_reward_red') !== '1'));
  };

  /**
   * The id of the seven-day button is dealt with first and never reaches the head. For the head,
   * id and type merely decide whether to look: each matching notice asks all the sources again,
   * since one dot stands for them together.
   */
  setRedOther = ({ id, type = 0 }: OtherNotice): void => {
    const { role, friendData, bag, pavilionData, dressBookData } = holders();
    if (id === FunctionOpenId.openid_190014) {
      if (this.sevenDayBtn?.active) showEntryDot(this.sevenDayBtn, role?.sevenSignReddot() ?? false);
    } else if (this.redHead && (headFunctions.has(id ?? 0) || headTypes.has(type))) {
      this.redHead.active =
        role?.getRedHomeviewOtherNode() ||
        role?.redSysGameNotice() ||
        friendData?.isRedTille() ||
        role?.getfadSkinRed() ||
        bag?.redHasNewBagItem() ||
        pavilionData?.getRed() ||
        dressBookData?.getRed() ||
        (roleData().name ?? '').length > LONGEST_NAME;
    }
  };
}

/**
 * `monday` is the first day of a week counted from the opening of the server, not a day of the
 * calendar. On day 10 it is 8, and days 8, 9 and 10 are searched; later days of that week don't
 * count yet.
 */
function hasGrowthReward(monday: number, today: number): boolean {
  const growth = tables().sysOpenActivity;
  if (!growth) return false;
  const { chongchiGiftPack, kaifuGiftPack, chongchiRewards } = playerData;
  const days = Array.from({ length: today - monday + 1 }, (_, i) => monday + i);
  const tasks = days.flatMap(day => growth.dayToActivityTask.get(day) ?? []);
  if (tasks.some(({ taskId }) => chongchiGiftPack[taskId] === CAN_BE_CLAIMED)) return true;
  const gifts = days.flatMap(day => growth.dayToFreeActivityGiftRef.get(day) ?? []);
  // Having the id as a key is what marks a gift as taken; its value isn't read.
  if (gifts.some(({ id }) => !(id in kaifuGiftPack))) return true;

  const openDay = getServerOpenDay();
  // Tasks count whether their reward is claimed or not. An id that the table doesn't know gets day
  // 0, which lies before day 1 and so drops out.
  const finished = Object.keys(chongchiGiftPack).filter(id => {
    const day = growth.openActivityTaskRef.get(Number(id))?.type ?? 0;
    return day >= monday && day <= openDay;
  }).length;
  // Both ends of the range belong to it: a stage for days 1 to 7 is still open on day 7 and closed
  // on day 8.
  const isStageOpen = growth.openActivityRewardRef.some(
    ({ id, day: [from, to], condit }) =>
      from <= openDay && openDay <= to && condit <= finished && !chongchiRewards.includes(id),
  );
  return isStageOpen || (holders().activityRechargeData?.checkFundRed(currentFund()) ?? false);
}
