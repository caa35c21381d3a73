import { expect, test } from 'vitest';
import { playWave } from './player';
import { type Player, startRun } from './scene';

/** What players have by then. */
const later: Player = {
  halo: {
    n_lv: 28,
    lh_1_lv: 8,
    lh_2_lv: 8,
    lh_3_lv: 8,
    enhanced_info: [303, 101].map(id => ({ id, iLv: 10 })),
  },
  lineup: [303, 101, 102, 103],
};
const last: Player = {
  halo: {
    n_lv: 60,
    lh_1_lv: 28,
    lh_2_lv: 28,
    lh_3_lv: 28,
    enhanced_info: [303, 101, 103].map(id => ({ id, iLv: 30 })),
  },
  lineup: [303, 101, 102, 103],
};

async function wavesWon(chapter: number, speed: number, player: Player): Promise<string> {
  const fight = await startRun(chapter, player);
  fight.playTime = speed;
  const { maxWave } = fight.info;
  let won = 0;
  while (won < maxWave && (await playWave(fight)).isWon) won++;
  return `${won}/${maxWave}`;
}

test.each([
  ['a newcomer wins the first chapter', 1, 1, {}, '10/10'],
  ['at double speed', 1, 2, {}, '10/10'],
  ['and at triple speed', 1, 3, {}, '10/10'],
  ['trolls fall to who has raised his halos', 10, 3, later, '11/11'],
  ['and so does the last chapter', 30, 3, last, '15/15'],
] as const)('%s', { timeout: 120_000 }, async (_, chapter, speed, player, expected) => {
  const results: string[] = [];
  for (const seed of [1, 2, 3]) results.push(await wavesWon(chapter, speed, { ...player, seed }));
  expect(results.filter(result => result === expected).length, results.join(' ')).toBeGreaterThanOrEqual(2);
});

test('the last chapter is too much for a newcomer', { timeout: 120_000 }, async () => {
  expect(await wavesWon(30, 3, {})).not.toBe('15/15');
});
