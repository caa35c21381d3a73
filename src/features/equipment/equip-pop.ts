/*
 * Puts two pieces of equipment side by side on cards of the same kind. EquipPop hands one entry to
 * each CompareCard, which fills its own labels and rows; whoever opens it supplies the finished
 * texts.
 */
import type { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ItemCell } from '#ui/kit/item-cell';
import { qualities } from '#ui/theme';

export interface EquipEntry {
  title: string;
  name: string;
  icon: SpriteFrame | null;
  quality: number;
  level: number;
  power: string;
  /**
   * A row shows its mark only if `better` is true; leaving it out counts as false.
   */
  attributes: { name: string; value: string; better?: boolean }[];
}

export class CompareRow extends Component {
  id = ref(Label);
  num = ref(Label);
  yes = ref(Node);
}

export class CompareCard extends Component {
  title = ref(Label);
  cell = ref(ItemCell);
  equipname = ref(Label);
  rows = refs(CompareRow);
  power = ref(Label);

  show(equip: EquipEntry): void {
    this.title.text = equip.title;
    this.cell.icon.frame = equip.icon;
    this.cell.quality = equip.quality;
    this.cell.count.text = `${equip.level}`;
    this.equipname.text = equip.name;
    // Qualities count from 1 and the list from 0, so quality 3 reads entry 2. A quality outside
    // the list keeps the label's present colour.
    this.equipname.color = qualities[equip.quality - 1]?.text ?? this.equipname.color;
    this.power.text = equip.power;
    // The card's own rows set the limit: rows without an attribute are hidden, and attributes
    // beyond the last row are not shown.
    for (const [i, row] of this.rows.entries()) {
      const attribute = equip.attributes[i];
      row.node.active = !!attribute;
      if (!attribute) continue;
      row.id.text = attribute.name;
      row.num.text = attribute.value;
      row.yes.active = !!attribute.better;
    }
  }
}

/** A new piece of equipment beside the worn one. */
export class EquipPop extends Component {
  worn = ref(CompareCard);
  dropped = ref(CompareCard);

  show(worn: EquipEntry, dropped: EquipEntry): void {
    this.worn.show(worn);
    this.dropped.show(dropped);
  }

  close(): void {
    this.node.destroy();
  }
}
