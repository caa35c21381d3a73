/*
 * Turns the type and id of a suit's piece into one shape with name, picture and quality, or
 * undefined where the tables have no row. Each type has its own table. Equipment and items are
 * also looked up by the hero's `aspectSeries`, so a result holds only for the current hero.
 */
import type { ExteriorRow } from '#features/equipment/rows';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { DressRow } from '#state/tables/sys-set';
import { nameForPlayer } from '#ui/common/items/item-texts';
import { itemPicture } from '#ui/widgets/item-icon';
import { SuitType } from './rows';

/** A piece of a suit, as the player's career knows it. */
export interface Piece {
  name: string;
  picture: string;
  quality: number;
  /** Of fashions: their row. */
  dress?: DressRow;
  /** How the hero looks with equipment. */
  exterior?: ExteriorRow | undefined;
}

const exteriorOf = (sort: number, rows?: readonly ExteriorRow[]) =>
  sysData.sysEquip.findExteriorRefBySort(playerData.role.aspectSeries, sort, rows);

export function pieceOf(type: SuitType, id: number): Piece | undefined {
  if (type === SuitType.fashion) {
    const dress = sysData.sysSet.getDressSumById(id);
    // Built even without a row, but it is returned only together with one.
    const picture = DRD.icon.fashionIcon + (dress?.picture ?? dress?.icon);
    return dress && { name: dress.name, picture, quality: dress.quality, dress };
  }
  if (type === SuitType.equipment) {
    const exterior = exteriorOf(id);
    const picture = DRD.icon.equipIcon + exterior?.icon;
    return exterior && { name: exterior.name, picture, quality: exterior.quality, exterior };
  }
  const item = sysData.sysItem.getItemCfg(id);
  if (!item) return undefined;
  // `effect` holds the piece of equipment and then the `sort` of its look; what is absent counts
  // as 0.
  const { quality, effect: [equipId = 0, sort = 0] = [] } = item;
  const { sysEquip } = sysData;
  // Other parts have looks of the same number.
  const exterior = exteriorOf(sort, sysEquip.getSkillListByType(sysEquip.findByIdType(equipId)));
  const name = nameForPlayer(item);
  // The exterior is copied to carry the item's name, which leaves the shared table row unchanged.
  return { name, picture: itemPicture(item), quality, exterior: exterior && { ...exterior, name } };
}
