/*
 * Draws the page of days on which the player is at present, and claims the reward of a day. The
 * page and its rows read the same record in playerData: a claim adds its day there, then has the
 * page drawn again, which gives each row its new state. The red points and other listeners are
 * told last, when the record is already right.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ContinuousExpense } from '#features/activities/rows';
import { gameApi } from '#startup/game-api';
import { tellRed, watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import type { TaskState } from '#state/task-progress';
import { showCommonReward } from '#state/utils';
import { RewardLeaf } from '#ui/activities/reward-leaf';
import { CoinStack } from '#ui/kit/coin-stack';
import { showRows } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { dayState, nextDay } from './days';

type DayRow = Omit<ContinuousExpense, 'group'>;

/** The days that bring something. */
export const rewardedDays = (): number[] =>
  sysData.sysActivity.continuousPayConfig.flatMap(({ list }) => list.map(({ day }) => day));

/** What a day in a row brings. */
export class ActivityContinuousPayItem extends RewardLeaf {
  #row!: DayRow;
  #page!: ContinuousPayView;

  /**
   * Keeps the page as well, since a claim on one row can move the whole view on to the next page.
   * Without a record the reached day counts as 0, so a day from 1 on is still running.
   */
  setData(row: DayRow, page: ContinuousPayView): void {
    this.#row = row;
    this.#page = page;
    this.flush(dayState(playerData.activityRechargeData.continuousPay ?? {}, row.day));
  }

  flush(state: TaskState): void {
    const { day, reward } = this.#row;
    // Only the first item of the reward is drawn; a claim still shows all that the reply brings.
    this.draw(`第${day}天`, reward.slice(0, 1), state);
  }

  /**
   * Without a reply nothing is changed, so the day stays claimable on the screen.
   */
  async onclick(): Promise<void> {
    const { day } = this.#row;
    const reply = await gameApi.loginRequestApi.continuousPay(day);
    if (!reply) return;
    const record = playerData.activityRechargeData.continuousPay;
    // Must come before the refresh and the red point, as both work out their state from this list.
    if (record) record.list = [...(record.list ?? []), day];
    void playerData.bag.resultData(reply.rewards);
    showCommonReward(reply.rewards ?? []);
    // The page may have been closed while the reply was on its way.
    if (this.#page.valid) this.#page.refreshContinuousPay();
    tellRed(RedPointType.rechargeGift);
    overallEventTarget.emit('UpdateActivityRecharge');
  }
}

/** Rewards for payments on days in a row, a week on each page. */
export class ContinuousPayView extends FullScreenView {
  reached = ref(Label);
  stack = ref(CoinStack);
  days = ref(Node);
  day = ref(Prefab);
  lastDay = ref(ActivityContinuousPayItem);

  override onLoad(): void {
    watchDots(this, this.refreshContinuousPay, [RedPointType.rechargeGift]);
    this.refreshContinuousPay();
    // An earlier question may have been refused.
    void playerData.activityRechargeData.updateContinuousPay();
  }

  /**
   * An arrow function, so it keeps its page when it is handed to watchDots.
   */
  refreshContinuousPay = (): void => {
    const { continuousPay } = playerData.activityRechargeData;
    const { sysActivity } = sysData;
    this.reached.text = `最长连续充值${continuousPay?.day ?? 0}天`;
    // The first day not yet taken chooses the page, so a page stays until its rewards are claimed,
    // even if the player has paid beyond it. With all taken the day is infinite, and if no page is
    // found for that, the last one is shown.
    const next = nextDay(continuousPay ?? {}, rewardedDays()) ?? Number.POSITIVE_INFINITY;
    const rows = sysActivity.findContinuousPayCfg(next) ?? sysActivity.continuousPayConfig.at(-1)?.list ?? [];
    const paid = rows.filter(({ day }) => day <= (continuousPay?.day ?? 0));
    // On a page of days 1 to 7 with 4 days reached, the stack is 4/7 full. The lower bound of 1
    // keeps an empty page from dividing by zero.
    this.stack.show(paid.length / Math.max(1, rows.length));
    // The last day is left out here because it has a leaf of its own below.
    showRows(this.days, this.day, rows.slice(0, -1), ActivityContinuousPayItem, (leaf, row) =>
      leaf.setData(row, this),
    );
    const last = rows.at(-1);
    this.lastDay.node.active = last !== undefined;
    if (last) this.lastDay.setData(last, this);
  };

  onclickPay(): void {
    sysData.sysFuncOpen.goHome(Functions.GOLD_SHOP);
  }
}
