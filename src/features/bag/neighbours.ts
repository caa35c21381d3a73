import { Component } from '#engine/component';
import type { ItemChange } from '#messages/records/item-change';
import { type PlayerData, playerData } from '#state/player-data';

interface SoulStone {
  refId: number;
  refLv: number;
  refNum: number;
}

/** What the bag tells and asks of features that may not be there. */
interface Holders {
  holyEquipData: {
    updateHolyBag(changes: ItemChange[]): void;
    getAllSortHolyBagsExceptEquiped(): { info: { equip_id: number } }[];
  };
  godEquip: {
    updateSoulFromBag(changes: ItemChange[]): void;
    getSoulList(): { list: SoulStone[] };
    isSoulWear(refId: number, refLv: number): boolean;
  };
  wingData: { updateWingBag(changes: ItemChange[]): void };
  reliqueData: { autoUnLockRelique(changes: readonly ItemChange[]): void };
}

/** The cell of a soul stone. The feature that owns the stones derives its own from this. */
export abstract class SoulStoneCell extends Component {
  abstract setData(refId: number, refLv: number, amount: number, showsTip: boolean): void;
}

export const holders = (): PlayerData & Partial<Holders> => playerData;
