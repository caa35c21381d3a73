/*
 * Shows a piece of holy equipment as a row, with its name in the colour of its quality and its
 * attributes ordered by how good each roll is. setData draws a piece and setItemData a chest; both
 * keep the record, which a tap then hands to selectCallBack, if the owner of the row has set one.
 * When the table knows no such id, the row is hidden and the record from before stays.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { attrNameOf } from '#state/public-def/attributes';
import { sysData } from '#state/sys-data';
import { getQualityColorHex, revealNum } from '#state/utils';
import type { HolyEquipRecord } from '../values';
import { CellTouch, HolyEquipItem } from './holy-equip-item';

/** The lists that show rows of pieces: the bag, the choice out of a chest, decomposing. */
export const RowOf = { bag: 1, chest: 2, decompose: 3 } as const;
export type RowOf = (typeof RowOf)[keyof typeof RowOf];

/** A piece with its rare attributes. */
export class HolyEquipBagItem extends Component {
  holyEquip = ref(HolyEquipItem);
  /** The piece beats the worn one. */
  up = ref(Node);
  select = ref(Node);
  txtName = ref(Label);
  rareAttrs = refs(Label);
  data: HolyEquipRecord | null = null;
  selectCallBack: ((record: HolyEquipRecord) => unknown) | null = null;

  /**
   * The list that holds the row decides two things. In the bag the cell lets its taps through to
   * what lies underneath, while in the other lists it explains the piece. In the choice out of a
   * chest the rare attributes are left out.
   */
  setData(record: HolyEquipRecord, isBetter = false, from: RowOf = RowOf.bag, isSelected = false): void {
    const row = sysData.sysHolyEquip.getHolyEquipCfg(record.equip_id);
    this.node.active = row !== undefined;
    if (!row) return;
    this.data = record;
    this.up.active = isBetter;
    this.#showName(row.name, row.quality);
    this.holyEquip.setSData(record, from === RowOf.bag ? CellTouch.none : CellTouch.explain);
    this.#showRares(from === RowOf.chest ? [] : rareTexts(record, row.attrLibrary));
    this.setSelect(isSelected);
  }

  /** A chest that becomes a piece. */
  setItemData(record: HolyEquipRecord): void {
    // Here equip_id is looked up among the items, not among the pieces as in setData.
    const item = sysData.sysItem.getItemCfg(record.equip_id);
    this.node.active = item !== undefined;
    if (!item) return;
    this.data = record;
    this.up.active = false;
    this.#showName(item.name, item.quality);
    // A row may have shown a piece before, so its attribute labels are emptied and hidden.
    this.#showRares([]);
    this.holyEquip.initItemData(record.equip_id);
    this.setSelect(false);
  }

  setSelect(isSelected: boolean): void {
    this.select.active = isSelected;
  }

  onClickBtn(): unknown {
    return this.data && this.selectCallBack?.(this.data);
  }

  #showName(name: string, quality: number): void {
    this.txtName.text = name;
    this.txtName.color = `#${getQualityColorHex(quality)}`;
  }

  #showRares(texts: readonly string[]): void {
    // Labels beyond the last text are hidden and emptied; texts beyond the last label are not
    // shown.
    for (const [i, label] of this.rareAttrs.entries()) {
      label.node.active = i < texts.length;
      label.text = texts[i] ?? '';
    }
  }
}

/** The best roll first. */
function rareTexts({ attr }: HolyEquipRecord, library: number): string[] {
  const ranges = sysData.sysHolyEquip.getHolyEquipRarityAttrCfg(library);
  // Rolls of different attributes are compared by their share of the second number in their range:
  // 30 with 40 there gives 0.75 and goes before 10 with 20, which gives 0.5. Without a range the
  // value is divided by itself, so it counts as 1.
  const share = (id: number, value: number) => value / (ranges[attrNameOf(id)!]?.[1] ?? value);
  // The keys of `attr` are strings, so they become numbers before names and ranges are looked up
  // by them.
  return Object.entries(attr)
    .map(([id, value]): [number, number] => [Number(id), value])
    .sort((a, b) => share(...b) - share(...a))
    .map(([id, value]) => `${sysData.sysEquip.attrName(id)}+${revealNum(id, value)}`);
}
