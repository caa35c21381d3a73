/*
 * Tests the rotate tower through requests to a server in this process, whose clock the tests move
 * by hand. The first follows one player from locked to open, through her fights of a day and past
 * the tower's end; the second reads a ranking. Both set the player's state directly instead of
 * playing up to it.
 */
import { expect, it } from 'vitest';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { Functions } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';
import { ageArea, unlock } from '#tests/play/unlock';

const SETTLING = 300;

it('opens the rotate tower to who has come so far, for three fights a day, and not while it is settled', () => {
  const process = startServerInProcess();
  const ann = new Friend(process, 'ann');
  const fight = () => ann.ask('connector.pataHandler.onPataFight', {}).errorCode === undefined;
  expect(fight()).toBe(false);
  const { open = [] } = tables.FunctionOpenRef.find(({ refId }) => refId === Functions.ROTATE_TOWER)!;
  ageArea(ann.player, 17);
  // The needed progress is read from the first opening condition in the table, so the test follows
  // changes of that number.
  ann.player.info.taskConditions = { [TaskConditionType.value_copyTrialPass]: open[0]![1]! };
  expect([fight(), fight(), fight(), fight()]).toEqual([true, true, true, false]);
  const { end = 0 } = ann.ask('connector.pataHandler.onPataInfo', {});
  // `end` counts seconds and the clock milliseconds; this lands one second after the end, when
  // settling has begun.
  process.clock.advance(end * 1000 - process.clock.server.now() + 1000);
  // Elements are evaluated from left to right, so the wait lies between the two fights; its own
  // result is the undefined.
  expect([fight(), process.clock.advance(SETTLING * 1000), fight()]).toEqual([false, undefined, true]);
});

it('ranks also those who have come to the last boss by the damage that they do', () => {
  const process = startServerInProcess();
  const ann = new Friend(process, 'ann');
  unlock(ann.player, Functions.ROTATE_TOWER);
  ageArea(ann.player, 60);
  // The residents come after her.
  ann.player.info.level = 150;
  for (let day = 0; day < 5; day++) process.clock.advance(24 * 3_600_000);
  ann.ask('connector.pataHandler.onPataInfo', {});
  const { list = [] } = ann.ask('cross.crossHandler.onRedisRank', { type: 1, startPos: 1, endPos: 10 });
  // A set drops equal values, so ten means ten entries of which no two are alike.
  expect(new Set(list.map(({ valueStr }) => valueStr)).size).toBe(10);
});
