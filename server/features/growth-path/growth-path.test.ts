/*
 * Checks the tasks, gifts and weekly rewards of an area's first days. Progress is written straight
 * into `taskStatus`, which saves playing the tasks, and the clock is moved to reach later days.
 * The claims then go through the same requests as a client's.
 */
import { expect, it } from 'vitest';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { DAY } from '#startup/game-calendar';
import { rechargeType } from '#state/public-def/recharge';

/**
 * The status of a task whose reward has been taken. It still counts as finished for the weekly
 * rewards.
 */
const CLAIMED = -1;

function start() {
  const play = startServerInProcess();
  const bob = new Friend(play, 'bob');
  bob.player.info.level = 10;
  const asks = (route: 'getMaxReward' | 'buyGiftPack', uid: number) =>
    !bob.ask(`connector.giftPackHandler.${route}`, { uid }).errorCode;
  return { bob, asks, nextDay: (days = 1) => play.clock.advance(days * DAY * 1000) };
}

it('rewards many finished tasks of the week once, and not those of another week', () => {
  const { bob, asks, nextDay } = start();
  // Marks the tasks of all days up to this one, not just those of the day itself.
  const finish = (days: number) => {
    for (const { taskId, type } of tables.OpenactivityTaskRef)
      if (type <= days) bob.player.info.taskStatus![taskId] = CLAIMED;
  };
  finish(1);
  expect(asks('getMaxReward', 1)).toBe(false);
  nextDay();
  finish(2);
  // The second claim of 1 fails because the first has stored its id.
  expect([1, 1, 2, 6, 99].map(id => asks('getMaxReward', id))).toEqual([true, false, false, false, false]);
  nextDay(6);
  // This is day 8, where a new week begins, so the finished tasks of days 1 and 2 no longer count.
  expect(asks('getMaxReward', 2)).toBe(false);
});

it('sets the tasks of a day when it begins', () => {
  const { bob, nextDay } = start();
  const [first] = tables.OpenactivityTaskRef.filter(({ type }) => type === 2);
  expect(bob.player.info.taskStatus?.[first!.taskId]).toBeUndefined();
  nextDay();
  expect(bob.heard('onTaskUpdate').some(({ taskStatus }) => first!.taskId in (taskStatus ?? {}))).toBe(true);
});

it('gives the rewards of finished tasks once, several together, and tells how the path stands', () => {
  const { bob } = start();
  const [boxes, level, stage] = tables.OpenactivityTaskRef.map(({ taskId }) => taskId);
  const claim = (...uid: (number | undefined)[]) =>
    bob.ask('connector.giftPackHandler.getTaskReward', { uid: uid as number[] });
  // Nothing at all, an unfinished task, a finished one beside an unfinished one, one task twice,
  // and an id that is no task of the week.
  const refused = () =>
    [claim(), claim(boxes), claim(level, boxes), claim(level, level), claim(1)].every(
      ({ errorCode }) => errorCode,
    );
  const status = bob.player.info.taskStatus!;
  Object.assign(status, { [level!]: 10, [stage!]: 10_005 });
  // Two tasks are finished by now, yet each of these claims still has a flaw, and none of them may
  // pay a part.
  expect(refused()).toBe(true);
  expect(claim(level, stage).rewards).toMatchObject([{ itemId: 1006, amount: 25 }, { itemId: 1008 }]);
  expect([claim(level).errorCode! > 0, refused()]).toEqual([true, true]);
  bob.ask('connector.giftPackHandler.buyGiftPack', { uid: 101 });
  const { kaifu = '', chongchi = '' } = bob.ask('connector.giftPackHandler.getKaifuGiftPackInfo', {});
  // The first task is missing since it still runs, and 2 stands for claimed.
  expect([JSON.parse(kaifu), JSON.parse(chongchi).task]).toEqual([{ 101: 1 }, { [level!]: 2, [stage!]: 2 }]);
});

it('gives the gifts of days that have come, as often as they can be had', () => {
  const { bob, asks } = start();
  bob.player.items[1007] = 100;
  const buy = (typeId: number) =>
    !bob.ask('connector.shopHandler.buyByGoldEx', { type: rechargeType.kaifuGift, typeId }).errorCode;
  // 101 is free and can be had once. 102 costs money, so this route refuses it.
  expect([101, 101, 102, 201].map(id => asks('buyGiftPack', id))).toEqual([true, false, false, false]);
  // 102 sells twice and then reaches its limit, while 101 was used up above.
  expect([101, 102, 102, 102, 202].map(buy)).toEqual([false, true, true, false, false]);
});
