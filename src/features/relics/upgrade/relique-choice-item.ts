/*
 * Draws one cell in the list of relics that fit a slot, and holds the page numbers that decide
 * which red point it shows. The upgrade view fills the cell with `setData`, which must come before
 * `updateRedPoint`, as that reads the id and slot type stored here. A click hands the cell's index
 * back to the view, which then marks the chosen cell through `setSelect`.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { setSprite, showRedPoint } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import type { RelicRow } from '../rows';

/** Pages of the upgrade view. */
export const Page = { strengthen: 1, stars: 2 } as const;

/** One of the relics that fit into a slot. */
export class ReliqueChoiceItem extends Component {
  seat = ref(Medallion);
  wornMark = ref(Node);
  reliqueId = 0;
  index = 0;
  /**
   * Null until the view sets it, and a click does nothing until then.
   */
  selectCallback: ((index: number) => void) | null = null;
  #type = 1;

  setData(index: number, row: RelicRow, wornId: number): void {
    this.index = index;
    this.reliqueId = row.id;
    this.#type = row.type;
    const star = playerData.reliqueData.getReliqueStarLv(row.id);
    // Star 0 means that the player does not own the relic: the medallion gets quality 0, but still
    // shows the icon.
    this.seat.quality = star > 0 ? row.quality : 0;
    this.seat.label.text = star > 0 ? `${star}星` : '未获得';
    this.wornMark.active = row.id === wornId;
    void setSprite(this.seat.icon, DRD.icon.relique + row.icon);
  }

  setSelect(isChosen: boolean): void {
    this.seat.chosen = isChosen;
  }

  /** On the page of stars for those that can rise, else for those that can be worn. */
  updateRedPoint(page: number, planId: number): void {
    const { reliqueData } = playerData;
    const { reliqueId } = this;
    const canWear =
      reliqueData.getReliqueCanEquipedRed(planId, this.#type, reliqueId) ||
      reliqueData.getHighQualityRedByReliqueId(this.#type, reliqueId);
    showRedPoint(this.node, page === Page.stars ? reliqueData.getCanUpStarFuwenRed(reliqueId) : canWear);
  }

  onClickItem(): void {
    this.selectCallback?.(this.index);
  }
}
