/*
 * Shows one waiting drop as a card and hands a tap on it back to the popup, which then shows that
 * drop and fills the cards anew. The popup sets `selectCallBack` before it calls `init`.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { EquipRecord } from '#messages/records/equipment';
import { drawPiece } from '../piece-picture';

/** One of several drops that wait. */
export class EquipItemAny extends Component {
  bg = ref(Sprite);
  icon = ref(Sprite);
  lv = ref(Label);
  /** Better than what is worn, or not. */
  yes = ref(Node);
  no = ref(Node);
  used = ref(Node);
  data: EquipRecord | null = null;
  selectCallBack: ((id: number) => void) | null = null;

  init(equip: EquipRecord, isBetter: boolean, shownId: number): void {
    // Comes before `setused`, which compares its id.
    this.data = equip;
    drawPiece(equip, this.icon, this.bg, this);
    this.lv.text = `Lv.${equip.level ?? 1}`;
    this.setCp(isBetter);
    this.setused(shownId);
  }

  setCp(isBetter: boolean): void {
    this.yes.active = isBetter;
    this.no.active = !isBetter;
  }

  setused(shownId: number): void {
    this.used.active = this.data?.id === shownId;
  }

  onclickItem(): void {
    // An id of 0 must not get through: the popup's `init` would take the first waiting drop
    // instead.
    if (this.data?.id) this.selectCallBack?.(this.data.id);
  }
}
