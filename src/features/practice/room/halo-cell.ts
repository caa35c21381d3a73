/*
 * Draws one halo in a list of choices, with its quality, whether it is chosen and whether it is
 * busy, and hands clicks to whoever filled the cell.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';

/** A halo to choose. */
export class HaloCell extends Component {
  icon = ref(Medallion);
  /** It practises already. */
  busy = ref(Node);
  clickCallback: () => void = () => {};

  setData(id: number, isChosen: boolean, isBusy: boolean): void {
    // A halo without appearance data still gets a frame, of quality 1.
    const { icon = '', quality = 1 } = sysData.sysHalo.getHaloAppearanceById(id) ?? {};
    void setSprite(this.icon.icon, DRD.icon.itemPath + icon);
    Object.assign(this.icon, { quality, chosen: isChosen });
    this.busy.active = isBusy;
  }

  onClick(): void {
    this.clickCallback();
  }
}
