import { ItemType } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import type { DressRow } from '#state/tables/sys-set';
import { WHOLE } from '#state/utils/number-texts';
import { careerRow, familyOf } from './careers';
import { refuse } from './feature';
import { held, itemRow } from './items';
import type { Player } from './players';
import { tables } from './tables';

/** Owned looks by their kind. */
export const looksOf = ({ info }: Player): Record<number, number[]> => JSON.parse(info.equipSkin ?? '{}');

export const lookRow = (id: number): DressRow | undefined => tables.dressSumRef.find(row => row.id === id);

/** Some borders come with the title. */
export function owns(player: Player, { id, type, taskUnlock }: DressRow): boolean {
  const title = taskUnlock?.[1] ?? Number.POSITIVE_INFINITY;
  return title <= (player.info.titleLevel ?? 1) || !!looksOf(player)[type]?.includes(id);
}

/** The item is a fashion that he has already, unlocked or still in the bag. */
export function hasFashion(player: Player, itemId: number): boolean {
  if (itemRow(itemId)?.type !== ItemType.ItemTypeFashion) return false;
  const look = tables.dressSumRef.find(({ default: price }) => price?.[0] === itemId);
  return held(player, itemId) > 0 || (!!look && owns(player, look));
}

/** Looks of weapon, hat and robe that come with the careers up to the player's own. */
function comesWithCareer({ info }: Player, part: number, sort: number): boolean {
  const worn = careerRow(info.roleType).showCareer.map(career => careerRow(career).clothes[part - 1]);
  return tables.equipExteriorRef.some(row => row.sort === sort && worn.includes(row.id));
}

/** Whether the look belongs to the player, fits his career, and goes where he wants it. 0 is the usual look. */
export function canWear(player: Player, type: number, id: number): boolean {
  if (id === 0) return true;
  if (type <= SkinType.cloth)
    return !!looksOf(player)[type]?.includes(id) || comesWithCareer(player, type, id);
  if (type === SkinType.role) return id <= careerRow(player.info.roleType).stage;
  const look = lookRow(id);
  if (look?.type !== type || !owns(player, look)) return false;
  return !look.role || look.role === familyOf(player.info.roleType);
}

/** For good, or until a time in server seconds. What is owned for a time can still be had for good. */
export function unlockLook(player: Player, { id, type }: DressRow, until?: number): void {
  const { info } = player;
  const looks = looksOf(player);
  const { [id]: lent, ...times } = info.skinTime ?? {};
  const isOwned = !!looks[type]?.includes(id);
  if (isOwned && !(lent && until === undefined)) refuse('owned already');
  if (!isOwned) info.equipSkin = JSON.stringify({ ...looks, [type]: [...(looks[type] ?? []), id] });
  info.skinTime = until === undefined ? times : { ...times, [id]: until };
}

/** Takes back what was lent. */
export function returnLooks(player: Player, now: number): void {
  const { info } = player;
  const isOver = (id: number) => (info.skinTime?.[id] ?? now + 1) <= now;
  const worn = Object.entries(info.equipSkinSet ?? {}).map(([type, id]) => [type, isOver(id) ? 0 : id]);
  const looks = Object.entries(looksOf(player)).map(([type, ids]) => [type, ids.filter(id => !isOver(id))]);
  info.equipSkinSet = Object.fromEntries(worn);
  info.equipSkin = JSON.stringify(Object.fromEntries(looks));
  info.skinTime = Object.fromEntries(
    Object.entries(info.skinTime ?? {}).filter(([id]) => !isOver(Number(id))),
  );
}

/** Privilege of a box look: so many boxes open at a time. */
const AT_A_TIME = 2;

/** The most boxes that a strike of the hero opens: by the level of the box, or by one of its looks. */
export function boxesAtATime(player: Player): number {
  const level = player.info.boxLevel ?? 1;
  const byLevel = tables.equipBoxRef.filter(({ refId }) => refId <= level).map(row => row.openNumber);
  const byLook = (looksOf(player)[SkinType.box] ?? []).map(
    id => lookRow(id)?.privilege?.find(([kind]) => kind === AT_A_TIME)?.[1] ?? 0,
  );
  return Math.max(1, ...byLevel, ...byLook);
}

/** The box look that brings more charcoal; its second privilege says how much. */
const CHARCOAL_LOOK = 13_003;

/** As a share of the usual chance. */
export function charcoalBonus(player: Player): number {
  if (!looksOf(player)[SkinType.box]?.includes(CHARCOAL_LOOK)) return 0;
  return (lookRow(CHARCOAL_LOOK)?.privilege?.[1]?.[1] ?? 0) / WHOLE;
}
