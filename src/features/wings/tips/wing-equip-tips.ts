/*
 * Shows wing pieces in pop-up views that leave the drawing to cards: the views hand the data on,
 * and a card closes its view through the `closeCallBack` set on load.
 */
import { ref } from '#engine/refs';
import { ViewObject } from '#ui/views/view-object';
import type { WingRecord } from '../values';
import type { TipType } from './open-tips';
import { WingEquipCard } from './wing-equip-card';

export class WingEquipTips extends ViewObject {
  card = ref(WingEquipCard);

  override onLoad(): void {
    this.card.closeCallBack = () => this.close();
  }

  setServerData(piece: WingRecord, type: TipType): void {
    this.card.setServerData(piece, type);
  }

  setOtherData(piece: WingRecord, worn?: readonly number[]): void {
    this.card.setOtherData(piece, worn);
  }
}

/** A piece beside the one that it would replace. */
export class CompareWingTips extends ViewObject {
  curTips = ref(WingEquipCard);
  chooseTips = ref(WingEquipCard);

  override onLoad(): void {
    // Only this card closes the view; `curTips` is given no callback here.
    this.chooseTips.closeCallBack = () => this.close();
  }

  setData(piece: WingRecord, type: TipType, position: number): void {
    // Takes no piece, only its position.
    this.curTips.setEquipedWingTips(position);
    this.chooseTips.setServerData(piece, type);
  }
}
