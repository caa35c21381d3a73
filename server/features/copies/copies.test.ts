/*
 * Plays copies through the requests a client would send, with a player of level 60 for whom the
 * box and diamond copies are unlocked. Each case calls start for a server of its own, so nothing
 * carries over. They follow the order of entering, killing and ending, and watch what tickets and
 * gold are left.
 */
import { expect, it } from 'vitest';
import { levelsOf } from '#server/copies';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { CopyType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { unlock } from '#tests/play/unlock';

const { CopyTypeBox, CopyTypeDiamond } = CopyType;
const TICKET = 7002;
const HOUR = 3600;

function start() {
  const process = startServerInProcess();
  const ann = new Friend(process, 'ann');
  const { player } = ann;
  player.info.level = 60;
  for (const id of [Functions.BOX_COPY, Functions.DIAMOND_COPY]) unlock(player, id);
  const copy = (name: 'enterCopy' | 'copyEnd' | 'copyAdItem', body: object) =>
    ann.ask(`connector.copyHandler.${name}`, body);
  /** Reports that all monsters of the level have fallen, one after the other. */
  const killAll = (copyType: number, level: number): (number | undefined)[] => {
    // Levels count from 1, the list from 0. A camp entry holds the monster's id first and the
    // count third, so a count of 3 reports the same id three times.
    const camps = levelsOf(copyType)[level - 1]!.baseCamp.map(id => tables.monsterCampRef![id]!.Monstercamp);
    const ids = camps.flat().flatMap(([id, , count]) => Array.from({ length: count }, () => id));
    return ids.map(monsterId => ann.ask('connector.copyHandler.copyFight', { monsterId }).isPass);
  };
  return { ...process, ann, player, copy, killAll };
}

it('pays for a level once, to who has entered it and won', () => {
  const { copy, killAll, player } = start();
  const level = { copyType: CopyTypeDiamond, copyLevel: 1 };
  const refused = () => copy('copyEnd', level).errorCode !== undefined;
  // Level 2 is closed while level 1 has not been won, and nothing can be ended before it is
  // entered.
  expect(copy('enterCopy', { ...level, copyLevel: 2 }).errorCode).toBeDefined();
  expect(refused()).toBe(true);
  copy('enterCopy', level);
  // Entering alone does not win the level, and a sweep is refused too while the level has never
  // been cleared.
  expect([refused(), copy('copyEnd', { ...level, isSweep: 1 }).errorCode]).toEqual([
    true,
    expect.any(Number),
  ]);
  const passes = killAll(CopyTypeDiamond, 1);
  // pop runs first and takes off the last report, the one that must win. The set then holds only
  // the earlier reports, which must all be 0.
  expect([passes.pop(), new Set(passes)]).toEqual([1, new Set([0])]);
  expect(copy('copyEnd', { ...level, copyLevel: 2 }).errorCode).toBeDefined();
  // All three tickets are still there: neither entering nor the refused attempts have cost one.
  expect(player.items[TICKET]).toBe(3);
  expect(copy('copyEnd', level)).toMatchObject({ maxLevel: 1, firstPass: 1, scoreLevel: 1 });
  expect([refused(), player.items[TICKET]]).toEqual([true, 2]);
  // A sweep needs no entering and no fight, but it costs a ticket like the victory did and is no
  // first pass.
  expect(copy('copyEnd', { ...level, isSweep: 1 })).toMatchObject({ maxLevel: 1, firstPass: 0 });
  expect(player.items[TICKET]).toBe(1);
});

it('gives tickets with time and for so many videos a day, never more than there is room for', () => {
  const { ann, clock, copy, player } = start();
  player.items[TICKET] = 0;
  // The time counts in seconds and lies an hour ahead, so the refresh that follows has no ticket
  // to give yet.
  player.ticketTimes[CopyTypeDiamond] = Math.floor(clock.server.now() / 1000) + HOUR;
  const ask = () => ann.ask('connector.playerHandler.copyItemRefresh', {});
  expect([ask().rewards, ask().allEd]).toEqual([undefined, { [CopyTypeDiamond]: expect.any(Number) }]);
  // One of the four videos must be refused, and the three others bring one ticket each.
  const videos = Array.from({ length: 4 }, () => copy('copyAdItem', { copyType: CopyTypeDiamond }).errorCode);
  expect([videos.filter(code => code === undefined).length, player.items[TICKET]]).toEqual([3, 3]);
});

it('lets a level of the box copy be fought once; its sweeps cost more from time to time', () => {
  const { copy, killAll, player } = start();
  const level = { copyType: CopyTypeBox, copyLevel: 1 };
  copy('enterCopy', level);
  killAll(CopyTypeBox, 1);
  copy('copyEnd', level);
  expect(copy('enterCopy', level).errorCode).toBeDefined();
  player.items[ItemIdStatic.ItemIdGold] = 100;
  const sweep = () => copy('copyEnd', { ...level, isSweep: 1 }).errorCode;
  const codes = Array.from({ length: 4 }, sweep);
  expect([codes.slice(0, 3), codes[3]]).toEqual([[undefined, undefined, undefined], expect.any(Number)]);
  // The three sweeps cost 70 together, and the refused fourth takes nothing.
  expect(player.items[ItemIdStatic.ItemIdGold]).toBe(30);
});
