/*
 * Lists the pieces it is given and passes the chosen one on as an event, so it needs no link to
 * the fuse screen. The caller decides which pieces are fit for the slot.
 */
import { ref } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import { OcclusionView } from '#ui/views/view-object';
import { CellPlace } from '../cells/wing-equip-item';
import { WingBagList } from '../screen/wing-bag-list';
import { anyPiece, filterPieces } from '../screen/wing-filter';
import type { WingRecord } from '../values';
import type { FuseSlot } from './wing-fuse-view';

/** Lets the player choose the piece to be fused, or its partner. */
export class WingFuseChooseView extends OcclusionView {
  bag = ref(WingBagList);

  /**
   * `anyPiece` sets no limits of its own. The slot isn't used for the list; it goes back with the
   * choice, so the receiver knows which place to fill.
   */
  initView(slot: FuseSlot, pieces: readonly WingRecord[]): void {
    const listed = filterPieces(pieces, anyPiece).map(({ info }) => info);
    this.bag.show(listed, (cell, piece) => {
      cell.setData(piece, CellPlace.list);
      cell.isChoice = true;
      cell.selectCallBack = () => {
        overallEventTarget.emit('WingFuseSelectStone', slot, piece);
        this.close();
      };
    });
  }
}
