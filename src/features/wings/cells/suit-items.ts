/*
 * Draws wing suits in three forms: an entry to choose from, a single line for one set, and a small
 * panel of effects. The entry keeps its row and index so that a tap can report both to its owner,
 * which also decides what is selected. The other two look their texts up in `sysData.sysWing` and
 * hide what has no row.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import type { WingSuitRow } from '../rows';

/** A suit to filter by. */
export class WingSuitItem extends Component {
  bg = ref(Sprite);
  icon = ref(Sprite);
  select = ref(Node);
  sName = ref(Label);
  sDesc = ref(Label);
  suitId = 0;
  clickCallBack: ((index: number, row: WingSuitRow) => void) | null = null;
  #index = 0;
  #row: WingSuitRow | null = null;

  setData(index: number, row: WingSuitRow, isSelected = false): void {
    this.#index = index;
    this.#row = row;
    this.suitId = row.suitId;
    this.sName.text = row.name;
    this.sDesc.text = row.jianyiDes;
    // A quality without a plate leaves the background as it was.
    const plate = sysData.sysEquip.fingColorId(row.quality)?.bottom;
    if (plate) void setSprite(this.bg, DRD.icon.equipQuality + plate);
    void setSprite(this.icon, DRD.icon.wingEquipIcon + row.icon);
    this.setSelect(isSelected);
  }

  /**
   * Changes only the mark, so the owner can move the selection without drawing the entry again.
   */
  setSelect(isSelected: boolean): void {
    this.select.active = isSelected;
  }

  onClickButton(): void {
    // A tap before the first `setData` has no row to report and does nothing.
    if (this.#row) this.clickCallBack?.(this.#index, this.#row);
  }
}

/** One set of a suit in a line. */
export class SuitDescItem extends Component {
  desc = ref(Label);

  setData(setId: number): void {
    const row = sysData.sysWing.getSuitInfoBySetId(setId);
    this.node.active = row !== undefined;
    if (row) this.desc.text = `${row.name}${row.number}件套：${row.des}`;
  }
}

/** What two, four and six pieces of a suit do at a quality. */
export class SuitEffectDescItem extends Component {
  txt_suit1 = ref(Label);
  txt_suit2 = ref(Label);
  txt_suit3 = ref(Label);

  setData(suitId: number, quality: number): void {
    // Drawing also opens the panel, and `onClose` hides it until the next call.
    this.node.active = true;
    for (const [i, label] of [this.txt_suit1, this.txt_suit2, this.txt_suit3].entries()) {
      // The labels stand for 2, 4 and 6 pieces, from i = 0, 1 and 2.
      const number = 2 * (i + 1);
      const des = sysData.sysWing.getSuitInfoById(suitId, number, quality)?.des;
      label.node.active = !!des;
      label.text = `${number}件：${des ?? ''}`;
    }
  }

  onClose(): void {
    this.node.active = false;
  }
}
