/*
 * Shows one entry of the player's soul stones with its attributes and a button to wear it.
 * `setData` keeps the entry, and the click handler reads it from there, so it must run before a
 * click.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GodAttrItem, showAttributes } from '#features/equipment/stats/god-attr-item';
import { playerData } from '#state/player-data';
import { setNodeGray, showRedPoint } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import type { SoulStone } from '../soul-stones';
import { GodEnchantingItem } from './god-enchanting-item';
import { nameStone, stoneAttributes } from './stone-look';

const WEAKER = 170_001;

/** Soul stones of a level, of which one can be worn. */
export class GodEnchantingBagItem extends Component {
  comItem = ref(GodEnchantingItem);
  txtName = ref(Label);
  nodeAttr = refs(GodAttrItem);
  btnWear = ref(Node);
  txtWear = ref(Label);
  data!: SoulStone;

  setData(entry: SoulStone): void {
    this.data = entry;
    const { refId, refLv, refNum } = entry;
    const { godEquip } = playerData;
    this.comItem.setData(refId, refLv, refNum);
    nameStone(this.txtName, refId, refLv);
    showAttributes(this.nodeAttr, stoneAttributes(refId, refLv) ?? []);
    const isWorn = godEquip.isSoulWear(refId, refLv);
    this.txtWear.text = isWorn ? '已穿戴' : '穿戴';
    setNodeGray(this.btnWear, isWorn);
    // An empty slot counts as level 0, so any stone gets the red point there; otherwise it has to
    // beat the worn level.
    showRedPoint(this.btnWear, refLv > (godEquip.getSoulSlot(refId)?.slotUseLv ?? 0));
  }

  /**
   * The worn stone is looked up again at the click, as it may have changed since the row was
   * drawn. A level below the worn one asks first; an equal one gives a tip, and a higher one is
   * worn at once.
   */
  btnWearClick(): Promise<void> | void {
    const { refId, refLv } = this.data;
    const { godEquip } = playerData;
    const wear = () => godEquip.getReplaceSoul(refId, refLv);
    if (godEquip.isSoulWear(refId, refLv)) viewManage.showTips('已穿戴');
    else if ((godEquip.getSoulSlot(refId)?.slotUseLv ?? 0) > refLv) confirmByTips(WEAKER, () => void wear());
    else return wear();
  }
}
