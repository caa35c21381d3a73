/**
 * How the game grows, as a few curves over the levels of the role. All that has a number at a level takes it from
 * here, so that hero, equipment, monsters and prices stay in step.
 */

export const MAX_LEVEL = 100;

export const levels = (count = MAX_LEVEL): number[] => Array.from({ length: count }, (_, i) => i + 1);

/** By what the values of level 1 are multiplied: +8 % a level, later +6 % and +4 %, as monsters grow. */
export function strength(level: number): number {
  const steps = (from: number, to: number) => Math.max(0, Math.min(level, to) - from);
  return 1.08 ** steps(1, 20) * 1.06 ** steps(20, 60) * 1.04 ** steps(60, Number.POSITIVE_INFINITY);
}

/** Pieces of equipment that a player sells on his way through a level: some minutes at first, an hour at the end. */
export function salesOfLevel(level: number): number {
  return 3 + 0.5 * (level - 1) ** 1.15;
}

/** What one sold piece of the lowest quality brings. */
export const sale = {
  coins: 20,
  experience: 10,
  /** Of both, for each further level. */
  growth: 0.1,
};

export const saleGrowth = (level: number): number => 1 + (level - 1) * sale.growth;

/** Monsters that a hero of the main line beats for each piece that drops; each brings its level in experience. */
const MONSTERS_A_PIECE = 3;

/** Pieces that somebody who plays all the time sells. */
const PIECES_A_MINUTE = 13;

/** Minutes that he takes from the first level to this one. */
export const minutesTo = (level: number): number =>
  levels(level - 1).reduce((sum, passed) => sum + salesOfLevel(passed), 0) / PIECES_A_MINUTE;

/** Each monster leaves twice its level. */
const MONSTER_COINS = 2;

/** What a minute brings him: by sales and by monsters. */
export const coinsAMinute = (level: number): number =>
  PIECES_A_MINUTE * (sale.coins * saleGrowth(level) + MONSTERS_A_PIECE * MONSTER_COINS * level);

/** What a hero learns on the way to a piece and by selling it. */
export const experienceOf = (level: number): number =>
  sale.experience * saleGrowth(level) + MONSTERS_A_PIECE * level;

/** Numbers that players can remember: two digits, then zeros. */
export function tidy(value: number): number {
  const unit = 10 ** Math.max(0, Math.floor(Math.log10(value)) - 1);
  return Math.round(value / unit) * unit;
}
