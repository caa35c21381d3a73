/*
 * Draws the sign-in calendar of the current month and carries out the sign-in. The record in
 * playerData is the one source: drawing reads it, and a sign-in does not change it here but
 * fetches it again afterwards. On loading, the view draws what is known, scrolls to the next day
 * and then asks for a fresh record.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { arrangeNow } from '#engine/ui/arrange';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { MonthSignRecord } from '#features/recharge/records';
import { gameApi } from '#startup/game-api';
import { calendarTime, dayNumber, nextMonthStart } from '#startup/game-calendar';
import { watchDots } from '#state/dots';
import { oneAtATime } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getItemDataByRewardConfig, getSecond, showCommonReward } from '#state/utils';
import { summedUp } from '#ui/common/rewards/summed-up';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { ActivityMonthSignItem } from './activity-month-sign-item';
import { MonthSheet } from './month-sheet';

/** Today's sign-in waits, or what comes on top for payers. */
export const canSign = ({ isRecharge, isSigned, days = 0, extras = 0 }: MonthSignRecord): boolean =>
  !isSigned || (isRecharge === 1 && extras < days);

/** As many sign-ins as the month has days, however many the player misses. Payers get everything twice. */
export class ActivityMonthSignView extends FullScreenView {
  daysLb = ref(Label);
  days = ref(RowList);
  scroll = ref(ScrollView);
  signBtn = ref(Node);
  signLb = ref(Label);
  payBtn = ref(Node);
  doubledLb = ref(Label);
  sheet = ref(MonthSheet);

  override onLoad(): void {
    watchDots(this, this.#draw, [RedPointType.rechargeGift]);
    this.#draw();
    // Needs the rows that have just been drawn, since it looks up one of their nodes.
    this.#showNext();
    // An earlier question may have been refused.
    void playerData.activityRechargeData.fetchMonthSign();
  }

  /** Late in the month its line is far down. */
  #showNext(): void {
    const { content } = this.scroll;
    // Children count from 0 and days from 1, so the number of signed days is the index of the next
    // one: after 16 sign-ins, index 16 is day 17. After a full month there is no such child.
    const leaf = content.children[playerData.activityRechargeData.monthSignInfo?.days ?? 0];
    if (!leaf) return;
    // The new rows need their final positions before their boxes are measured below.
    arrangeNow(content);
    const topOf = ({ worldBox: { y, height } }: Node) => y + height;
    this.scroll.scrollToOffset({ x: 0, y: topOf(content) - topOf(leaf) });
  }

  /**
   * An arrow function, because it is handed to watchDots without its object.
   */
  #draw = (): void => {
    const record = playerData.activityRechargeData.monthSignInfo ?? {};
    const { isRecharge, isSigned, days = 0 } = record;
    const now = getSecond();
    // The days from today to the end of the month plus those before today. On 10 April that is 21
    // + 9 = 30.
    const length = dayNumber(nextMonthStart(now)) - dayNumber(now) + calendarTime(now).day - 1;
    // Drops table rows that this month does not reach, such as day 31 in April.
    const rows = sysData.sysLoginRecharge
      .getLoginMonthRefByGroup(calendarTime(now).month)
      .filter(({ day }) => day <= length);
    this.days.showRows(rows, ActivityMonthSignItem, (leaf, { day, reward }) => {
      const extra = isRecharge === 1 ? sysData.sysLoginRecharge.getLoginRechargeRefByGroup(day) : undefined;
      // Basic and extra rewards are merged, so that a payer sees one item with the combined
      // amount.
      const rewards = [reward, ...(extra ?? []).map(row => row.reward)].flatMap(getItemDataByRewardConfig);
      // Just one day can be claimed: with 16 signed and today still open, it is day 17. Once today
      // is signed, none can.
      leaf.init({
        day,
        item: summedUp(rewards)[0]!,
        isGetReward: day <= days,
        claim: !isSigned && day === days + 1 ? () => this.onclickSign() : undefined,
        hint: '未签到',
      });
    });
    this.sheet.show(days, length);
    this.daysLb.text = `本月已签到${days}天`;
    this.signBtn.active = canSign(record);
    this.signLb.text = isSigned ? '领取充值奖励' : '签到';
    this.payBtn.active = isRecharge !== 1;
    this.doubledLb.text =
      isRecharge === 1 ? '本月已充值，签到奖励翻倍' : '本月任意充值，签到奖励翻倍，已签到的可补领';
  };

  /** From the button below, or from the day itself. */
  onclickSign = oneAtATime(async () => {
    // One request serves both labels of the button, the sign-in and the extra reward for payers.
    const reply = await gameApi.loginRequestApi.monthSign();
    if (!reply) return;
    const { rewards = [] } = reply;
    void playerData.bag.resultData(rewards);
    showCommonReward(rewards);
    await playerData.activityRechargeData.fetchMonthSign();
  });

  onclickPay(): void {
    sysData.sysFuncOpen.goHome(Functions.GOLD_SHOP);
  }
}
