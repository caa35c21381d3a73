/*
 * Provides rows that show an item with its count and effect, and the choice of one among them.
 * SeedChoice takes over `clickCb` of its rows, so a click ends in select(), which moves the mark
 * and then calls changed(). The rows must have been through init() before, because the starting
 * choice depends on their item ids.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { ItemCell } from '#ui/kit/item-cell';
import { setItemIcon } from '#ui/widgets/item-icon';

/** Something that a field can take, to be chosen. */
export class SeedItem extends Component {
  item = ref(ItemCell);
  itemName = ref(Label);
  /** What it does. */
  note = ref(Label);
  selectedIcon = ref(Node);
  itemId = 0;
  selected = false;
  clickCb: (row: SeedItem) => void = () => {};

  init(itemId: number, note: string): void {
    const row = sysData.sysItem.getItemCfg(itemId);
    this.itemId = itemId;
    setItemIcon(this.item.icon, itemId);
    // An item without a configuration shows quality 0 and no name.
    this.item.quality = row?.quality ?? 0;
    this.item.count.text = String(playerData.bag.getAmount(itemId));
    this.itemName.text = row?.name ?? '';
    this.note.text = note;
  }

  setSelectd(isSelected: boolean): void {
    this.selected = isSelected;
    this.selectedIcon.active = isSelected;
  }

  onclickItem(): void {
    this.clickCb(this);
  }
}

/** Selects one of the rows; the first that the player has is selected from the start. */
export class SeedChoice {
  selected: SeedItem;

  constructor(
    readonly rows: readonly SeedItem[],
    readonly changed: () => void = () => {},
  ) {
    for (const row of rows) row.clickCb = each => this.select(each);
    this.selected = rows.findLast(({ itemId }) => playerData.bag.getAmount(itemId) > 0) ?? rows[0]!;
    // This calls changed() before the constructor has returned, so the callback cannot yet use the
    // new object through its owner.
    this.select(this.selected);
  }

  /**
   * A click on the row already selected calls changed() too; in ManureView that sets the amount
   * back to 1.
   */
  select(row: SeedItem): void {
    this.selected = row;
    for (const each of this.rows) each.setSelectd(each === row);
    this.changed();
  }
}
