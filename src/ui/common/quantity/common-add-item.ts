/*
 * Lets the player choose how many of an item to buy and shows the owned currency against the total
 * price. `init` must accept a row before the buttons do anything. Each choice passes through
 * `#choose`, which refreshes number and cost, and button 5 checks the quota and then the currency
 * before `quickBuy` is called.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { CCError } from '#startup/cc-log';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { ViewObject } from '../../views/view-object';
import { setItemIcon } from '../../widgets/item-icon';
import type { ItemPriceRow } from '../shop/shop-row';
import { quickBuy } from './quick-buy';

/** Buys an item on the spot; each purchase costs more than the one before. */
export class CommonAddItem extends ViewObject {
  item_icon = ref(Sprite);
  itemName = ref(Label);
  num = ref(Label);
  cost_icon = ref(Sprite);
  cost = ref(Label);
  #row: ItemPriceRow | null = null;
  #number = 1;

  init(row: ItemPriceRow): void {
    // A row with quota 0 is refused before it is stored, so in a new dialog the buttons stay
    // without effect.
    if (row.quota === 0) {
      CCError('道具购买,参数错误data.shopdata');
      return;
    }
    this.#row = row;
    setItemIcon(this.item_icon, row.itemId);
    setItemIcon(this.cost_icon, row.costItemId);
    this.itemName.text = sysData.sysItem.getItemCfg(row.itemId)?.name ?? '';
    this.#choose(row, 1);
  }

  /** 1 and 2 change the number by one, 3 and 4 lead to its ends, 5 buys. */
  onclickButton(_event: unknown, button: string): Promise<void> | undefined {
    const row = this.#row;
    if (!row) return undefined;
    // With a `quotaNumber` of 5 and 2 bought, 3 are left: button 1 stops there and button 3 jumps
    // there.
    const left = row.quotaNumber - this.#bought;
    if (button === '1') this.#choose(row, this.#number < left ? this.#number + 1 : this.#number);
    if (button === '2') this.#choose(row, this.#number > 1 ? this.#number - 1 : this.#number);
    if (button === '3') this.#choose(row, left);
    if (button === '4') this.#choose(row, 1);
    return button === '5' ? this.#buy(row, left) : undefined;
  }

  #choose(row: ItemPriceRow, number: number): void {
    // Must be stored before the cost is written, because `#total` reads it.
    this.#number = number;
    this.num.text = String(number);
    this.cost.text = `${playerData.bag.getAmount(row.costItemId)}/${this.#total}`;
  }

  async #buy({ itemId, costItemId }: ItemPriceRow, left: number): Promise<void> {
    const times = this.#number;
    if (left <= 0) {
      this.viewManage.showTips('已达到最大购买次数');
      return;
    }
    if (this.#total > playerData.bag.getAmount(costItemId)) {
      this.viewManage.showTips(`${sysData.sysItem.getItemCfg(costItemId)?.name ?? ''}不足`);
      return;
    }
    await quickBuy(itemId, times);
    this.close();
  }

  get #bought(): number {
    return playerData.shop?.getByitemLimit(this.#row?.itemId ?? 0) ?? 0;
  }

  /**
   * Prices are listed by order of purchase, so those already made are skipped. With 2 bought and 3
   * chosen, `slice(2, 5)` adds up the third to fifth prices.
   */
  get #total(): number {
    const from = this.#bought;
    const prices = this.#row?.price.slice(from, from + this.#number) ?? [];
    return prices.reduce((sum, [, amount]) => sum + amount, 0);
  }
}
