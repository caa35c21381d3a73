/*
 * Shows the page of a sign fund and a preview of what the fund brings in total. Both views get
 * their day rows, price and current day from the same small helpers and share one catch-up line,
 * so they agree on what is due. The page is redrawn from the stored record by refresh, while the
 * preview is filled once by init. A purchase started in the preview goes back to the page that
 * opened it, so the order is put together in one place.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { takeReward } from '#features/activities/records';
import type { SignFundRecord } from '#features/recharge/records';
import type { SignFundDayRow } from '#features/recharge/rows';
import { showYuan } from '#features/shop/goods/price-tag';
import { payMgr } from '#startup/payment/pay-mgr';
import { activityRecord } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getActivityOpenDay, getItemDataByRewardConfig } from '#state/utils';
import { TimedPage } from '#ui/activities/timed-page';
import { summedUp } from '#ui/common/rewards/summed-up';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { ActivityMonthSignItem } from './activity-month-sign-item';

/**
 * Sent where a single claim sends its day number, which turns the same request into one for
 * everything reached.
 */
const ALL_DAYS = 0;

const recordOf = (actId: number) => activityRecord(ACTIVITY_MODE_TYPE.SIGN_FUND, actId);

const today = (actId: number) =>
  getActivityOpenDay(playerData.activityData.activityOpenTimeMap.get(actId) ?? 0);

function daysOf(actId: number): SignFundDayRow[] {
  // The first entry of clientData names the group of day rows and the second, read by priceOf, the
  // shop row. Without a config the group is 0.
  const [group = 0] = sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];
  return sysData.sysLoginRecharge.getLoginRechargeGiftRefByGroup(group);
}

/**
 * May find nothing, so callers either show a price of 0 or decline to order.
 */
const priceOf = (actId: number) =>
  sysData.sysShop.findById(Number(sysData.sysActivity.activityConfigs.get(actId)?.clientData?.[1]));

/** For how many days that have passed the player gets something at once, if he has yet to buy the fund. */
function showCatchUp(text: RichText, actId: number, { buy }: SignFundRecord): void {
  // The current day does not count as passed: on day 3 the text offers 2 days, and on day 1 the
  // result 0 hides it.
  const passed = today(actId) - 1;
  text.node.active = buy !== 1 && passed > 0;
  text.text = `<b>现在购买可补领前<color=#4B4639>${passed}</color>天奖励</b>`;
}

/** Bought once, it brings something for each day. */
export class ActivitySignFundView extends TimedPage {
  rewardSV = ref(Node);
  signItem = ref(Prefab);
  lastDay = ref(ActivityMonthSignItem);
  buyTips1 = ref(Label);
  rewardTips = ref(RichText);
  buyBtn = ref(Node);
  buyBtnTxt = ref(Label);
  dyIcon = ref(Sprite);
  /** Takes all days that have been reached. */
  oneKeyBtn = ref(Node);

  override refresh(): void {
    const actId = this._actId;
    const record = recordOf(actId);
    if (!record) return;
    const isBought = record.buy === 1;
    const now = today(actId);
    // Shared by the list and the separate last day, so both follow one rule. Bought, on day 3 and
    // with getDays [1], day 1 is claimed, days 2 and 3 can be taken and day 4 shows its hint. The
    // first item is used unchecked, so each row needs at least one reward.
    const show = (leaf: ActivityMonthSignItem, { day, reward }: SignFundDayRow) =>
      leaf.init({
        day,
        item: getItemDataByRewardConfig(reward)[0]!,
        isGetReward: record.getDays.includes(day),
        claim: isBought && day <= now ? () => takeReward(actId, 0, day) : undefined,
        hint: day <= now ? '购买后领取' : '未达成',
      });
    const days = daysOf(actId);
    // The final day has a leaf of its own and is cut off here, or it would appear twice. With no
    // rows the list is empty and the leaf is hidden.
    showRows(this.rewardSV, this.signItem, days.slice(0, -1), ActivityMonthSignItem, show);
    const last = days.at(-1);
    this.lastDay.node.active = last !== undefined;
    if (last) show(this.lastDay, last);
    this.buyTips1.text = isBought ? `已激活，今天是第${now}天` : '一次购买，每日领奖';
    showCatchUp(this.rewardTips, actId, record);
    this.buyBtn.active = !isBought;
    showYuan(priceOf(actId)?.price ?? 0, this.buyBtnTxt, this.dyIcon);
    this.oneKeyBtn.active = playerData.activityRechargeData.checkSignFundHasReward(actId);
  }

  onclickBuySignFund(): void {
    const price = priceOf(this._actId);
    if (!price) return;
    // typeId says which activity the purchase is for, rechargeId which shop row sets its price.
    const order = { type: rechargeType.signFund, typeId: this._actId, rechargeId: price.id };
    payMgr.pay({ ...order, productName: price.name }, () => {});
  }

  onclickOneKey(): unknown {
    return takeReward(this._actId, 0, ALL_DAYS);
  }

  onclickPreview(): void {
    const record = recordOf(this._actId);
    // It is still on its way.
    if (!record) return;
    viewManage.open('view/passes/sign_fund_preview', view => view.init(this._actId, record, this));
  }
}

/** All that a sign fund brings, and what of it the player would have at once. */
export class ActivitySFRewardPreview extends ViewObject {
  nowPart = ref(Node);
  nowRewardSV = ref(Node);
  allPart = ref(Node);
  allRewardSV = ref(Node);
  buyBtn = ref(Node);
  buyBtnTxt = ref(Label);
  dyIcon = ref(Sprite);
  rewardTips = ref(RichText);
  #page: ActivitySignFundView | undefined;

  init(actId: number, record: SignFundRecord, page?: ActivitySignFundView): void {
    this.#page = page;
    const days = daysOf(actId);
    // Takes the first reward of each row, matching the single item that the page shows for a day,
    // and merges the results into totals.
    const sumOf = (rows: readonly SignFundDayRow[]) =>
      summedUp(rows.flatMap(({ reward }) => getItemDataByRewardConfig(reward.slice(0, 1))));
    // Today is included: on day 3 the rewards of days 1, 2 and 3 are added up.
    const now = sumOf(days.filter(({ day }) => day <= today(actId)));
    this.nowPart.active = now.length > 0;
    PropItem.showItems(this.nowRewardSV, now);
    this.allPart.active = days.length > 0;
    PropItem.showItems(this.allRewardSV, sumOf(days));
    showYuan(priceOf(actId)?.price ?? 0, this.buyBtnTxt, this.dyIcon);
    showCatchUp(this.rewardTips, actId, record);
    this.buyBtn.active = record.buy === 0;
  }

  onclickBuy(): void {
    this.close();
    // The page may be gone by now, or never have been passed, and then the button just closes the
    // preview.
    if (this.#page?.valid) this.#page.onclickBuySignFund();
  }
}
