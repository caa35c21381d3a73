import { expect, it } from 'vitest';
import { tables } from '#server/tables';
import { held, startAsking as start } from '#server/testing/asking';

it('the bosses of every second stage teach what the player cannot do yet', () => {
  const { player, ask } = start({});
  for (const stageId of [10_001, 10_002, 10_004]) {
    Object.assign(player.info, { stageId, stageBoss: 1 });
    expect(ask('connector.mainlineHandler.passBoss', {})).toBe(0);
  }
  expect(held(player, 21_103, 21_104, 21_105, 21_106)).toEqual([0, 1, 1, 0]);
});

it('monsters gain on a player who is far ahead of the others', () => {
  const { answer, player } = start({});
  const gainAt = (stageId: number) => {
    player.info.stageId = stageId;
    return answer('connector.mainlineHandler.getInfo', {})?.add ?? 0;
  };
  // On the first day most have reached level 10, and up to level 20 nothing changes.
  const [, , level] = tables.lordLevelRef.find(({ id }) => id === 10_030)!.baseCamp;
  expect([10_001, 10_030].map(gainAt)).toEqual([0, (level - 20) * 250]);
});

it('believes no more victories than there was time for, and none over a boss who is far too strong', () => {
  const { player, ask, clock } = start({});
  const pass = () => {
    for (let wave = 0; wave < 5; wave++) ask('connector.mainlineHandler.passStage', {});
    return ask('connector.mainlineHandler.passBoss', {}) === 0;
  };
  const passed = () => Array.from({ length: 100 }, pass).filter(Boolean).length;
  // What a broken line has held back for a minute is believed.
  expect(passed()).toBeLessThan(15);
  clock.advance(10_000);
  expect(passed()).toBeLessThanOrEqual(3);
  clock.advance(60_000);
  Object.assign(player.info, { stageId: 10_100, stageBoss: 1 });
  expect(ask('connector.mainlineHandler.passBoss', {})).toBeGreaterThan(0);
});
