/*
 * Lets the player choose how many of one shop row to take, shows what that many cost, and then
 * either buys them or only hands the number over. `init` must run before a click, because it
 * stores the row, the callback and the mode that `onClickBuy` reads. After a successful purchase
 * the items go to the bag and the shop's count is raised before the callback runs, so a cell that
 * redraws itself there sees the new count.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';
import { viewManage } from '../../views/view-manage';
import { ViewObject } from '../../views/view-object';
import { setItemIcon } from '../../widgets/item-icon';
import { PropItem } from '../../widgets/prop-item';
import { CommonNumberInput } from '../quantity/common-number-input';
import { closeOnceSpent } from '../quantity/owned-item-view';
import type { ShopRow } from './shop-row';
import { boughtOf } from './shop-rules';

type Bought = (times: number) => void;

/** Asks how many to buy of goods that are priced in an item, and buys them. */
export function openAddShop(row: ShopRow, done: Bought): void {
  viewManage.open(DRD.viewObject.common_AddShop, view => view.init(row, done));
}

export class CommonAddShop extends ViewObject {
  item = ref(PropItem);
  itemName = ref(Label);
  icon = ref(Sprite);
  cost = ref(Label);
  numberInput = ref(CommonNumberInput);
  #row: ShopRow | null = null;
  #done: Bought | null = null;
  #buys = true;

  /** Without `buys` it only hands over the number. */
  init(row: ShopRow, done: Bought, buys = true): void {
    closeOnceSpent(this, row.itemId);
    this.#row = row;
    this.#done = done;
    this.#buys = buys;
    this.item.setData(row.rewards[0] ?? [0, 0]);
    this.itemName.text = row.name;
    setItemIcon(this.icon, row.itemId);
    // Either a `quota` of 0 or a negative `quotaNumber` means no limit; then only the player's
    // means cap the number.
    const isLimited = row.quota !== 0 && row.quotaNumber >= 0;
    const left = isLimited ? row.quotaNumber - boughtOf(row) : Number.POSITIVE_INFINITY;
    const affordable = Math.floor(playerData.bag.getAmount(row.itemId) / row.amount);
    // At least 1 is offered even to a player who cannot pay, so that a click can say what is
    // lacking. With 35 owned, a price of 10 and 3 of 5 bought, it is min(2, max(3, 1)) = 2.
    this.numberInput.initData(Math.min(left, Math.max(affordable, 1)), this.#showCost);
    this.#showCost(this.numberInput.getNum());
  }

  async onClickBuy(): Promise<void> {
    const row = this.#row;
    const times = this.numberInput.getNum();
    if (!row || times <= 0) return;
    if (!this.#buys) {
      this.#end(times);
      return;
    }
    if (row.amount * times > playerData.bag.getAmount(row.itemId)) {
      this.viewManage.showTips(`${sysData.sysItem.getItemCfg(row.itemId)?.name ?? ''}不足`);
      return;
    }
    const { shopApi } = gameApi;
    const isOfManor = row.type === _ShopType.MANOR;
    const result = await (isOfManor ? shopApi.onManorShopBuy(row.id, times) : shopApi.shopBuy(row.id, times));
    // The window stays open after a refusal, so the player can try again; nothing was booked yet.
    if (result.code !== MsgCode.OK) {
      CCError('shopBuy:', result);
      return;
    }
    const { consumeItems, rewards = [] } = result.data;
    void playerData.bag.resultData(consumeItems);
    void playerData.bag.resultData(rewards);
    showCommonReward(rewards);
    playerData.shop?.onShopBuyAll(row.id, times);
    this.#end(times);
  }

  #end(times: number): void {
    this.close();
    this.#done?.(times);
  }

  /**
   * An arrow function keeps `this` when the number input calls it.
   */
  #showCost = (number: number): void => {
    this.cost.text = String((this.#row?.amount ?? 0) * number);
  };
}
