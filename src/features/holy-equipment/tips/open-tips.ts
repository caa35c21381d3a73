import { DRD } from '#state/drd';
import { viewManage } from '#ui/views/view-manage';
import type { HolyEquipRecord } from '../values';

/** Where an own piece is looked at, which decides what can be done with it. */
export const TipType = {
  /** In the bag, while its position is empty. */
  wear: 1,
  takeOff: 2,
  /** In the bag, beside the worn piece. */
  replace: 3,
  /** The worn piece beside another. */
  worn: 4,
  /** In a list to choose from. */
  listed: 5,
  /** Outside the screen of holy equipment. */
  use: 6,
  readOnly: 7,
} as const;
export type TipType = (typeof TipType)[keyof typeof TipType];

/** What a preview shows: a kind of pieces, a chest that rolls the rare attributes, or one that lets the player choose. */
export const Preview = { piece: 0, randomChest: 1, chosenChest: 2 } as const;

export function showPreview(itemId: number, mode: number = Preview.piece): void {
  viewManage.shortLoad(DRD.viewObject.holyEquipTips, view => {
    view.show();
    view.setData(itemId, mode);
  });
}

export function showTips(piece: HolyEquipRecord, type: TipType): void {
  viewManage.shortLoad(DRD.viewObject.holyEquipTips, view => {
    view.show();
    view.setServerData(piece, type);
  });
}
