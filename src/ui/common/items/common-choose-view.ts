/*
 * Lets the player pick one entry out of a box's contents and open a number of such boxes at once.
 * `initView` fills the window and ends in `#choose(0)`, which draws the list with nothing picked.
 * A tap on a row comes back to `#choose`, which keeps the item id for `onClickUse` to send.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { RowList } from '../../kit/row-list';
import { PropItem } from '../../widgets/prop-item';
import { CommonNumberInput } from '../quantity/common-number-input';
import { OwnedItemView } from '../quantity/owned-item-view';
import { CommonItemChooseItem } from './common-item-choose-item';
import { showName } from './item-texts';
import { useItem } from './use-item';

/** Opens boxes out of which the player takes one thing of his choice. */
export class CommonChooseView extends OwnedItemView {
  item = ref(PropItem);
  itemName = ref(Label);
  ownNum = ref(Label);
  choices = ref(RowList);
  /** What the chosen thing is for. */
  desc = ref(Label);
  numberInput = ref(CommonNumberInput);
  /**
   * Item id of the pick, not its place in the list; 0 means that nothing is picked yet.
   */
  #chosen = 0;

  /** `type` is that of the item: no others are opened so. */
  initView(itemId: number, type: number): void {
    const item = sysData.sysItem.getItemCfg(itemId);
    if (!item || type !== ItemType.ItemTypeChoiceGift) return;
    // Has to be set before `#choose`, which looks up the contents by it.
    this.itemId = itemId;
    this.item.setData({ itemId, amount: 0 }, false, false);
    showName(this.itemName, item);
    const amount = playerData.bag.getAmount(itemId);
    this.numberInput.initData(amount);
    this.amountChanged(amount);
    this.#choose(0);
  }

  protected override amountChanged(amount: number): void {
    this.ownNum.text = `拥有：${changeNumToK(amount, 0)}`;
    this.numberInput.setBound(amount);
  }

  /**
   * An arrow function, because the rows call it without the view. Each pick fills the rows again,
   * so the mark leaves the old row and appears on the new one.
   */
  #choose = (chosen: number): void => {
    this.#chosen = chosen;
    const { sysItem } = sysData;
    const contents = sysItem.getItemCfg(this.itemId)?.effectExtra ?? [];
    this.choices.showRows(contents, CommonItemChooseItem, (row, [itemId = 0, amount = 0]) => {
      row.setItemData(itemId, amount);
      row.setSelect(chosen);
      row.selectCallBack = this.#choose;
    });
    this.desc.text = sysItem.getItemCfg(chosen)?.manual ?? '请选择一件道具';
  };

  async onClickUse(): Promise<void> {
    const amount = this.numberInput.getNum();
    if (amount <= 0) this.viewManage.showTips('请输入数量');
    else if (this.#chosen === 0) this.viewManage.showTips('请选择一件道具');
    else {
      const { code } = await useItem(this.itemId, amount, this.node, false, this.#chosen);
      // The view may have gone while the request was under way, hence `valid`. After a refusal it
      // stays open with the pick kept.
      if (code === MsgCode.OK && this.valid) this.close();
    }
  }
}
