import { DRD } from '#state/drd';
import { viewManage } from '#ui/views/view-manage';
import type { WingRecord } from '../values';

/** Where an own piece is looked at, which decides what can be done with it. */
export const TipType = {
  /** In the bag, while its position is empty. */
  wear: 1,
  takeOff: 2,
  /** In the bag, beside the worn piece. */
  replace: 3,
  /** The worn piece beside another. */
  worn: 4,
} as const;
export type TipType = (typeof TipType)[keyof typeof TipType];

export function showTips(piece: WingRecord, type: TipType): void {
  viewManage.shortLoad(DRD.viewObject.wingEquipTips, view => {
    view.show();
    view.setServerData(piece, type);
  });
}

/** A piece to look at only. `worn` are the pieces that count with it: those of its owner, else the player's own. */
export function showPiece(piece: WingRecord, worn?: readonly number[]): void {
  viewManage.shortLoad(DRD.viewObject.wingEquipTips, view => {
    view.show();
    view.setOtherData(piece, worn);
  });
}
