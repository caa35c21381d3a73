import type { EquipRecord } from '#messages/records/equipment';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { isWanted, wishesOf } from './wishes';

/** What automatic opening does with drops. */
interface Judgement {
  /** At least one is worth the player's decision. */
  bool: boolean;
  /** Pieces that are sold. */
  idlist: number[];
  /** The stop at full arena tickets holds. */
  type5: boolean;
}

/** Without an arena the tickets are never too many. */
export function hasFullTickets(): boolean {
  const { arenaData, bag } = playerData;
  return !!arenaData && bag.getAmount(ItemIdStatic.ItemIdArena) >= arenaData.maxTickets;
}

/** By the player's settings. */
export function equipJudgment(drops: readonly EquipRecord[]): Judgement {
  const settings = playerData.role.getAutoData();
  const isFull = hasFullTickets();
  const wishes = wishesOf(settings);
  const isBetter = ({ id = 0 }: EquipRecord) => playerData.equip.combatCompare(id).type;
  const isKept = (drop: EquipRecord) =>
    (settings.scroll && isFull) || isWanted(drop, wishes, () => isBetter(drop));
  const sold = drops.filter(drop => !isKept(drop));
  return {
    bool: sold.length < drops.length,
    idlist: sold.map(({ id = 0 }) => id),
    type5: !settings.scroll || isFull,
  };
}

/** Keeps everything. */
export function equipJudgmentNew(_drops: readonly EquipRecord[]): Judgement {
  const { scroll } = playerData.role.getAutoData();
  return { bool: true, idlist: [], type5: scroll && hasFullTickets() };
}
