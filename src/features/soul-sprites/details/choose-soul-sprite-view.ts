/*
 * Offers a list of items and hands the chosen one to whoever opened the view. A tap only marks a
 * cell; the callback runs on confirming, and then the view closes. `init` has to come first,
 * because `select` redraws from the list that it stores.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { ClickEvent } from '#engine/ui/pressable';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { ChoiceCell } from '#ui/widgets/choice-cell';
import type { ItemRecord } from '#ui/widgets/item-info';
import { PropItem } from '#ui/widgets/prop-item';

const CANCEL = '1';

/** Lets the player choose one of several items. */
export class ChooseSoulSpriteView extends ViewObject {
  selectedItem = ref(PropItem);
  /** In its place as long as nothing is chosen. */
  add = ref(Node);
  itemParent = ref(RowList);
  itemList: readonly ItemRecord[] = [];
  selectItem: ItemRecord | null = null;
  /** Gets the chosen member of the list. */
  selectCallBack: ((choice: ItemRecord) => void) | null = null;

  init(list: readonly ItemRecord[]): void {
    this.itemList = list;
    this.select(null);
  }

  select(choice: ItemRecord | null): void {
    this.selectItem = choice;
    // The cells get their mark in `init`, so each choice shows the rows again. Records are
    // compared by identity, which keeps two entries for the same item apart.
    this.itemParent.showRows(this.itemList, ChoiceCell, (cell, record) =>
      cell.init(record, record === choice, () => this.select(record)),
    );
    this.add.active = choice === null;
    this.selectedItem.node.active = choice !== null;
    if (choice) this.selectedItem.setData(choice);
  }

  onConfirmBtnClickCB(_event: ClickEvent, argument: string): void {
    // Closes without calling back; any other argument confirms.
    if (argument === CANCEL) this.close();
    else if (this.selectItem) {
      this.selectCallBack?.(this.selectItem);
      this.close();
    } else this.viewManage.showTips('请选择道具');
  }
}
