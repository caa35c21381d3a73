/*
 * Shows the slot for one type of soul stone, filled or empty, and reports clicks to whoever set
 * the callback. The parent passes the record in through `setData`; the red point is worked out
 * here from the player's data, and again whenever the entrance flags change.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import type { SoulSlot } from '../soul-stones';
import { drawStone } from './stone-look';

type Chosen = (slot: GodEnchantingSlot, type: number, record: SoulSlot | undefined) => void;

/** The slot for soul stones of one type. */
export class GodEnchantingSlot extends Component {
  seat = ref(Medallion);
  /** Of the worn stone. */
  txtName = ref(Label);
  /**
   * The parent views look up the record by this type and do not set it, so it must be right before
   * they call `setData`.
   */
  slotType = 1;
  data: SoulSlot | undefined;
  /** Of another player, who is only looked at. */
  isOther = false;
  callback: Chosen | null = null;

  override start(): void {
    overallEventTarget.on('UpdateFuncEntranceRed', this.updateRed, this);
    this.updateRed();
  }

  override onDestroy(): void {
    this.callback = null;
  }

  setData(record: SoulSlot | undefined, isOther = false): void {
    this.data = record;
    this.isOther = isOther;
    // An empty slot borrows the picture of the first level, which is then greyed and given quality
    // 0.
    drawStone(this.seat, this.slotType, record?.slotUseLv ?? 1);
    if (!record) this.seat.quality = 0;
    this.seat.icon.grey = !record;
    const stone = record && sysData.sysGodEquip.getSoulRef(this.slotType, record.slotUseLv).soulRef;
    this.txtName.text = stone?.name ?? '';
    // Qualities count from 1 and the colours from 0, so quality 3 takes entry 2.
    this.txtName.color = sysData.sysEquip.color_list[(stone?.quality ?? 1) - 1] ?? '#ffffff';
    this.seat.label.text = record ? `Lv.${record.slotUseLv}` : this.#hint();
    this.updateRed();
  }

  #hint(): string {
    if (this.isOther) return '';
    return playerData.godEquip.hasSoulCanEquip(this.slotType) ? '可装备' : '未获得';
  }

  updateRed(): void {
    const { rpSlot, rpSlotUp, rpBag } = playerData.godEquip.hasSoulRedPoint();
    const type = this.slotType;
    // Any of the three reasons is enough: a stone to put in, an upgrade or a merge. The flags
    // belong to the player himself, so they are ignored for another's slot.
    showRedPoint(this.node, !this.isOther && !!(rpSlot[type] || rpSlotUp[type] || rpBag[type]));
  }

  setSelected(isSelected: boolean): void {
    this.seat.chosen = isSelected;
  }

  setCallback(callback: Chosen): void {
    this.callback = callback;
  }

  getData(): SoulSlot | undefined {
    return this.data;
  }

  onClickSlot(): void {
    this.callback?.(this, this.slotType, this.data);
  }
}
