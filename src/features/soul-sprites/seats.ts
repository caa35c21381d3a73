import type { AttrPair } from '#features/equipment/rows';
import type { SoulSpirit } from '#messages/records/soul-spirit';
import type { SoulSpriteRow } from './rows';
import type { SysSoulSprite } from './sys-soul-sprite';

/** A seat and who sits there: fight seats are -1 to -3, seats of the bag count from 1. An empty one has `soulId` 0. */
export type Seat = Required<SoulSpirit>;

export const FIGHT_SEATS = [-1, -2, -3] as const;

export const seatOf = ({ slot = 0, soulId = 0, level = 0, exp = 0 }: SoulSpirit): Seat => ({
  slot,
  soulId,
  level,
  exp,
});

export const emptySeat = (slot: number): Seat => seatOf({ slot });

/** Who sits in the first seat that is taken: -1 comes before -2. */
export function bestSeated<T extends SoulSpirit>(seats: readonly T[]): T | undefined {
  const taken = seats.filter(({ soulId = 0 }) => soulId > 0);
  return taken.sort((a, b) => (b.slot ?? 0) - (a.slot ?? 0))[0];
}

/** Attributes that the sprites in the fight seats give the hero, one after the other. */
export function attributesOf(seats: readonly SoulSpirit[], sys: SysSoulSprite): AttrPair[] {
  return seats.flatMap(({ soulId = 0, level = 0 }) => {
    const row = sys.getSoulSpriteCfg(soulId);
    const values = row && sys.getSoulSpriteLvCfg(row.quality, level)?.magicList;
    if (!row || !values) return [];
    const factor = row.exp > 0 ? sys.soulSpriteParametersRef.baby : 1;
    return values.map(([id, value]): AttrPair => [id, value * factor]);
  });
}

/** Whether one swallows the other when the player drops it there; if not, they change places. */
export function canMerge(one: SoulSpriteRow, other: SoulSpriteRow, sys: SysSoulSprite): boolean {
  if (one.exp > 0 || other.exp > 0) return true;
  return one.quality === other.quality && one.quality < sys.getSoulSpriteMaxQuality();
}

/** Items for the next level, if there is one. What the sprite has learnt beyond its level counts only when it merges. */
export function levelPrice({ soulId, level }: Seat, sys: SysSoulSprite): number | undefined {
  return sys.getSoulSpriteLvCfg(sys.getSoulSpriteCfg(soulId)?.quality ?? 0, level)?.exp;
}

/** Items that have gone into a sprite. Nobody shall lose them. */
export function spentOn({ soulId, level, exp }: Seat, sys: SysSoulSprite): number {
  const row = sys.getSoulSpriteCfg(soulId);
  return row ? sys.getSoulSpriteNeedItemsByLv(row.quality, level) + exp : 0;
}
