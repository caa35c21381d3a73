import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { SuitPanel } from '#features/equipment/popup/slots';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { pieceOf } from './pieces';

const OWNED = '#CD6C14';
const MISSING = '#8B8068';

/** Values of suits are parts of 100,000. */
const PER_CENT = 1000;

/** What a suit brings from a number of pieces on. */
export class SuitEffect extends Component {
  txt_effe = ref(Label);
  txt_attribute = ref(Label);
}

/** The suit of the dress book that a piece of equipment belongs to. */
export class EquipSuitInfo extends SuitPanel {
  suitName = ref(Label);
  /** A line for each piece, and a block for each effect. */
  suitPartItem = ref(RowList);
  suitAttrItem = ref(RowList);

  override init(equipId: number): void {
    const { sysEquip, sysDress } = sysData;
    const suit = sysDress.suitAt(sysEquip.findById(equipId)?.suit ?? 0);
    this.node.active = suit !== undefined;
    if (!suit) return;
    const { book_id, name, type, packageContent, label = [] } = suit;
    this.suitName.text = name;
    this.suitPartItem.showRows(packageContent, Label, (line, id, i) => {
      line.text = `${pieceOf(type, id)?.name ?? ''}-${label[i] ?? ''}`;
      line.color = playerData.dressBookData.bookCanAct(type, id) ? OWNED : MISSING;
    });
    const rows = sysDress.getAttrInfoByBid(book_id) ?? [];
    const all = rows.at(-1)?.activationConditions ?? 0;
    this.suitAttrItem.showRows(rows, SuitEffect, (block, { activationConditions, addition }) => {
      block.txt_effe.text = `套装效果[${activationConditions}/${all}]`;
      const known = addition.filter(([id]) => sysEquip.fingAttrId(id));
      block.txt_attribute.text = known
        .map(([id, value]) => `${sysEquip.attrName(id)}+${value / PER_CENT}%`)
        .join('\n');
    });
  }
}
