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

/** A piece that is not the player's; `worn` are the pieces that its owner wears with it. */
export function showOthersPiece(piece: WingRecord, worn: readonly number[]): void {
  viewManage.shortLoad(DRD.viewObject.wingEquipTips, view => {
    view.show();
    view.setOtherData(piece, worn);
  });
}
