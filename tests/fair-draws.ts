import { expect } from 'vitest';

interface Lottery {
  /** Percent by prize, as the player is shown them; `oddsIn` reads them from a text. */
  odds: Readonly<Record<string, number>>;
  /** Draws once and names what has come, as `odds` does. */
  draw(): string;
  /** This prize comes with so many draws at the latest, counted from the last one that brought it. */
  sure?: { prize: string; within: number };
  draws?: number;
}

/** The lines of a help text that give odds, such as "勾玉×50 12.5%". */
export function oddsIn(text: string): Record<string, number> {
  const lines = [...text.matchAll(/^(.+?)[ ：]+([\d.]+)%$/gm)];
  return Object.fromEntries(lines.map(([, prize, percent]) => [prize!, Number(percent)]));
}

/** Chance moves a prize further from its odds once in 15,000 lotteries; a seeded server does so always or never. */
const DEVIATIONS = 4;

/** Draws a thousand times: prizes come as often as the player is shown, and the sure one never too late. */
export function expectFairDraws({ odds, draw, sure, draws = 1000 }: Lottery): void {
  const total = Object.values(odds).reduce((sum, percent) => sum + percent, 0);
  expect(total, 'the odds make a whole').toBeCloseTo(100, 0);
  const seen: Record<string, number> = {};
  let sinceSure = 0;
  let byChance = 0;
  for (let i = 0; i < draws; i++) {
    const prize = draw();
    expect(odds, 'a prize that the player is shown').toHaveProperty([prize]);
    sinceSure++;
    const isDue = sinceSure === sure?.within;
    if (isDue) expect(prize, `draw ${sinceSure} without the sure prize`).toBe(sure?.prize);
    if (prize === sure?.prize) sinceSure = 0;
    // What comes because it is due says nothing about the odds.
    if (isDue) continue;
    byChance++;
    seen[prize] = (seen[prize] ?? 0) + 1;
  }
  const unfair = Object.entries(odds).flatMap(([prize, percent]) => {
    const chance = percent / 100;
    const due = byChance * chance;
    const margin = 1 + DEVIATIONS * Math.sqrt(due * (1 - chance));
    const came = seen[prize] ?? 0;
    return Math.abs(came - due) > margin ? [`${prize}: ${came} times instead of ${due.toFixed(1)}`] : [];
  });
  expect(unfair).toEqual([]);
}
