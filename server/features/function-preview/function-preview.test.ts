/*
 * Claims rewards as one player at level 23 and checks three things: which claims are granted,
 * which ids are remembered and how many items are paid.
 */
import { expect, it } from 'vitest';
import { contextOf } from '#server/context';
import { asks } from '#server/testing/asks';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { TaskConditionType } from '#state/public-def/tasks';

const { value_playerLevel } = TaskConditionType;

it('pays for functions that have opened, each once, also within one request', () => {
  const bob = new Friend(startServerInProcess(), 'bob');
  const claim = (id: string) => () => bob.ask('connector.playerHandler.systemForecastGet', { id });
  bob.player.info.level = 23;
  contextOf(bob.player).reach(value_playerLevel, 23);
  const [gems, all] = [bob.player.items[1006] ?? 0, '1018,1019'];
  // Order matters: the first grant of both ids makes the same claim after it fail. The empty list
  // is granted too, since it names no row that could be refused.
  const tries = [
    claim('1018,1018'),
    claim('1018,1011'),
    claim('7'),
    claim('x'),
    claim(''),
    claim(all),
    claim(all),
  ];
  expect(asks(...tries)).toEqual([false, false, false, false, true, true, false]);
  expect([bob.player.previews, bob.player.items[1006]! - gems]).toEqual([[1018, 1019], 190]);
});
