/*
 * Shows a chosen number of an owned item beside what it turns into, and requests the exchange.
 * `initData` sets the item and the bound of the number input, whose changes run `#showItems`.
 * After an OK reply the bag is updated, the rewards are shown, `useCallback` hears the amount and
 * the view closes; after a failure it stays open.
 */
import { ref } from '#engine/refs';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';
import { PropItem } from '../../widgets/prop-item';
import { CommonNumberInput } from './common-number-input';
import { OwnedItemView } from './owned-item-view';

declare module '#state/tables/sys-item' {
  interface ItemRow {
    /** What one of it is turned into. */
    sell?: ItemPair;
  }
}

/** Turns items into what their table says they are worth. */
export class CommonTransformItem extends OwnedItemView {
  item = ref(PropItem);
  target = ref(PropItem);
  numberInput = ref(CommonNumberInput);
  useCallback: ((number: number) => void) | null = null;

  initData(itemId: number): void {
    this.itemId = itemId;
    this.numberInput.initData(playerData.bag.getAmount(itemId), this.#showItems);
    // The input sets its first number without running the callback, so the items are drawn by
    // hand.
    this.#showItems(this.numberInput.getNum());
  }

  protected override amountChanged(amount: number): void {
    // The choice is kept as far as the new amount allows: 5 chosen with 3 left becomes 3.
    this.numberInput.setBound(amount);
    this.#showItems(this.numberInput.getNum());
  }

  async onClickTransform(): Promise<void> {
    const amount = this.numberInput.getNum();
    if (amount <= 0) {
      this.viewManage.showTips('请输入大于0的转换数量');
      return;
    }
    const result = await gameApi.careerApi.requestTransferItem(this.itemId, amount);
    if (result.code !== MsgCode.OK) {
      CCError('道具转换失败:', result.msg ?? result.data?.errorCode);
      return;
    }
    const { consumes, rewards = [] } = result.data;
    void playerData.bag.resultData(consumes);
    void playerData.bag.resultData(rewards);
    showCommonReward(rewards);
    this.useCallback?.(amount);
    this.close();
  }

  /**
   * An arrow field, so that `this` holds when the number input calls it. With 4 chosen and a
   * `sell` of [7, 3], the target shows 12 of item 7.
   */
  #showItems = (number: number): void => {
    this.item.setData({ itemId: this.itemId, amount: number });
    const sell = sysData.sysItem.getItemCfg(this.itemId)?.sell;
    this.target.node.active = !!sell;
    if (sell) this.target.setData({ itemId: sell[0], amount: number * sell[1] });
  };
}
