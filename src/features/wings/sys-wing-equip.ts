import { playerData } from '#state/player-data';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import type { ItemRow } from '#state/tables/sys-item';
import type { WingLookRow, WingShowRow } from './rows';
import { WingTables } from './wing-lookup';

declare module '#state/sys-data' {
  interface SysData {
    sysWing: SysWingEquip;
  }
}

/** Whether the item becomes a piece of the player's choice. */
function isGift({ type, effectExtra = [] }: ItemRow, tables: WingTables): boolean {
  if (type === ItemType.ItemTypeWingGift1 || type === ItemType.ItemTypeWingGift2) return true;
  const isPiece = ([itemId = 0]: readonly number[]) => tables.wingItemMap.has(itemId);
  return type === ItemType.ItemTypeChoiceGift && effectExtra.some(isPiece);
}

export class SysWingEquip extends WingTables {
  static readonly byPosition = ['WingSetRef'] as const;
  readonly #gifts: ReadonlySet<number>;

  constructor(configuration: Configuration) {
    super(configuration);
    const { itemRef } = configuration;
    this.#gifts = new Set(itemRef.filter(item => isGift(item, this)).map(({ id }) => id));
  }

  /** The bag of wings shows these items among the pieces. */
  isCustomItem(itemId: number): boolean {
    return this.#gifts.has(itemId);
  }

  /** The pieces of a suit, worn ones first. Without a list, the scheme that the player looks at decides. */
  getShowListBySuitId(suitId: number, worn?: readonly number[]): { info: WingShowRow; isEquiped: 0 | 1 }[] {
    const { wingData } = playerData;
    const isWorn = (id: number) => worn?.includes(id) ?? wingData.isEquipedByEquipId(wingData.curScheme, id);
    return this.wingShowRef
      .filter(({ suit }) => suit === suitId)
      .map(info => ({ info, isEquiped: info.inItem.some(isWorn) ? (1 as const) : (0 as const) }))
      .sort((a, b) => b.isEquiped - a.isEquiped);
  }

  getWingQualityColorName(quality: number): string {
    return sysData.sysEquip.fingColorId(quality)?.name ?? '';
  }

  /** The advanced look that an item unlocks. */
  getAdvanceWingIdByItem(itemId: number): WingLookRow | undefined {
    return this.wingSkinRef.find(({ id }) => this.getAdvanceCfgByLv(id, 1)?.consumeItem[0] === itemId);
  }
}
