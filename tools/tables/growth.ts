/**
 * How the game grows, as a few curves over the levels of the role. All that has a number at a level takes it from
 * here, so that hero, equipment, monsters and prices stay in step.
 */

export const MAX_LEVEL = 150;

export const levels = (count = MAX_LEVEL): number[] => Array.from({ length: count }, (_, i) => i + 1);

export interface Slope {
  /** Up to here it rises by so much with each step. */
  to: number;
  growth: number;
}

/** The height of a path that begins at 1, with 1. */
export function heightAt(slopes: readonly Slope[], place: number): number {
  let [height, from] = [1, 1];
  for (const { to, growth } of slopes) {
    height += growth * Math.max(0, Math.min(place, to) - from);
    from = to;
  }
  return height;
}

/**
 * By what the values of level 1 are multiplied: +8 % a level, later +6 %, +4 % and +2 %, as monsters grow. The steps are
 * small in the end: after weeks a hero grows slowly, and shall still beat somebody new every few minutes.
 */
export function strength(level: number): number {
  const steps = (from: number, to: number) => Math.max(0, Math.min(level, to) - from);
  const early = 1.08 ** steps(1, 20) * 1.06 ** steps(20, 60);
  return early * 1.04 ** steps(60, 140) * 1.02 ** steps(140, Number.POSITIVE_INFINITY);
}

/** Levels up to which a new player rises fast. */
const FAST = 15;

/** Minutes of play that a level takes: seconds at first, more than an hour in the end, which is reached after two months. */
const minutesOfLevel = (level: number): number =>
  0.23 + 0.04 * (level - 1) ** 1.15 + 0.4 * Math.max(0, level - FAST) ** 1.05;

/** Boxes that can be opened at a time, from these levels of theirs on. */
export const boxesAtOnce: Readonly<Record<number, number>> = { 1: 1, 5: 2, 8: 3, 12: 5, 16: 10 };

/** Of the role, for each further level of its boxes. */
export const LEVELS_A_BOX = 5;

/** Strikes of somebody who plays all the time: at first, and when he has his fights at double speed. */
const STRIKES_A_MINUTE = { usual: 13, double: 34 };

const strikesAMinute = (level: number): number => STRIKES_A_MINUTE[level < FAST ? 'usual' : 'double'];

/** How often he strikes on his way through a level: who opens single boxes opens as many. */
export const strikesOfLevel = (level: number): number => minutesOfLevel(level) * strikesAMinute(level);

/** Each strike opens as many boxes as he can open at a time. */
export function piecesAMinute(level: number): number {
  // Somewhat less than the role allows: their level-ups take their time.
  const box = Math.max(1, Math.floor(level / (LEVELS_A_BOX + 0.5)));
  const counts = Object.entries(boxesAtOnce).map(([from, count]) => (Number(from) <= box ? count : 1));
  return strikesAMinute(level) * Math.max(...counts);
}

/** Pieces of equipment that a player sells on his way through a level. */
export const salesOfLevel = (level: number): number => minutesOfLevel(level) * piecesAMinute(level);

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

/** Minutes that he takes from the first level to this one. */
export const minutesTo = (level: number): number =>
  levels(level - 1).reduce((sum, passed) => sum + minutesOfLevel(passed), 0);

/** Each monster leaves twice its level. */
const MONSTER_COINS = 2;

/** What a minute brings him: by sales and by monsters. */
export const coinsAMinute = (level: number): number =>
  piecesAMinute(level) * (sale.coins * saleGrowth(level) + MONSTERS_A_PIECE * MONSTER_COINS * level);

/** What a hero learns on the way to a piece and by selling it. */
export const experienceOf = (level: number): number =>
  sale.experience * saleGrowth(level) + MONSTERS_A_PIECE * level;

/** Stages that somebody who plays an hour a day passes with each level, as `tests/pace` prints it. */
const passed: readonly Slope[] = [
  { to: 10, growth: 0.75 },
  { to: 20, growth: 1.8 },
  { to: 50, growth: 1.6 },
  { to: 60, growth: 4 },
  { to: 90, growth: 10 },
  { to: Number.POSITIVE_INFINITY, growth: 8 },
];

/** Where he stands when he comes to a level. */
export const stageAt = (level: number): number => Math.round(heightAt(passed, level));

/** The level that he has on a stage. */
export const levelOnStage = (stage: number): number =>
  levels().findLast(level => stageAt(level) <= stage) ?? 1;

/** Numbers that players can remember: two digits, then zeros. */
export function tidy(value: number): number {
  const unit = 10 ** Math.max(0, Math.floor(Math.log10(value)) - 1);
  return Math.round(value / unit) * unit;
}
