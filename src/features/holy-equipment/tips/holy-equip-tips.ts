/*
 * Two views that wrap the card: one shows a single piece, the other sets the worn piece beside the
 * chosen one. They hand their data on to the cards and, on loading, give a card the callback
 * through which its buttons close the view.
 */
import { ref } from '#engine/refs';
import type { HolyEquip } from '#messages/records/holy-equip';
import { ViewObject } from '#ui/views/view-object';
import { type HolyEquipRecord, recordOf } from '../values';
import { HolyEquipCard } from './holy-equip-card';
import type { TipType } from './open-tips';

/** One piece of holy equipment, or what a chest can become. */
export class HolyEquipTips extends ViewObject {
  card = ref(HolyEquipCard);

  override onLoad(): void {
    this.card.closeCallBack = () => this.close();
  }

  /** `mode` is one of `Preview`. */
  setData(itemId: number, mode?: number): void {
    this.card.setData(itemId, mode);
  }

  setChatData(piece: HolyEquip): void {
    this.card.setChatData(recordOf(piece));
  }

  setOtherData(piece: HolyEquipRecord, level: number, effect?: number): void {
    this.card.setOtherData(piece, level, effect);
  }

  setServerData(piece: HolyEquipRecord, type: TipType): void {
    this.card.setServerData(piece, type);
  }
}

/** A piece beside the one that it would replace. */
export class CompareHolyEquipTips extends ViewObject {
  curTips = ref(HolyEquipCard);
  chooseTips = ref(HolyEquipCard);

  override onLoad(): void {
    // The worn card gets no callback, since its type shows no buttons.
    this.chooseTips.closeCallBack = () => this.close();
  }

  setData(piece: HolyEquipRecord, type: TipType): void {
    // This card hides itself when the position is empty.
    this.curTips.setEquipedHolyTips(piece.pos);
    this.chooseTips.setServerData(piece, type);
  }
}
