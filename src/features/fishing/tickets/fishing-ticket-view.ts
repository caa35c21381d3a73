/*
 * Sells tickets for gold, up to the daily limit given by the length of the price list. The number
 * chosen in the input runs through `limitChange` and `numChange`, which keep it in range and work
 * out `cost`; `btnBuyClick` then checks that cost against the player's gold before asking the
 * server.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { CommonNumberInput } from '#ui/common/quantity/common-number-input';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { ticketPrice } from '../rules';

const { ItemFishingTimeItem, ItemIdGold } = ItemIdStatic;

/** Sells tickets, each of a day for more than the one before. */
export class FishingTicketView extends ViewObject {
  comItem = ref(PropItem);
  comNumInput = ref(CommonNumberInput);
  txtName = ref(Label);
  txtCost = ref(Label);
  /** That can still be bought today. */
  count = 0;
  cost = 0;
  #bought: (() => void) | null = null;

  setCallback(bought: () => void): void {
    this.#bought = bought;
  }

  override start(): void {
    const { numberOfDiamondTickets } = sysData.sysFishing.fishParameter;
    // One price per ticket of the day: with five prices and two bought, three are left.
    this.count = numberOfDiamondTickets.length - this.#boughtToday;
    this.comItem.setData({ itemId: ItemFishingTimeItem, amount: 1 });
    this.txtName.text = sysData.sysItem.getItemCfg(ItemFishingTimeItem)?.name ?? '';
    this.comNumInput.initData(this.count, number => this.numChange(number), true);
    this.comNumInput.limitCallback = number => this.limitChange(number);
    // The view opens with all remaining tickets chosen, so their whole cost has to be shown from
    // the start.
    this.numChange(this.count);
  }

  /** The tickets may have been bought, though the answer was lost. */
  override refresh(): void {
    this.close();
  }

  get #boughtToday(): number {
    return playerData.fishingData.serverData.dayFishingBuy ?? 0;
  }

  numChange(count: number): void {
    // The price depends on how many were bought today, so the same count costs differently later
    // in the day.
    this.cost = ticketPrice(sysData.sysFishing.fishParameter, this.#boughtToday, Math.max(0, count));
    this.txtCost.text = `${playerData.bag.getAmount(ItemIdGold)}/${this.cost}`;
  }

  /** At least one, as long as there is any. */
  limitChange(count: number): void {
    // With 3 left, 0 becomes 1 and 9 becomes 3. The upper limit is applied last, so with none left
    // the result is 0, not 1.
    const number = Math.min(Math.max(1, count), this.count);
    this.comNumInput.setNum(number);
    this.numChange(number);
  }

  async btnBuyClick(): Promise<void> {
    const { viewManage } = this;
    const count = this.comNumInput.getNum();
    if (this.count <= 0) viewManage.showTips('今日可购买次数已用完');
    else if (playerData.bag.getAmount(ItemIdGold) < this.cost)
      viewManage.showTips(`${sysData.sysItem.getItemCfg(ItemIdGold)?.name ?? ''}不足`);
    else if (count > 0) {
      const { code } = await playerData.fishingData.reqBuyFishingItem(count);
      // After a refusal the view stays open with the chosen number, and `#bought` is not called.
      if (code !== MsgCode.OK) return;
      viewManage.showTips('购买成功');
      this.#bought?.();
      if (this.valid) this.close();
    }
  }
}
