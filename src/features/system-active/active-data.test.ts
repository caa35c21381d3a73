/*
 * Checks the rules for events that pay for the use of a system: the state of daily rewards, when
 * an event counts as open, and when it is announced. runEvent puts one event into the tables and
 * the player's data, opened a day before NOON and ending a day after, so NOON falls on its second
 * day.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { storage } from '#engine/storage';
import { useClock } from '#startup/clock';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE, SystemActiveType } from '#state/public-def/activities';
import { NOON, putTables, startStage } from '#state/testing/stage';
import { startPlayer } from '#tests/player-stage';
import { greetings } from '#ui/home/greetings';
import { ActivityActiveCom } from './active-com';
import { ActiveTaskStatus } from './active-data';

const EVENT = 44;
const DAY = 86_400;
const task = (id: number, day: number, score?: number) => ({ id, group: 1, day, score, reward: [] });
/**
 * Two tasks have no score and count as needing 0; the last belongs to a day still to come.
 */
const tasks = [task(1, 1, 10), task(2, 2, 10), task(3, 2, 50), task(4, 2), task(5, 3)];

/** The second day of an event for the use of a system. */
function runEvent(activityType: SystemActiveType): void {
  putTables({
    sysActivity: {
      activityConfigs: new Map([[EVENT, { clientData: [1] }]]),
      activeActivityMap: new Map([[1, { activityType }]]),
      activeActivityScoreMap: new Map([[1, tasks]]),
    },
  });
  const { activityData } = playerData;
  const activity = { actId: EVENT, actType: ACTIVITY_MODE_TYPE.SYSTEM_ACTIVE, redPoint: 0 };
  activityData.activityMap.set(EVENT, activity as never);
  activityData.activityOpenTimeMap.set(EVENT, NOON - DAY);
  activityData.activityTimeMap.set(EVENT, NOON + DAY);
}

beforeEach(() => {
  startStage();
  startPlayer();
  runEvent(SystemActiveType.strengthen);
});

test('rewards go by the score of their day; only those of today are pointed out outside', () => {
  const { activityActiveData: data } = playerData;
  // Day 1 has 10 points and day 2 has 20: enough for tasks 1 and 2, not for the 50 of task 3. Task
  // 4 is taken, and task 5 needs nothing.
  data.setActiveData(EVENT, { dayScore: [10, 20], dayGets: [4], score: 30 });
  const { FINISH, NO_FINISH, GET_REWARD } = ActiveTaskStatus;
  expect(tasks.map(row => data.getActiveTaskStatus(EVENT, row))).toEqual([
    ...[FINISH, FINISH, NO_FINISH, GET_REWARD, FINISH],
  ]);
  // Task 5 is reached by its score, but day 3 lies after the current day 2, so it gives no dot.
  expect([1, 2, 3].map(day => data.checkDayActiveTaskRed(EVENT, day))).toEqual([true, true, false]);
  // With 2 and 4 taken, only the unreached task 3 is left today. Task 1 still waits, but on its
  // own day's page.
  data.setActiveData(EVENT, { dayScore: [10, 20], dayGets: [2, 4], score: 30 });
  expect([data.checkActiveRed(EVENT), data.checkDayActiveTaskRed(EVENT, 1)]).toEqual([false, true]);
});

test('an event counts for its own system, until it ends', () => {
  const { activityActiveData: data } = playerData;
  const isOpen = () =>
    [SystemActiveType.strengthen, SystemActiveType.fish].map(s => data.isActiveActivityOpen(s));
  expect(isOpen()).toEqual([true, false]);
  // The end itself no longer belongs to the event: at NOON the time left is 0.
  playerData.activityData.activityTimeMap.set(EVENT, NOON);
  expect(isOpen()).toEqual([false, false]);
});

test('each event is told of once a day, that of fishing not before 11', () => {
  const add = vi.spyOn(greetings, 'add').mockImplementation(() => {});
  const isTold = (hour: number, system: SystemActiveType, shown = '') => {
    // Hours count from NOON, so 10 gives two hours before it.
    const time = (NOON + (hour - 12) * 3600) * 1000;
    useClock({ wall: () => time, steady: () => time });
    runEvent(system);
    // Both keys are set each time, so nothing remains from an earlier call; an empty text means
    // never shown.
    for (const key of ['activeFish', 'activeEquip']) storage.set(key, shown);
    add.mockClear();
    new ActivityActiveCom().checkAllActive();
    return add.mock.calls.length > 0;
  };
  const { fish, strengthen } = SystemActiveType;
  expect([isTold(10, fish), isTold(11, fish), isTold(1, strengthen)]).toEqual([false, true, true]);
  // Shown an hour ago is too recent, a full day ago is not.
  expect([isTold(12, fish, String(NOON - 3600)), isTold(12, fish, String(NOON - DAY))]).toEqual([
    false,
    true,
  ]);
});
