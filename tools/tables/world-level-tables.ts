import type { WorldLevelRow } from '#state/tables/sys-world-level';
import type { Formulas } from './formulas';
import { levels, minutesTo } from './growth';

/** Minutes that a keen player plays each day. */
const A_DAY = 60;
/** Levels that a player of average zeal is behind him. */
const BEHIND = 17;

function worldLevel(day: number): number {
  const keen = levels().findLast(level => minutesTo(level) <= day * A_DAY) ?? 1;
  return keen - BEHIND;
}

/**
 * Levels off the world level, and what they change: those behind catch up, and those are held back who are ahead even of
 * keen players.
 */
const bands: { difference: [number, number]; effect: number; attrEffect: number }[] = [
  { difference: [-1000, -20], effect: 50, attrEffect: 10 },
  { difference: [-20, -10], effect: 20, attrEffect: 5 },
  { difference: [-10, 25], effect: 0, attrEffect: 0 },
  { difference: [25, 1000], effect: -30, attrEffect: 0 },
];

function wordLevelRef(): WorldLevelRow[] {
  const days = Array.from({ length: 60 }, (_, i) => i + 1);
  return days.map(day => ({
    day,
    level: worldLevel(day),
    difference: bands.map(({ difference }) => difference),
    addition: bands.map(({ effect }) => effect),
    addition2: bands.map(({ attrEffect }) => attrEffect),
  }));
}

export const formulas = { wordLevelRef } satisfies Formulas;
