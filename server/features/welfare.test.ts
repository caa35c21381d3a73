/*
 * Checks what players are paid for time online, levels, opened functions, invited friends and
 * starts from the side bar or the desktop. Each test has a fresh server with a player bob, and
 * those that need time to pass move the clock by hand. Where claims are wrapped in functions, asks
 * sends them one after the other, so their order decides which one is refused as a repeat.
 */
import { expect, it } from 'vitest';
import { DAY } from '#startup/game-calendar';
import { CycleOperType } from '#state/public-def/counters';
import { TaskConditionType } from '#state/public-def/tasks';
import { answerWeb } from '../connection/web-routes';
import { contextOf } from '../context';
import { Friend } from '../testing/friend';
import { startServerInProcess } from '../testing/in-process';

const { value_playerLevel } = TaskConditionType;

function start() {
  const play = startServerInProcess();
  const bob = new Friend(play, 'bob');
  /** Whether each request was let through. */
  const asks = (...requests: (() => { errorCode?: number })[]) => requests.map(ask => !ask().errorCode);
  // DAY is in seconds, while the clock moves in milliseconds.
  return { ...play, bob, asks, nextDay: () => play.clock.advance(DAY * 1000) };
}

it('counts the time online up to the moment of the claim', () => {
  const { bob, clock } = start();
  const claim = (taskId: number) => bob.ask('connector.playerHandler.taskFinish', { taskId }).errorCode ?? 0;
  // 210 seconds are too few for task 9001; two minutes later it is 330, enough for 9001 but not
  // for 9002.
  clock.advance(3.5 * 60_000);
  expect(claim(9001)).not.toBe(0);
  clock.advance(2 * 60_000);
  expect([claim(9001), claim(9001) !== 0, claim(9002) !== 0]).toEqual([0, true, true]);
  expect(bob.player.cycles[CycleOperType.Day0_onlineSec]).toBeGreaterThanOrEqual(330);
  clock.advance(DAY * 1000);
  // A day later the task must no longer bear the -1 of a claimed one.
  expect(bob.player.info.taskStatus?.[9001]).not.toBe(-1);
});

it('pays for a level once, and only when it is reached', () => {
  const { bob, asks } = start();
  const claim = (id: number) => () => bob.ask('connector.playerHandler.lvRewardGet', { id });
  bob.player.info.level = 20;
  // Level 20 is enough for rewards 1 and 2 but not for 3, and the repeat of 1 fails as well.
  expect(asks(claim(1), claim(1), claim(2), claim(3), claim(99))).toEqual([true, false, true, false, false]);
  expect(bob.ask('connector.playerHandler.lvRewardInfo', {}).gets).toBe('1,2');
});

it('pays for functions that have opened, each once, also within one request', () => {
  const { bob, asks } = start();
  const claim = (id: string) => () => bob.ask('connector.playerHandler.systemForecastGet', { id });
  bob.player.info.level = 23;
  // The level was set by hand, so reaching it has to be reported by hand too.
  contextOf(bob.player).reach(value_playerLevel, 23);
  const [gems, all] = [bob.player.items[1006] ?? 0, '1108,1109'];
  const tries = [
    claim('1108,1108'),
    claim('1108,1101'),
    claim('7'),
    claim('x'),
    claim(''),
    claim(all),
    claim(all),
  ];
  expect(asks(...tries)).toEqual([false, false, false, false, true, true, false]);
  // 190 is what 1108 and 1109 bring together, once, so the refused lists that hold 1108 have paid
  // nothing.
  expect([bob.player.previews, bob.player.items[1006]! - gems]).toEqual([[1108, 1109], 190]);
});

it('counts friends who come by an invitation, and only those who are new', () => {
  const { bob, server, asks } = start();
  const come = (param1: string, query: object) =>
    answerWeb(server, 'login', { param1, param2: 'secret', options: JSON.stringify({ query }) });
  const invitation = { inviter_code: `${bob.player.id}` };
  come('ann', invitation);
  // Ann is known by now, so her second login must not count again.
  come('ann', invitation);
  come('cid', {});
  come('dan', { inviter_code: '77' });
  // Options that parse to null must neither break the login nor count for bob.
  answerWeb(server, 'login', { param1: 'eve', param2: 'secret', options: 'null' });
  const claim = (rewardId: number) => () => bob.ask('connector.playerHandler.getInviteReward', { rewardId });
  expect(asks(claim(1), claim(1), claim(2), claim(9))).toEqual([true, false, false, false]);
  expect(bob.ask('connector.playerHandler.getInviteInfo', {})).toMatchObject({ amount: 1, hadGet: '1' });
});

it('rewards starts from the side bar and the desktop, by the days on which they were made', () => {
  const { bob, asks, nextDay } = start();
  const enter = (loginType: number) => bob.ask('connector.playerHandler.ttLoginInfo', { loginType });
  const claim = (loginType: number, day: number) => () =>
    bob.ask('connector.playerHandler.ttLoginReward', { loginType, day });
  // A start of type 0 counts for neither of the other two, so nothing can be claimed yet.
  enter(0);
  expect(asks(claim(1, 1), claim(2, 1), claim(0, 1))).toEqual([false, false, false]);
  enter(1);
  for (let day = 1; day <= 3; day++) {
    enter(2);
    // The second start on the same day leaves day_2 alone, and day_1 stays at its single start.
    expect(enter(2)).toMatchObject({ day_1: 1, day_2: day });
    nextDay();
  }
  // Three days were counted for type 2, so the reward for day 3 is due and that for day 7 is not.
  expect(asks(claim(1, 1), claim(1, 1), claim(2, 3), claim(2, 7))).toEqual([true, false, true, false]);
  // reward_2 is '2' after a claim for day 3, so these texts do not list days.
  expect(enter(0)).toMatchObject({ reward_1: '1', reward_2: '2' });
});
