/*
 * Turns fragments into whole items, counted in turns rather than in fragments. `init` reads the
 * rule from the item's `effect` and sets the input's bound by it. `numChange` redraws cost and
 * result when the number changes, and `amountChanged` works out the bound anew when the owned
 * amount does.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { MsgCode } from '#startup/game-api';
import { sysData } from '#state/sys-data';
import type { ItemRecord } from '../../widgets/item-info';
import { PropItem } from '../../widgets/prop-item';
import { CommonNumberInput } from '../quantity/common-number-input';
import { OwnedItemView } from '../quantity/owned-item-view';
import { useItem } from './use-item';

/** Makes whole items of their fragments. */
export class CommonPropSynthesisView extends OwnedItemView {
  item_info = ref(PropItem);
  itemName = ref(Label);
  desc = ref(Label);
  item_sui = ref(PropItem);
  item_finish = ref(PropItem);
  numberInput = ref(CommonNumberInput);
  /** Fragments for one piece, the piece, and how many of it one turn makes. */
  #rule: readonly [fragments: number, itemId: number, amount: number] = [1, 0, 0];

  /** `amount` is the number of fragments owned. */
  init(record: ItemRecord): void {
    const { itemId, amount } = record;
    this.itemId = itemId;
    this.item_info.setData(record);
    const item = sysData.sysItem.getItemCfg(itemId);
    if (!item) return;
    const [fragments = 1, result = 0, made = 1] = item.effect ?? [];
    // Has to be set before the number input starts, as `numChange` calculates with it. An `effect`
    // of [10, 2, 3] turns 10 fragments into 3 of item 2.
    this.#rule = [fragments, result, made];
    this.itemName.text = item.name;
    this.desc.text = item.manual;
    // Left-over fragments do not count: 25 at 10 a turn allow 2 turns.
    this.numberInput.initData(Math.floor(amount / fragments), this.numChange, true);
    this.numChange(this.numberInput.getNum());
  }

  protected override amountChanged(amount: number): void {
    this.item_info.setData({ itemId: this.itemId, amount });
    this.numberInput.setBound(Math.floor(amount / this.#rule[0]));
    this.numChange(this.numberInput.getNum());
  }

  numChange = (number: number): void => {
    const [fragments, itemId, made] = this.#rule;
    // With 0 turns the cost of one is still shown, so the player sees what he needs, while the
    // result shows 0.
    this.item_sui.setData({ itemId: this.itemId, amount: fragments * (number || 1) });
    this.item_finish.setData({ itemId, amount: made * number });
  };

  async onClickUse(): Promise<void> {
    const number = this.numberInput.getNum();
    // The button for the least number gives 1 where not even one can be made.
    if (number <= 0 || number > this.numberInput.ownNum) this.viewManage.showTips('碎片不足');
    else if ((await useItem(this.itemId, number, this.node)).code === MsgCode.OK) this.close();
  }
}
