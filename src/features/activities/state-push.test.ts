/*
 * Tests how pushes about activities are kept and passed on. A made-up kind and a replaced `emit`
 * both write to the shared list `events`, so that one comparison checks what was told and in which
 * order. `beforeEach` renews the list, the records and the spies, and `run` then sets up activity
 * 7 with a chosen model. `afterEach` takes the tables away again, which the push before the tables
 * relies on.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type ActivityKind, activityKinds } from '#state/activities';
import type { OverallEventType } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { takeActivityNotice, takeActivityState } from './state-push';

const ID = 7;
const { DAILY_ACCUMULATION, DAILY_SIGNIN, SIGN_FUND } = ACTIVITY_MODE_TYPE;

let events: unknown[];

const kind: ActivityKind = {
  page: 'view/some/page',
  // Fills what a pushed record lacks: `{"day":3}` gets its empty `rewards` from here.
  blank: () => ({ day: 0, rewards: [] }),
  // `isKept` compares by identity, so it is true only if the very object the kind receives is
  // already in `playerData`.
  recordCame: ({ redPoint }, record) =>
    events.push('kind', { ...record, redPoint, isKept: playerData.actAlchemyData[ID] === record }),
  noticeCame: (actId, notice) => events.push('kind', actId, notice),
};

beforeEach(() => {
  events = [];
  playerData.actAlchemyData = {};
  // One that nobody sees has no page.
  vi.spyOn(activityKinds, 'get').mockImplementation(model => (model === SIGN_FUND ? {} : kind));
  vi.spyOn(overallEventTarget, 'emit').mockImplementation((event: OverallEventType, ...values: unknown[]) => {
    events.push(event, ...values);
  });
});

afterEach(() => {
  vi.restoreAllMocks();
  // Restoring the mocks undoes the spies only; what `run` assigned has to be deleted by hand.
  for (const name of ['sysActivity', 'activityData']) {
    Reflect.deleteProperty(sysData, name);
    Reflect.deleteProperty(playerData, name);
  }
});

function run(modelId: number) {
  // The dot starts at 0, so a 1 that the kind sees must have come with the push.
  const activityMap = new Map([[ID, { actType: modelId, redPoint: 0 }]]);
  Object.assign(sysData, { sysActivity: { activityConfigs: new Map([[ID, { modelId }]]) } });
  Object.assign(playerData, { activityData: { activityMap } });
}

test.each([0, 1])('a new record with dot %i is kept before the kind and the views hear of it', redpoint => {
  run(DAILY_ACCUMULATION);
  takeActivityState({ activityId: ID, data: '{"day":3}', redpoint });
  // What it lacks is empty.
  expect(playerData.actAlchemyData).toEqual({ [ID]: { day: 3, rewards: [] } });
  const toKind = ['kind', { day: 3, rewards: [], redPoint: redpoint, isKept: true }];
  const toViews = ['ActivityRecordChange', ID, 'UpdateRedPoint', { type: RedPointType.activity }];
  expect(events).toEqual([...toKind, ...toViews]);
});

test('a notice reaches the kind first, and the views even if no kind takes it', () => {
  const notice = { activityId: ID, msg: '{"opt":1}' };
  run(DAILY_SIGNIN);
  takeActivityNotice(notice);
  run(SIGN_FUND);
  takeActivityNotice(notice);
  const toViews = ['PushActivityDetail', notice];
  // The first notice gives the kind's entry and then that of the views. The second, under
  // `SIGN_FUND`, gives only that of the views, hence `toViews` twice.
  expect(events).toEqual(['kind', ID, { opt: 1 }, ...toViews, ...toViews]);
});

test('kinds whose records are asked for, broken texts, unknown activities and a push before the tables change nothing', () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  const push = { activityId: ID, data: '{"day":3}', redpoint: 1 };
  takeActivityState(push);
  run(DAILY_SIGNIN);
  takeActivityState(push);
  run(DAILY_ACCUMULATION);
  takeActivityState({ ...push, activityId: 8 });
  takeActivityState({ ...push, data: '{"day' });
  // An empty text and one cut short both yield no notice, so not even the views are told.
  takeActivityNotice({ activityId: ID, msg: '' });
  takeActivityNotice({ activityId: ID, msg: '{"opt' });
  expect([playerData.actAlchemyData, events]).toEqual([{}, []]);
  // One warning is for the push before the tables, the other for activity 8; a kind whose records
  // aren't pushed is passed over in silence.
  expect(console.warn).toHaveBeenCalledTimes(2);
});
