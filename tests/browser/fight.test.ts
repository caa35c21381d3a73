/*
 * Replays one fight both in this process and in a browser page, at three speeds, and expects equal
 * results.
 */
import { expect, test } from 'vitest';
import { veteran } from '#battle/testing/sample-fight';
import type { FightRecord } from '#messages/records/fight-record';
import { monsterFighter } from '#server/fight-records';
import type { Probe } from '../../src/debug/probe';
import { replay } from '../../src/debug/replay';
import { startPlay } from '../play/bench';
import { startSite } from './page';

const { openGame } = startSite();

/**
 * A function, so that each replay starts from a record of its own and none meets changes left by
 * another.
 */
const record = (): FightRecord => ({
  leftFights: [veteran(1, 1), veteran(2, 2)],
  rightFights: [veteran(3, 3), monsterFighter(2001, 20)!],
  dtMill: 4_000_000_000,
  winSide: -1,
});

test('a fight goes the same way in a browser as it does here, at every speed', async () => {
  // A small screen, as nobody looks at it.
  const [play, game] = await Promise.all([startPlay(), openGame({ width: 150, height: 267 })]);
  await game.tap('我已阅读并同意');
  await game.tap('进入游戏');
  await game.placeOf('homeView');
  for (const speed of [1, 2, 3]) {
    const here = await play.wait(replay(record(), speed));
    // The function runs in the page, where variables from here do not exist, so record and speed
    // go along as arguments.
    const there = await game.page.evaluate(
      ([record, speed]) => (globalThis as { probe?: Probe }).probe?.replay(record, speed),
      [record(), speed] as const,
    );
    // Keeps two replays that hardly began from passing as equal.
    expect(here.states.length).toBeGreaterThan(4);
    expect(there).toEqual(here);
  }
});
