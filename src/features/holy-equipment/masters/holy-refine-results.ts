/*
 * Shows how a refining attempt ended. The success view gets the position and both levels from its
 * caller, looks up the refine bonuses for each level and puts the old values beside the new ones.
 * The failure view adds nothing to its base class.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { showGains } from '#features/equipment/stats/attr-items';
import { playerData } from '#state/player-data';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { CellTouch, HolyEquipItem } from '../cells/holy-equip-item';

/** What refining gives at the old level and at the new one. */
export class HolyRefineSuccessView extends ViewObject {
  piece = ref(HolyEquipItem);
  lastLimit = ref(Label);
  curLimit = ref(Label);
  content = ref(RowList);
  rareCont = ref(RowList);

  /**
   * The levels are passed in because the stored level may already be the new one when the view
   * opens.
   */
  initView(position: number, oldLevel: number, newLevel: number): void {
    const { holyEquipData } = playerData;
    const piece = holyEquipData.wornAt(position);
    // An empty position just leaves the piece out; limits and gains are still shown, as they
    // depend on position and level alone.
    if (piece) this.piece.setSData(piece, CellTouch.none);
    const before = holyEquipData.getRefineInfoByPosAndLv(position, oldLevel);
    const after = holyEquipData.getRefineInfoByPosAndLv(position, newLevel);
    this.lastLimit.text = `+${before.limit}`;
    this.curLimit.text = `+${after.limit}`;
    showGains(this.content, before.base, after.base);
    showGains(this.rareCont, before.rare, after.rare);
  }
}

export class HolyRefineFailView extends ViewObject {}
