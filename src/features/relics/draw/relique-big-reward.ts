/*
 * Presents a single relic with its name and talent, both in the colour of its quality. setData
 * turns the item id into a relic row and shows the relic at the star the player has. onClose does
 * nothing until the time set in onLoad has passed.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { ViewObject } from '#ui/views/view-object';
import { NO_PLAN, ReliqueItem } from '../cells/relique-item';
import { talentText } from '../talent-text';

/** Seconds for which a finger that was busy with something else cannot close the view. */
const STAYS = 2;

/** Presents a precious relic. */
export class ReliqueBigReward extends ViewObject {
  reliqueItem = ref(ReliqueItem);
  txt_name = ref(Label);
  txt_desc = ref(RichText);
  /**
   * Set once by the timer and read by onClose.
   */
  canClose = false;

  override onLoad(): void {
    this.scheduleOnce(() => {
      this.canClose = true;
    }, STAYS);
  }

  setData(itemId: number): void {
    const { sysRelique, sysEquip } = sysData;
    const row = sysRelique.getReliqueCfg(sysRelique.getReliqueIdByItem(itemId));
    // An item that is no relic hides the cell and leaves the texts alone.
    if (!row) {
      this.reliqueItem.node.active = false;
      return;
    }
    // A relic without a star yet is shown as at star 1, where the star rows begin.
    const star = Math.max(1, playerData.reliqueData.getReliqueStarLv(row.id));
    // The cell serves as a picture here and must not react to touches.
    this.reliqueItem.canTouch = false;
    this.reliqueItem.setData(row.type - 1, row.id, NO_PLAN, true, 0, star);
    this.txt_name.text = `${row.name}:`;
    const colour = sysEquip.color_list[row.quality - 1] ?? '#ffffff';
    this.txt_name.color = colour;
    this.txt_desc.text = `<color=${colour}>${talentText(row.id, star)}</color>`;
  }

  onClose(): void {
    if (this.canClose) this.close();
  }
}
