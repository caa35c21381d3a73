/*
 * Draws one row of the growth path's lists, either a task or a gift, and acts on its button. Both
 * kinds go through the inherited setData, which gets the texts, the state and what a tap does.
 * Claims and free gifts ask the server, and only after a reply are the goods booked, the progress
 * noted and the rewards shown. Paid gifts go to the payment manager instead.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { showPrice } from '#features/shop/goods/price-tag';
import { showWay } from '#features/tasks/show-way';
import { GameRoute } from '#messages/game-route';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { rechargeType } from '#state/public-def/recharge';
import { TaskState, taskProgress } from '#state/task-progress';
import { showCommonReward } from '#state/utils';
import { ActivityEveryDaySVItem1 } from '#ui/activities/every-day-item';
import { countOf, detailsOf, isSoldOut, noteClaimed, noteGift, stateOf } from './progress';
import type { GrowthGiftRow, GrowthTaskRow } from './rows';
import { isFree } from './sys-open-activity';

/** What stands beside the names of gifts, by their price rows. */
const discounts: Readonly<Record<number, string>> = { 6: '超值', 30: '特惠' };

/** A task of the growth path, or a gift. */
export class ActivityGrowthPathSVItem extends ActivityEveryDaySVItem1 {
  discount = ref(Node);
  discountTxt = ref(Label);

  /**
   * A task without noted progress counts from 0. Its button claims when the state is claimable,
   * and otherwise leads to where the task can be done.
   */
  refreshTask(row: GrowthTaskRow): void {
    const { taskId } = row;
    const task = detailsOf(row);
    const state = stateOf(taskId) as TaskState;
    const { done, target } = taskProgress(task, playerData.taskProgress[taskId] ?? 0);
    // Both refresh methods set this mark, so an item shows it rightly whichever kind of row it had
    // before.
    this.discount.active = false;
    this.setData({
      title: task.name,
      rewards: task.rewards,
      state,
      tips: `${done}/${target}`,
      way: task.gobuttonListid || task.guide ? '前往' : '',
      tapped: () => (state === TaskState.claimable ? this.#claim(taskId) : this.#showWay(task)),
    });
  }

  refreshGift(gift: GrowthGiftRow): void {
    const { name: title, rewards, buyMax, cost } = gift;
    const [free, gone] = [isFree(gift), isSoldOut(gift)];
    // Only prices listed in discounts get a mark, here 6 and 30, and it goes once the gift is sold
    // out.
    this.discount.active = !free && !gone && cost[1] in discounts;
    this.discountTxt.text = discounts[cost[1]] ?? '';
    this.setData({
      title,
      rewards,
      state: gone ? TaskState.claimed : TaskState.claimable,
      tips: free ? '' : `限购：${countOf(gift)}/${buyMax}`,
      gone: free ? '已领取' : '已售罄',
      tapped: () => (free ? this.#take(gift) : this.#buy(gift)),
    });
    // A gift that can still be had is passed on as claimable even if it costs money, so the dot
    // has its own rule: only for the free one, and only while none has been taken.
    this.red.active = free && countOf(gift) === 0;
    const price = { canMoney: free ? 0 : 1, amount: cost[1], itemId: 0 };
    showPrice(price, this.priceTxt, this.itemSprites);
  }

  async #claim(taskId: number): Promise<void> {
    const reply = await gameApi.askOnce(GameRoute.connector_giftPackHandler_getTaskReward, { uid: [taskId] });
    // Without a reply nothing is booked or noted, so the task stays claimable and can be tapped
    // again.
    if (!reply) return;
    void playerData.bag.resultData(reply.rewards);
    noteClaimed(taskId);
    showCommonReward(reply.rewards ?? []);
  }

  #showWay(task: Pick<GrowthTaskRow, 'gobuttonListid' | 'guide'>): void {
    // The growth page listens for this event and closes its view, so that it does not cover the
    // place the player is led to.
    showWay(task, () => overallEventTarget.emit('ActivityGrowthClosed'));
  }

  async #take({ id }: GrowthGiftRow): Promise<void> {
    // The free gift uses a buying route with the gift's id and no payment. Its count is noted
    // here, after the reply.
    const reply = await gameApi.askOnce(GameRoute.connector_giftPackHandler_buyGiftPack, { uid: id });
    if (!reply) return;
    void playerData.bag.resultData(reply.rewards);
    noteGift(id);
    showCommonReward(reply.rewards ?? []);
  }

  #buy({ id, name, cost }: GrowthGiftRow): void {
    // The second number of the cost is both the price shown on the button and the id of the
    // recharge.
    const order = { type: rechargeType.kaifuGift, typeId: id, rechargeId: cost[1], productName: name };
    // Only a failure is handled here: neither goods nor count are booked when the payment
    // succeeds.
    payMgr.pay(order, ({ code, msg }) => {
      if (code !== MsgCode.OK) CCError('ActivityGrowthPathSVItem:', msg);
    });
  }
}
