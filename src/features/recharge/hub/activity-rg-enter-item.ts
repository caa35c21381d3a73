/*
 * Shows the banner of one entrance with its red dot, and goes to the feature behind it on a click.
 * `init` gives it the row, which the dot and the click then go by; until then there is no dot and
 * a click does nothing.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { loadUItModel, showRedPoint } from '#state/utils';
import type { GiftEntranceRow } from '../rows';

/** A banner that leads from the recharge gifts into another feature. */
export class ActivityRGEnterItem extends Component {
  bgNode = ref(Node);
  #row: GiftEntranceRow | null = null;

  override start(): void {
    watchDots(this, this.#showDot);
  }

  init(row: GiftEntranceRow): void {
    // Compared by identity with the row held so far, so it has to run before `#row` is replaced.
    // Filling the item again with the same row spares loading the banner anew.
    if (row !== this.#row) void loadUItModel(DRD.viewObject.permisCardItemView + row.banner, this.bgNode);
    this.#row = row;
    this.#showDot();
  }

  getRGEnterRed(): boolean {
    return this.#row !== null && playerData.activityRechargeData.checkEntranceRed(this.#row);
  }

  onclickButton(): void {
    if (this.#row) sysData.sysFuncOpen.goHome(this.#row.function);
  }

  #showDot = (): void => showRedPoint(this.node, this.getRGEnterRed());
}
