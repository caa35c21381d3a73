/*
 * Checks two towers, each on a server of its own: one whose floor is paid once, and a rotate tower
 * with a daily number of fights and a pause after its end. Both tests send requests as a client
 * does and judge them by whether an error code comes back.
 */
import { expect, it } from 'vitest';
import { CopyType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';
import { levelsOf } from '../copies';
import { tables } from '../tables';
import { Friend } from '../testing/friend';
import { startServerInProcess } from '../testing/in-process';

const { CopyTypeTower } = CopyType;
const SETTLING = 300;

it('pays for a floor of the tower once, and never for a sweep', () => {
  const ann = new Friend(startServerInProcess(), 'ann');
  const floor = { copyType: CopyTypeTower, copyLevel: 1 };
  const isRefused = (name: 'enterCopy' | 'copyEnd', body: object = floor) =>
    ann.ask(`connector.copyHandler.${name}`, body).errorCode !== undefined;
  expect([isRefused('enterCopy', { ...floor, copyLevel: 2 }), isRefused('copyEnd')]).toEqual([true, true]);
  ann.ask('connector.copyHandler.enterCopy', floor);
  const { baseCamp } = levelsOf(CopyTypeTower)[0]!;
  for (const [monsterId] of baseCamp.flatMap(id => tables.monsterCampRef![id]!.Monstercamp!))
    ann.ask('connector.copyHandler.copyFight', { monsterId });
  // The first end is accepted since the monsters of the floor's camps were fought. The floor then
  // counts as cleared, so a second end, a new entry and a sweep are refused.
  expect([isRefused('copyEnd'), isRefused('copyEnd')]).toEqual([false, true]);
  expect([isRefused('enterCopy'), isRefused('copyEnd', { ...floor, isSweep: 1 })]).toEqual([true, true]);
  const { levelToPlayer } = ann.ask('area.areaHandler.getTownPlayers', { ids: [1, 2, 3, 4, 5] });
  expect(Object.keys(levelToPlayer ?? {})).toEqual(['1', '2', '3']);
});

it('opens the rotate tower to who has come so far, for three fights a day, and not while it is settled', () => {
  const process = startServerInProcess();
  const ann = new Friend(process, 'ann');
  const fight = () => ann.ask('connector.pataHandler.onPataFight', {}).errorCode === undefined;
  expect(fight()).toBe(false);
  const { open = [] } = tables.FunctionOpenRef.find(({ refId }) => refId === Functions.ROTATE_TOWER)!;
  ann.player.info.taskConditions = { [TaskConditionType.value_copyTrialPass]: open[0]![1]! };
  expect([fight(), fight(), fight(), fight()]).toEqual([true, true, true, false]);
  const { end = 0 } = ann.ask('connector.pataHandler.onPataInfo', {});
  // `end` is in seconds: this stops one second after it, within the 300 seconds of settling.
  process.clock.advance(end * 1000 - process.clock.server.now() + 1000);
  // Entries run from left to right, so the clock moves between the two fights; `undefined` is what
  // `advance` returns.
  expect([fight(), process.clock.advance(SETTLING * 1000), fight()]).toEqual([false, undefined, true]);
});
