import { emptySeat, type Seat, seatOf, spentOn } from '#features/soul-sprites/seats';
import { SysSoulSprite } from '#features/soul-sprites/sys-soul-sprite';
import type { ItemChange } from '#messages/records/item-change';
import type { SoulCollected } from '#messages/records/soul-spirit';
import type { Player } from '#server/players';
import { tables } from '#server/tables';

declare module '#server/players' {
  interface Player {
    sprites: {
      /** Of the fight, -1 to -3. */
      fight: Seat[];
      /** Open ones of the bag. */
      bag: Seat[];
      /** Won while the bag was full; they come as soon as there is room. */
      waiting: number[];
      /** By sprite: 0 as long as the reward waits. */
      collected: Record<number, number>;
      /** Free calls that were left on that day, by type. */
      calls: Record<number, number>;
      day: number;
      /** Calls that he has made in all. */
      called: number;
    };
  }
}

export const sprites = new SysSoulSprite(tables);

export const freeSeats = ({ sprites: { bag } }: Player): number =>
  bag.filter(({ soulId }) => soulId === 0).length;

/** Those that fight. */
export const seatedSprites = ({ sprites }: Player): Seat[] =>
  sprites.fight.filter(({ soulId }) => soulId > 0);

/** The player has got one; a record comes back when it is his first of the kind. */
export function collect({ sprites: { collected } }: Player, soulId: number): SoulCollected | undefined {
  if (collected[soulId] !== undefined) return undefined;
  collected[soulId] = 0;
  return { soulId, status: 0 };
}

export function seat(player: Player, soulId: number): Seat | undefined {
  const free = player.sprites.bag.find(each => each.soulId === 0);
  return free && Object.assign(free, seatOf({ slot: free.slot, soulId, level: 1 }));
}

/** Those who had to wait take the seats that have become free. */
export function seatWaiting(player: Player): void {
  const { sprites } = player;
  while (sprites.waiting.length > 0 && seat(player, sprites.waiting[0]!)) sprites.waiting.shift();
}

/** Won as an item. */
export function keepSprite(player: Player, soulId: number, amount: number): ItemChange[] {
  player.sprites.waiting.push(...Array.from({ length: amount }, () => soulId));
  seatWaiting(player);
  collect(player, soulId);
  return [{ itemId: soulId, amount, newAmount: amount }];
}

export function clear(place: Seat): void {
  Object.assign(place, emptySeat(place.slot));
}

/** Raises a sprite as far as so many items go; the rest counts for its next level. */
export function teach(pupil: Seat, items: number): void {
  const { quality } = sprites.getSoulSpriteCfg(pupil.soulId)!;
  const total = spentOn(pupil, sprites) + items;
  const best = sprites.getSoulSpriteLvMax(quality);
  let level = 1;
  while (level < best && sprites.getSoulSpriteNeedItemsByLv(quality, level + 1) <= total) level++;
  pupil.level = level;
  pupil.exp = total - sprites.getSoulSpriteNeedItemsByLv(quality, level);
}
