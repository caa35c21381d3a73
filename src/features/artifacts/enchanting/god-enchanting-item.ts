/*
 * Draws the cell of a soul stone and opens its details on a click. `setData` also keeps the values
 * that the click passes on.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { SoulStoneCell } from '#features/bag/slots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { ItemCell } from '#ui/kit/item-cell';
import { viewManage } from '#ui/views/view-manage';
import { drawStone } from './stone-look';

/** The cell of a soul stone, also in the bag. */
export class GodEnchantingItem extends SoulStoneCell {
  cell = ref(ItemCell);
  txtLv = ref(Label);
  nodeWear = ref(Node);
  type = 0;
  lv = 0;
  isShowWear = false;

  setData(type: number, lv: number, num: number, isShowWear = false): void {
    this.type = type;
    this.lv = lv;
    this.isShowWear = isShowWear;
    // The worn mark appears only where the caller asks for it, and the state is read when the cell
    // is filled, so a later change needs another `setData`.
    this.nodeWear.active = isShowWear && playerData.godEquip.isSoulWear(type, lv);
    this.txtLv.text = `Lv.${lv}`;
    // A single stone shows no number.
    this.cell.count.text = num > 1 ? String(num) : '';
    drawStone(this.cell, type, lv);
  }

  onClickStone(): void {
    viewManage.open(DRD.viewObject.godEnchantingAttrTips, view =>
      view.setData(this.type, this.lv, this.isShowWear),
    );
  }
}
