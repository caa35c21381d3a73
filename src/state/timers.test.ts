/*
 * Drives the two timer components with a clock and frames that the tests move by hand. play
 * advances both together, while stage.wait alone moves only the clock, as when the game is hidden.
 * The components need a loaded scene to receive frames, so the hook loads one after login.
 */
import { afterEach, beforeEach, expect, it } from 'vitest';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { GlobalTimerManage, runAt } from './global-timer-manage';
import { overallEventTarget } from './overall-event-target';
import { OnlineTimer } from './player/online-timer';
import { playerData } from './player-data';
import { CycleOperType } from './public-def/counters';
import { NOON, startStage } from './testing/stage';

let stage: ReturnType<typeof startStage>;

/** Frames and the clock go on together. */
function play(seconds: number): void {
  // Ten steps make a second. The clock moves before the frame, so components see the new time in
  // it.
  for (let i = 0; i < seconds * 10; i++) {
    stage.wait(0.1);
    game.step(0.1);
  }
}

function inScene(): Node {
  const node = new Node('timer');
  game.scene.addChild(node);
  return node;
}

beforeEach(() => {
  stage = startStage();
  stage.login();
  game.loadScene('test');
});
// The event target is shared by the whole module, so a listener left on it would outlast its test.
afterEach(() => overallEventTarget.removeAll('OnlineTimeUpdate'));

it('runs tasks by the clock of the server, one a second, equal ones in the order they came', () => {
  const timers = inScene().addComponent(GlobalTimerManage);
  const done: string[] = [];
  const add = (taskId: string, after: number) =>
    timers.addTask({ taskId, getTriggerTime: () => NOON + after, finish: () => done.push(taskId) });
  add('last', 5);
  add('first', 2);
  add('second', 2);
  add('removed', 2);
  timers.removeTask('removed');
  timers.removeTask('unknown');
  stage.wait(0.5);
  const after: string[][] = [];
  for (let second = 0; second < 6; second++) {
    play(1);
    after.push([...done]);
  }
  // Counts after each second: the two tasks due at the same time finish in the third and the
  // fourth, not together.
  expect(after.map(({ length }) => length)).toEqual([0, 0, 1, 2, 2, 3]);
  expect(done).toEqual(['first', 'second', 'last']);
  // The second call under the same id replaces the first, so only the task for 7200 is left.
  for (const second of [3600, 7200]) runAt(NOON + second, 'later', () => done.push(`after ${second}`));
  runAt(NOON + 3600, 'called off', () => done.push('called off'));
  // A time of 0 takes the waiting task of that id away.
  runAt(0, 'called off', () => {});
  // Hidden: there are no frames.
  stage.wait(7200);
  play(2);
  expect(done.slice(3)).toEqual(['after 7200']);
  expect(GlobalTimerManage.instance).toBe(timers);
  game.loadScene('next');
  expect(GlobalTimerManage.instance).toBeNull();
});

it('counts the minutes online', () => {
  let told = 0;
  overallEventTarget.on('OnlineTimeUpdate', () => told++);
  playerData.cycle.updateData(CycleOperType.Day0_onlineSec, 30);
  const timer = inScene().addComponent(OnlineTimer);
  // This second comes before the start and is not counted: 30 + 180 gives 210, with one event a
  // minute.
  play(1);
  timer.starTimer();
  play(180);
  const count = () => playerData.cycle.getCysNum(CycleOperType.Day0_onlineSec);
  expect([count(), told]).toEqual([210, 3]);
  // Hidden for an hour: there were no frames.
  stage.wait(3600);
  play(60);
  // The hidden hour is made up from the clock: 210 + 3600 + 60.
  expect(count()).toBe(3870);
  // A new login has brought the server's count, with the time away in it.
  stage.wait(3600);
  // 7470 is 3870 + 3600, so the hour must not be added again; only the 60 seconds played are.
  playerData.cycle.cycledata = { [CycleOperType.Day0_onlineSec]: 7470 };
  play(60);
  expect(count()).toBe(7530);
});
