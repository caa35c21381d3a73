/*
 * Lists funds, war orders and sign funds as rows of one kind, those with a waiting reward on top.
 * The candidates are collected by entries, then createItem sorts and draws them. That happens
 * again whenever the watched recharge dot reports, and on enabling, where the answer also decides
 * the scroll position.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { listedFunds } from '#features/recharge/funds';
import { ActivityRechargeItem } from '#features/recharge/hub/activity-recharge-item';
import type { FundRow, WarOrderRow } from '#features/recharge/rows';
import { watchDots } from '#state/dots';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { showRows } from '#ui/kit/row-list';
import { HomeEnterViewObject } from '#ui/views/home-enter-view-object';
import { openWarOrder } from './activity-war-order-view';

const LISTED = 1;
const WEEKLY = 10_001;
const TOP = 0.3;
const SCROLL_TIME = 0.1;

/** One of them is there. */
interface Entry {
  name: string;
  warOrder?: WarOrderRow;
  fund?: FundRow;
  /** The activity. */
  signFund?: number;
}

/** What the player can buy once and then earns: funds, war orders and sign funds. */
export class ActivityWarOrderListView extends HomeEnterViewObject {
  content = ref(Node);
  item = ref(Prefab);
  scr = ref(ScrollView);

  override onLoad(): void {
    watchDots(this, () => void this.createItem(), [RedPointType.rechargeGift]);
  }

  override onEnable(): void {
    const share = this.createItem();
    // The scroll position runs the other way from the share: 0.4 down the list becomes 0.6. A
    // share below TOP, such as 0.2, is treated as 0 and scrolls to 1, the very start. Without a
    // waiting reward the position is left alone.
    if (share !== undefined) this.scr.scrollToPercentVertical(1 - (share < TOP ? 0 : share), SCROLL_TIME);
  }

  /** Passes with a reward that waits come first. Answers how far down the first of them stands, if there is any. */
  createItem(): number | undefined {
    const all = entries();
    const isRed = (entry: Entry) => this.getRechargeWORed(entry);
    // Filtering twice keeps the order from entries within both groups.
    const sorted = [...all.filter(isRed), ...all.filter(entry => !isRed(entry))];
    let first = -1;
    showRows(this.content, this.item, sorted, ActivityRechargeItem, (row, entry, i) => {
      const { name, warOrder = null, fund = null, signFund = null } = entry;
      row.node.name = name;
      // setData also fills the row, so it has to stay on the left of the condition. Behind the
      // check of first, the rows after the first hit would be left unfilled.
      if (row.setData(null, null, warOrder, fund, signFund) && first < 0) first = i;
    });
    return first < 0 ? undefined : first / sorted.length;
  }

  getRechargeWORed({ warOrder, fund, signFund = 0 }: Entry): boolean {
    const data = playerData.activityRechargeData;
    if (warOrder) return data.checkWarOrderRed(warOrder.id);
    // An entry carries exactly one of the three, so what is neither war order nor fund is a sign
    // fund.
    return fund ? data.checkFundRed(fund.id) : data.checkSignFundRed(signFund);
  }

  onclickWarOrder(): void {
    openWarOrder(WEEKLY);
  }
}

function entries(): Entry[] {
  const { activityTimeMap, activityMap } = playerData.activityData;
  const { sysActRechargeGift: tables } = sysData;
  // A war order needs both: a table row marked as listed and an activity with a known time.
  const warOrders = [...tables.battleConfigs.values()].filter(
    ({ id, openType }) => openType === LISTED && activityTimeMap.has(tables.getWarOrderActId(id)),
  );
  const signFunds = [...activityMap.values()].filter(
    ({ actType }) => actType === ACTIVITY_MODE_TYPE.SIGN_FUND,
  );
  return [
    ...listedFunds().map(fund => ({ name: `fund_${fund.id}`, fund })),
    ...warOrders.map(warOrder => ({ name: `wo_${warOrder.id}`, warOrder })),
    ...signFunds.map(({ actId }) => ({ name: `sign_fund_${actId}`, signFund: actId })),
  ];
}
