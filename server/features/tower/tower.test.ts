/*
 * Climbs the first floor of the tower through the requests of a client and checks that it is paid
 * once. Order matters: a floor has to be entered and its monsters fought before its end is
 * accepted.
 */
import { expect, it } from 'vitest';
import { levelsOf } from '#server/copies';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { CopyType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { unlock } from '#tests/play/unlock';

const { CopyTypeTower } = CopyType;

it('pays for a floor of the tower once, and never for a sweep', () => {
  const ann = new Friend(startServerInProcess(), 'ann');
  unlock(ann.player, Functions.TOWER);
  const floor = { copyType: CopyTypeTower, copyLevel: 1 };
  // Each call really sends the request, so the arrays below also fix the order in which the server
  // gets them.
  const isRefused = (name: 'enterCopy' | 'copyEnd', body: object = floor) =>
    ann.ask(`connector.copyHandler.${name}`, body).errorCode !== undefined;
  expect([isRefused('enterCopy', { ...floor, copyLevel: 2 }), isRefused('copyEnd')]).toEqual([true, true]);
  ann.ask('connector.copyHandler.enterCopy', floor);
  const { baseCamp } = levelsOf(CopyTypeTower)[0]!;
  for (const [monsterId] of baseCamp.flatMap(id => tables.monsterCampRef![id]!.Monstercamp!))
    ann.ask('connector.copyHandler.copyFight', { monsterId });
  expect([isRefused('copyEnd'), isRefused('copyEnd')]).toEqual([false, true]);
  expect([isRefused('enterCopy'), isRefused('copyEnd', { ...floor, isSweep: 1 })]).toEqual([true, true]);
  const { levelToPlayer } = ann.ask('area.areaHandler.getTownPlayers', { ids: [1, 2, 3, 4, 5] });
  // Five floors are asked for, and the answer stops at three.
  expect(Object.keys(levelToPlayer ?? {})).toEqual(['1', '2', '3']);
});
