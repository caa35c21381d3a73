/*
 * Checks which entrances the home screen shows, when they carry a red dot, when they end and where
 * they lead. Some tests ask the rules and `homeEnterData` directly; others put rows into the first
 * level, call `updateHomeEnter` and let the stage run, so that timers, events and taps do the
 * work. Fake holders given to the stage stand for the player's data, and end times are counted
 * from `now`. A changed holder tells nobody by itself: a dot follows only after an event or the
 * regular check.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { Label } from '#engine/ui/label';
import { type ActivityKinds, activityKind, activityKinds } from '#state/activities';
import { feature, plugIn } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, type FunctionOpenId as Id } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { entrances } from '#state/slots/entrances';
import { sysData } from '#state/sys-data';
import { onGoHome } from '#state/tables/function-screens';
import type { EntranceRow } from '#state/tables/sys-func-open';
import { MET, UNMET } from '#state/testing/stage';
import { getSecond, getServerOpenDay } from '#state/utils';
import { type HomeStage, startHomeStage } from '#tests/home-stage';
import { viewManage } from '../../views/view-manage';
import { hasEntryDot } from '../side/entry-dot';
import { shownEntrances } from './entrance-rules';
import { HomeEnterItem } from './home-enter-item';
import type { HomeEnterLevel3View } from './home-enter-level3-view';

// As if their features were there.
for (const kind of [4, 7, 11, 99])
  if (!activityKind(kind)) activityKinds.add({ [kind]: { page: 'view/somePage' } } as ActivityKinds);

let stage: HomeStage;
/**
 * In seconds, taken anew for each test once its stage has started.
 */
let now: number;
const data = () => playerData.homeEnterData;

/** Of the first level. */
const groupNode = () => data().homeEnterMap.get(2)!.node;

const row = (fields: Partial<EntranceRow>): EntranceRow => ({
  id: 1,
  name: '',
  icon: '',
  weight: [],
  ...fields,
});
/**
 * The id is always 7, the key under which the tests put it into `activityMap`; the kind decides
 * which rule for dots applies.
 */
const activity = (actType: number, redPoint = 0) => ({ actId: 7, actType, redPoint });

afterEach(() => {
  // Spies sit on the shared `sysData`, so they would otherwise reach into the next test.
  vi.restoreAllMocks();
});

beforeEach(async () => {
  stage = await startHomeStage();
  // The free gifts of the day are taken.
  Object.assign(playerData.activityRechargeData, { dayReward: 1, monthSignInfo: { isSigned: 1 } });
  // The 2 equals the `quotaNumber` below, so this limit is used up and gives no dot of its own.
  playerData.shop.replaceAll({ buyLimit: { 460001: 2 } });
  now = getSecond();
  stage.giveTables({
    sysShop: {
      idToGiftRef: new Map([10, 36_005].map(id => [id, { id, effectTime: 100 }])),
      // The voucher cases further down are measured against this quota: a count of 1 leaves
      // something to take, a count of 2 does not.
      findByIdShopRef: () => ({ quotaNumber: 2, amount: 0 }),
      isRedTille: () => true,
    },
  });
  // The one that is always red has had its time.
  vi.spyOn(sysData.sysFuncOpen, 'isFuncOpenHomeEnter').mockImplementation(
    id => id !== Functions.SPECIAL_OFFER,
  );
});

describe('an entrance', () => {
  // The bare row has neither function nor activity, so it is shown only if `hasScreen(0)` holds.
  // With `[6, 7]` the first running activity is 7; with `[6]` none is found, which yields 0 and
  // hides the entrance. The group has an open row of its own but no children.
  it.each<[string, Partial<EntranceRow>, boolean]>([
    ['without any gate', {}, true],
    ['for an activity that runs', { activity: [6, 7] }, true],
    ['for one that does not', { activity: [6] }, false],
    ['whose purpose is fulfilled', { close: [MET] }, false],
    ['whose purpose is not', { close: [UNMET] }, true],
    ['of a group with nothing in it', { type: 0, id: 999 }, false],
  ])('%s', (_what, fields, isShown) => {
    // Kind 4 is sure to be registered by the loop at the top; an unknown kind would hide the
    // entrance even while its activity runs.
    stage.give({ activityData: { activityMap: new Map([[7, activity(4)]]), activityTimeMap: new Map() } });
    expect(shownEntrances([row(fields)], 1)).toHaveLength(Number(isShown));
  });

  it('stays hidden as long as its feature is missing', () => {
    // Function 1 is open but has no screen, so its row must drop out.
    const hasScreen = vi.spyOn(sysData.sysFuncOpen, 'hasScreen').mockImplementation(id => id === 2);
    const rows = [row({ function: 1 as Id }), row({ function: 2 as Id })];
    expect(shownEntrances(rows, 1)).toEqual([rows[1]]);
    hasScreen.mockRestore();
  });

  it('stands in the order of its weight, and two of the second level are not for reviewers', () => {
    // The weights are 9, 8, 7 and 6 for the ids 1 to 4, and the lowest stands first.
    const rows = [1, 2, 3, 4].map(id => row({ id, weight: [[1, 10 - id]] }));
    const ids = () => shownEntrances(rows, 2).map(({ id }) => id);
    expect(ids()).toEqual([4, 3, 2, 1]);
    // Ids 1 and 4 vanish because level 2 is asked for; on another level the review changes
    // nothing.
    playerData.isReview = true;
    expect(ids()).toEqual([3, 2]);
  });
});

describe('red dots', () => {
  // `SPECIAL_OFFER` is closed by the spy in `beforeEach` and still counts as red here: asking for
  // a dot does not ask whether the entrance is open.
  it.each<[Id, object, boolean]>([
    [Functions.SUMMON, { summonData: { checkAllSummonRed: () => true } }, true],
    [Functions.SHOP, {}, true],
    [Functions.SEQUENCE_GIFTS, { sequenceGiftData: { getAllGroupGiftRedPoint: () => true } }, true],
    [Functions.SPECIAL_OFFER, {}, true],
    [Functions.NEVER_RED, {}, false],
    [Functions.DAILY_VOUCHER, { shop: { getBuyLimit: () => 1 } }, true],
    [Functions.DAILY_VOUCHER, { shop: { getBuyLimit: () => 2 } }, false],
  ])('of function %i', (id, holders, isRed) => {
    stage.give(holders as Record<string, object>);
    expect(data().checkRedByFunctionId(id)).toBe(isRed);
  });

  it('of the fund look at the second one after a week', () => {
    const asked: number[] = [];
    // `push` returns the new length; what counts is the recorded id.
    stage.give({ activityRechargeData: { checkFundRed: (id: number) => asked.push(id) } });
    for (const day of [7, 8]) {
      // Moves the clock in milliseconds by the days still lacking, so the second round adds
      // exactly one day.
      stage.play.clock.advance((day - getServerOpenDay()) * 86_400_000);
      data().checkRedByFunctionId(Functions.GROWTH_FUND);
    }
    expect(asked).toEqual([20_001, 20_002]);
  });

  // The first case relies on the activity's own `redPoint`; in the second that is 0 and the dot
  // comes from `actSailData`.
  it.each([
    ['the flag', activity(99, 1), {}, true],
    ['a gift of the sprint', activity(11), { actSailData: { resHas: () => ({ red: 1 }) } }, true],
  ])('of activities: %s', (_what, running, holders, isRed) => {
    stage.give({
      ...holders,
      activityData: { activityMap: new Map([[7, running]]), activityTimeMap: new Map() },
    });
    expect(data().checkRedByActivityId(7)).toBe(isRed);
    expect(data().checkRedByActivityId(8)).toBe(false);
    // Activity 8 does not run, so the entrance is judged by 7, the first of its list that does.
    expect(data().checkSubEnterRed([row({ activity: [8, 7] })])).toBe(isRed);
  });
});

it('an entrance ends at its time, with what follows from it, and may have its own picture and name', () => {
  const [functionId, ended] = [Functions.NEVER_RED, vi.fn()];
  entrances.add({
    [functionId]: { endsAt: () => now + 100, ended, picture: () => 'emoji/fox', title: () => '预告' },
  });
  const data = playerData.homeEnterData;
  const end = data.getHomeEnterFunctionEndTime(functionId);
  // The callback is called by hand; no time passes in this test.
  end.timeEndCallback?.();
  expect([end.endTime, ended.mock.calls.length]).toEqual([now + 100, 1]);
  expect(data.getHomeEnterFunctionEndTime(Functions.SHOP)).toEqual({ endTime: 0, timeEndCallback: null });
  expect(data.needChangeIconFunction).toContain(functionId);
  const label = stage.info.player.playerName.node.addComponent(Label);
  // The shop has no title of its own, so the second call must leave the label alone.
  for (const one of [functionId, Functions.SHOP]) data.getFunctionName(label, row({ function: one }));
  expect(label.text).toBe('预告');
  // From here on the entrance yields no picture, and the icon of the row has to show. If the
  // earlier fox still won, both frames below would be the same.
  entrances.add({ [functionId]: { picture: () => undefined } });
  stage.view.homeEnterManager.updateHomeEnter();
  const [button] = data.homeEnterMap.values();
  const pictureOf = (icon: string) => {
    button!.init(row({ function: functionId, icon }), 1);
    return button!.icon.frame;
  };
  expect(pictureOf('emoji/fox')).not.toBe(pictureOf('emoji/wrapped-gift'));

  stage.give({ activityData: { activityMap: new Map([[7, 1]]), activityTimeMap: new Map([[7, 123]]) } });
  // A fulfilled `close` hides an entrance, yet its end time can still be asked.
  const closed = row({ activity: [7], close: [MET] });
  expect(data.getHomeEnterEndTime(closed)).toEqual({ endTime: 123, timeEndCallback: null });
  expect(data.getHomeEnterEndTime(row({ activity: [8] }))).toBeUndefined();
});

it('an offer whose entrance is gone at its end is ended all the same', async () => {
  const { play } = stage;
  // Removes the spies of `beforeEach`, so that the openness of a function is really worked out,
  // with `IsOpenFunction` as the one answer given.
  vi.restoreAllMocks();
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValue(true);
  const [functionId, ended] = [Functions.NEVER_RED, vi.fn()];
  // The entrance hides itself as soon as the offer is over, so its button is gone at the very
  // moment when `ended` is due.
  entrances.add({ [functionId]: { isShown: isOver => !isOver, endsAt: () => now + 3, ended } });
  // An entrance without an activity is shown only if its function has a screen; an empty one will
  // do.
  onGoHome(functionId, () => {});
  vi.spyOn(sysData.sysFuncOpen, 'mainOpen1Ref', 'get').mockReturnValue([
    row({ id: 5, icon: 'emoji/fox', function: functionId }),
  ]);
  stage.view.homeEnterManager.updateHomeEnter();
  // Two seconds fall short of the end at three; the next run goes well past it.
  await play.run(2);
  expect([ended.mock.calls.length, data().homeEnterMap.has(5)]).toEqual([0, true]);
  await play.run(3);
  expect([ended.mock.calls.length, data().homeEnterMap.has(5)]).toEqual([1, false]);
});

it('leads from a group over its entrances to a page, and tells of dots on the way', async () => {
  const { play } = stage;
  // Whatever page is chosen, this view is loaded, which is why its name is expected at the end.
  vi.spyOn(sysData.sysFuncOpen, 'getViewPath').mockReturnValue('view/systemNoticeView');
  stage.give({ totalRechargeData: { checkTotalRechargeRed: () => true } });
  stage.view.homeEnterManager.updateHomeEnter();
  stage.view.rightNode.unfold(true);
  await play.run(0.3);
  const group = groupNode();
  // The dot belongs to an entrance further down and has to climb to the group.
  expect(hasEntryDot(group)).toBe(true);
  await play.tap(group);
  await play.run(0.5);
  expect(play.views()).toEqual(['homeView', 'home_enter_level2']);
  expect(play.find('home_enter_level2/moveNode')).toMatchObject({ x: 0 });

  stage.give({ totalRechargeData: { checkTotalRechargeRed: () => false } });
  // Replacing the holder alone changes no dot; this makes the buttons look again.
  playerData.redData.updateRed(RedPointType.totalRecharge, 0);
  await play.run(0.1);
  const buttons = play.find('home_enter_level2')!.getComponentsInChildren(HomeEnterItem);
  expect([hasEntryDot(group), buttons.some(({ node }) => hasEntryDot(node))]).toEqual([false, false]);

  await play.tap('成长');
  await play.until(() => play.views().includes('homeEnterLevel3View'), 'the pages are there');
  // Worked out by the same rule as the panel uses, so the test does not depend on names in the
  // table.
  const pages = shownEntrances(sysData.sysFuncOpen.getHomeEnterLevel3ByType(22), 3);
  const panel = viewManage.getViewByName<HomeEnterLevel3View>('HomeEnterLevel3View')!;
  expect(panel.title.text).toBe(pages[0]!.name);
  await play.tap(pages[1]!.name);
  await play.run(0.3);
  expect(panel.title.text).toBe(pages[1]!.name);
  // Changing pages must leave one page in the panel, not two.
  expect(panel.content.children.map(({ name }) => name)).toEqual(['systemNoticeView']);
});

it('a feature brings its screen and its red point, and need not say when that changes', async () => {
  const { play } = stage;
  let waits = true;
  const open = vi.fn();
  plugIn(feature({ dots: { [Functions.MONTH_CARD]: () => waits }, opens: { [Functions.MONTH_CARD]: open } }));
  vi.spyOn(sysData.sysFuncOpen, 'mainOpen1Ref', 'get').mockReturnValue([
    row({ id: 5, name: '月卡', icon: 'emoji/fox', function: Functions.MONTH_CARD }),
  ]);
  stage.view.homeEnterManager.updateHomeEnter();
  stage.view.rightNode.unfold(true);
  await play.run(0.3);
  const { node } = data().homeEnterMap.get(5)!;
  expect(hasEntryDot(node)).toBe(true);
  await play.tap(node);
  expect(open).toHaveBeenCalledTimes(1);
  // Only the variable changes and no event is sent. The check every 3 seconds in `keepDotsRight`
  // has to notice it, hence the 3.1 seconds.
  waits = false;
  await play.run(3.1);
  expect(hasEntryDot(node)).toBe(false);
});

it('tells once of an offer that is over, however long it stays on the list', async () => {
  const { play } = stage;
  // The activity stays in `activityMap` after its end, so the entrance remains listed and could
  // report its end again and again.
  stage.give({
    activityData: { activityMap: new Map([[7, activity(4)]]), activityTimeMap: new Map([[7, now + 3]]) },
  });
  vi.spyOn(sysData.sysFuncOpen, 'mainOpen1Ref', 'get').mockReturnValue([
    row({ id: 5, icon: 'emoji/fox', activity: [7] }),
  ]);
  stage.view.homeEnterManager.updateHomeEnter();
  const updates = vi.fn();
  overallEventTarget.on('HomeEnterUpdate', updates);
  await play.run(2);
  expect(updates).not.toHaveBeenCalled();
  // Seven seconds in all, four beyond the end, leave time for a repeated report to be counted.
  await play.run(5);
  // The event target is shared by the whole program, so the listener has to be taken off again.
  overallEventTarget.off('HomeEnterUpdate', updates);
  expect(updates).toHaveBeenCalledTimes(1);
});

it('looks at its dots again when one of the kinds that concern it changes', async () => {
  const { play } = stage;
  stage.view.homeEnterManager.updateHomeEnter();
  await play.run(0.3);
  const group = groupNode();
  expect(hasEntryDot(group)).toBe(false);
  stage.give({ totalRechargeData: { checkTotalRechargeRed: () => true } });
  // Mail does not concern this group, so it keeps its old state although the recharge is red by
  // now. The runs stay below the 3 seconds of the regular check, which would otherwise bring the
  // dot by itself.
  playerData.redData.updateRed(RedPointType.mail, 1);
  await play.run(0.3);
  expect(hasEntryDot(group)).toBe(false);
  playerData.redData.updateRed(RedPointType.totalRecharge, 1);
  await play.run(0.3);
  expect(hasEntryDot(group)).toBe(true);
});
