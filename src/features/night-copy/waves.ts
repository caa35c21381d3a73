import { type MonsterCampEntry, MonsterType } from '#battle/field/monster-rows';

export interface Fruit {
  itemId: number;
  amount: number;
}

/** What one special monster drops. */
export interface DropBag {
  /** From 1. */
  studentId: number;
  fruits: Fruit[];
}

/** Divides all that drops in a fight among its bags, as evenly as it goes; the first ones get the larger shares. */
export function distributeFruits(drops: readonly Partial<Fruit>[], count = 5): DropBag[] {
  const bags = Array.from({ length: count }, (_, i): DropBag => ({ studentId: i + 1, fruits: [] }));
  for (const { itemId = 0, amount = 0 } of count > 0 ? drops : []) {
    const [share, rest] = [Math.floor(amount / count), amount % count];
    for (const [i, { fruits }] of bags.entries()) {
      const part = share + (i < rest ? 1 : 0);
      const known = fruits.find(fruit => fruit.itemId === itemId);
      if (known) known.amount += part;
      else if (part > 0) fruits.push({ itemId, amount: part });
    }
  }
  return bags;
}

export const WAVES = 3;

/** The waves in which a camp comes: small groups at once, the others in three parts. */
export function wavesOf(camp: readonly MonsterCampEntry[]): MonsterCampEntry[][] {
  const waves = Array.from({ length: WAVES }, (_, wave) =>
    camp.flatMap(([id, level, count]): MonsterCampEntry[] => {
      const size = count < WAVES ? count : Math.ceil(count / WAVES);
      const part = Math.min(size, count - wave * size);
      return part > 0 ? [[id, level, part]] : [];
    }),
  );
  return waves.filter(wave => wave.length > 0);
}

/** They have special buffs, and drop bags. */
export const isSpecial = (monsterType: number | undefined): boolean =>
  monsterType === MonsterType.elite || monsterType === MonsterType.captain;
