import { ref } from '#engine/refs';
import { BaseAttrItem } from '#features/equipment/stats/attr-items';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { colors } from '#ui/theme';
import { ViewObject } from '#ui/views/view-object';
import { CellPlace, WingEquipItem } from '../cells/wing-equip-item';
import { subsOf, type WingRecord } from '../values';

/** What a fuse has made of the sub-attributes. */
export class WingUpgradeSuccess extends ViewObject {
  wingItem = ref(WingEquipItem);
  before = ref(RowList);
  after = ref(RowList);

  /** The piece as it was, and its sub-attributes now. */
  setFuseData(piece: WingRecord, subAttr: Record<number, number>): void {
    this.wingItem.setData(piece, CellPlace.tips);
    const lists: [RowList, WingRecord][] = [
      [this.before, piece],
      [this.after, { ...piece, sub_attr: subAttr }],
    ];
    for (const [list, state] of lists)
      list.showRows(subsOf(state, sysData.sysWing), BaseAttrItem, (line, [id, value, , library]) => {
        line.updateUI([id, value]);
        // What is new stands out.
        if (value !== piece.sub_attr[library]) line.value.color = colors.gain;
      });
  }
}
