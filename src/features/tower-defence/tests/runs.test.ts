/*
 * Lets a computer player play whole runs and checks how often they are won. For each case one run
 * per seed is built by startRun and played to its end, and the wins are counted. The bounds leave
 * room for luck: with 3 and 4 one of the four runs may be lost, with 0 and 1 one may be won.
 */
import { expect, test, vi } from 'vitest';
import { playerData } from '#state/player-data';
import { playRun } from './player';
import { startRun } from './scene';

const SEEDS = [1, 2, 3, 4];

/** What somebody has after some weeks: draws of pets, and some myth pets with stars. */
const collected = { draws: 1000, pets: [11_109, 11_209, 11_609, 11_909] };
const nothing = { draws: 0, pets: [] as number[] };

test.each([
  ['a beginner wins the first chapter', 1, nothing, false, [3, 4]],
  ['he does at the higher speed, too', 1, nothing, true, [3, 4]],
  ['the tenth chapter is too much for him', 10, nothing, false, [0, 1]],
  ['whoever has collected pets wins it', 10, collected, false, [3, 4]],
  ['at the higher speed, too', 10, collected, true, [3, 4]],
] as const)('%s', { timeout: 120_000 }, async (_, chapter, { draws, pets }, isFast, [least, most]) => {
  let won = 0;
  for (const seed of SEEDS) {
    const main = await startRun(chapter, { draws, seed });
    // From here on an id in the list counts as owned once and every other id as not owned,
    // whatever the stage has put into the bag.
    vi.spyOn(playerData.bag, 'getAmount').mockImplementation(id => (pets.includes(id as never) ? 1 : 0));
    // It throws when the run comes to no end.
    const { isWon, seconds } = await playRun(main, isFast);
    if (isWon) won++;
    expect(seconds).toBeLessThan(isFast ? 700 : 1020);
  }
  expect(won).toBeGreaterThanOrEqual(least);
  expect(won).toBeLessThanOrEqual(most);
});
