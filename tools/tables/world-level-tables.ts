import type { WorldLevelRow } from '#state/tables/sys-world-level';
import type { Formulas } from './formulas';

/** How far a player of average zeal has come by a day of the server. */
function worldLevel(day: number): number {
  return Math.round(10 * day ** 0.55);
}

/** Levels off the world level, and what they change: those behind catch up, those ahead are held back. */
const bands: { difference: [number, number]; effect: number; attrEffect: number }[] = [
  { difference: [-1000, -20], effect: 50, attrEffect: 10 },
  { difference: [-20, -10], effect: 20, attrEffect: 5 },
  { difference: [-10, 10], effect: 0, attrEffect: 0 },
  { difference: [10, 1000], effect: -30, attrEffect: 0 },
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
