import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { overallEventTarget } from '#state/overall-event-target';
import type { OverallEventType } from '#state/overall-event-type';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { takeActivityState } from './state-push';

const { DAILY_ACCUMULATION, ACCUMULATION_RECHARGE, EXQUISITE_TREASURE, BOBO_ADVENTURE, RANK } =
  ACTIVITY_MODE_TYPE;
const ID = 7;
const RALLY = 20;

let events: unknown[];

beforeEach(() => {
  events = [];
  playerData.actAlchemyData = {};
  vi.spyOn(overallEventTarget, 'emit').mockImplementation((event: OverallEventType, ...values: unknown[]) => {
    events.push(event, ...values);
  });
});

afterEach(() => {
  vi.restoreAllMocks();
  for (const name of ['sysActivity', 'activityData']) {
    Reflect.deleteProperty(sysData, name);
    Reflect.deleteProperty(playerData, name);
  }
});

function run(modelId: number) {
  const activityMap = new Map([
    [ID, { actType: modelId, redPoint: 0 }],
    [RALLY, { actType: ACTIVITY_MODE_TYPE.ALCHEMICAL_RALLY, redPoint: 0 }],
  ]);
  Object.assign(sysData, { sysActivity: { activityConfigs: new Map([[ID, { modelId }]]) } });
  Object.assign(playerData, { activityData: { activityMap } });
  return activityMap;
}

const dot = (actId: number) => ['UpdateRedPoint', { type: RedPointType.activity, red: true, actId }];
const LUCKY_BAGS = ['ActivityExquisiteLuckyBagRefresh', 'ActivityExquisiteLuckyBagItemRefresh'];

test.each([
  { modelId: DAILY_ACCUMULATION, redpoint: 1, told: [...dot(RALLY), 'ActivityDailyAccmulationRefresh'] },
  { modelId: ACCUMULATION_RECHARGE, redpoint: 0, told: ['ActivityDailyAccmulationRefresh'] },
  { modelId: EXQUISITE_TREASURE, redpoint: 0, told: [...dot(ID), ...LUCKY_BAGS] },
  { modelId: BOBO_ADVENTURE, redpoint: 0, told: ['MinigameDataUpdate'] },
])('a new state of model $modelId, dot $redpoint, is kept and told', ({ modelId, redpoint, told }) => {
  const running = run(modelId);
  takeActivityState({ activityId: ID, data: '{"day":3}', redpoint });
  expect(playerData.actAlchemyData).toEqual({ [ID]: { day: 3 } });
  expect(running.get(ID)?.redPoint).toBe(redpoint);
  expect(events).toEqual(told);
});

test('other models, unknown activities and a push before the tables are there change nothing', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const push = { activityId: ID, data: '{"day":3}', redpoint: 1 };
  takeActivityState(push);
  run(RANK);
  takeActivityState(push);
  takeActivityState({ ...push, activityId: 8 });
  expect([playerData.actAlchemyData, events]).toEqual([{}, []]);
  expect(warn).toHaveBeenCalledTimes(2);
});
