/*
 * Shows one item of a choice and reports its id when tapped. `setItemData` has to come before
 * `setSelect`, which compares the picked id with the one stored here.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { PropItem } from '../../widgets/prop-item';
import { nameInChoice, showName } from './item-texts';

/** One of some items of which the player picks one. */
export class CommonItemChooseItem extends Component {
  item = ref(PropItem);
  select = ref(Node);
  txtName = ref(Label);
  selectCallBack: ((itemId: number) => void) | null = null;
  #itemId = 0;

  setItemData(itemId: number, amount: number): void {
    const item = sysData.sysItem.getItemCfg(itemId);
    // For an unknown id the row keeps its former item, name and id.
    if (!item) return;
    this.#itemId = itemId;
    this.item.setData({ itemId, amount });
    this.item.setClickHandler(() => this.onClickBtn());
    // The copy changes only the name, so the colour still follows the item's quality.
    showName(this.txtName, { ...item, name: nameInChoice(item) });
  }

  setSelect(itemId: number): void {
    this.select.active = itemId === this.#itemId;
  }

  onClickBtn(): void {
    this.selectCallBack?.(this.#itemId);
  }
}
