import type { ItemChange } from '#messages/records/item-change';
import { careerRow } from '#server/careers';
import { usableLike } from '#server/features/role/heritage';
import { change, held, itemRow } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';

const { skillRef = [] } = tables;

/** The skill as an item, and the pieces that make it. */
const itemsOf = (item = 0): number[] => [item, itemRow(item)?.sell?.[0] ?? 0];

const skillByItem = new Map(
  skillRef.flatMap(({ Id, item }) => (item ? itemsOf(item).map(each => [each, Id] as const) : [])),
);

/** For items and pieces of skills that the player's career cannot use those of the like that it can; else the item itself. */
export function usableItem({ info }: Player, itemId: number): number {
  const id = skillByItem.get(itemId);
  const like = id && usableLike(skillRef, careerRow(info.roleType).areaCareerSkill, id);
  if (!like) return itemId;
  const [whole = 0, piece = 0] = itemsOf(like.item);
  return itemRow(itemId)?.sell ? whole : piece;
}

/** After a change of career. */
export function exchangeSkillItems(player: Player): ItemChange[] {
  return [...skillByItem.keys()].flatMap(itemId => {
    const amount = held(player, itemId);
    const usable = usableItem(player, itemId);
    if (amount === 0 || usable === itemId) return [];
    return [change(player, itemId, -amount), change(player, usable, amount)];
  });
}
