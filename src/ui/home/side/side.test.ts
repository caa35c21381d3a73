/*
 * Plays the side of the home screen on a staged game: countdowns, red dots, the guard against
 * double presses, the drawers for surplus entries and the panel of the simplified mode. A new
 * stage is built before each test, with its own tables and a server clock that differs from the
 * device. The tests then change player data or send a notice, let the staged time run, and read
 * what the nodes show. The waiting times are chosen around the limits in the code, so changing a
 * delay there can call for a change here.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { Node } from '#engine/node';
import { storage } from '#engine/storage';
import { Label } from '#engine/ui/label';
import { syncServerClock } from '#startup/clock';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { RedPointType } from '#state/public-def/red-points';
import { sideButtons } from '#state/slots/side-buttons';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { type HomeStage, startHomeStage } from '#tests/home-stage';
import { SysSetItem } from '../../views/settings/sys-set-item';
import { hasEntryDot, showEntryDot } from './entry-dot';
import { callOut } from './entry-rail';

const HOUR = 3600;
const DAY = 24 * HOUR;

let stage: HomeStage;
let now: number;

// The spies sit on objects that outlive a single test, such as `sysData.sysFuncOpen`, so they have
// to be taken off again.
afterEach(() => {
  vi.restoreAllMocks();
});

beforeEach(async () => {
  stage = await startHomeStage();
  // The device is five hours late, and the server has told so.
  syncServerClock(getSecond() + 5 * HOUR);
  // Read after the clock is set, so that records built from it lie in server time; before that it
  // would be five hours behind.
  now = getSecond();
  stage.giveTables({
    sysShop: {
      idToGiftRef: new Map([
        [1, { id: 1, effectTime: HOUR }],
        [2, { id: 2, effectTime: 2 * HOUR }],
      ]),
      shopConRef: { firstRechargeCondition1: [[], [[101, 5]], []] },
      isRedTille: () => false,
      findByIdShopRef: () => undefined,
    },
  });
});

/**
 * An unknown name gives undefined despite the type, and the test fails where the entry is first
 * used.
 */
const button = (name: string) =>
  [...stage.view.activityList.entries, ...stage.view.rightNode.entries].find(entry => entry.name === name)!;

/** Seconds that pass at once. */
const wait = (seconds: number) => stage.play.clock.advance(seconds * 1000);

it('a button counts down, and is gone when its time is over', async () => {
  const { play, view } = stage;
  let timeLeft = 60;
  let title = '远航';
  const press = vi.fn();
  sideButtons.add({ 101: { press, timeLeft: () => timeLeft, title: () => title } });
  const entry = button('sailBtn');
  // Labels on inactive nodes are left out, so a hidden countdown doesn't show up among the texts.
  const texts = () =>
    entry.getComponentsInChildren(Label).flatMap(({ node, text }) => (node.active ? [text] : []));
  view.updateSecond();
  expect([entry.active, texts()]).toEqual([true, ['00:01:00', '远航']]);
  view.onclickOther(null, '101');
  expect(press).toHaveBeenCalledTimes(1);
  // An offer without end: the time left is above 0, so the entry stays, but it isn't finite, so
  // the countdown is hidden and the title remains.
  timeLeft = Number.POSITIVE_INFINITY;
  title = '启程';
  await play.run(1);
  expect(texts()).toEqual(['启程']);
  timeLeft = 0;
  await play.run(1);
  expect(entry.active).toBe(false);
});

describe('red dots', () => {
  // The notice gets 0.2 seconds to take effect before the dot is read.
  const dotOf = async (entry: Node, type: RedPointType) => {
    overallEventTarget.emit('UpdateRedPoint', { type });
    await stage.play.run(0.2);
    return hasEntryDot(entry);
  };

  it.each([
    ['a day whose condition is open', [1, 1, 3], 0, false],
    ['the same a day later', [1, 1, 3], DAY, false],
    ['nothing bought', [0], DAY, false],
    ['the third day on the first', [1, 1], 0, false],
    ['the third day in its time', [1, 1], 2 * DAY, true],
  ])('of the first charge: %s', async (_what, state, later, isRed) => {
    // The first value of `state` lands at index 2 of the record and the claimed days follow: [1,
    // 1, 3] means that days 1 and 3 are claimed.
    stage.role.shouchong = [1, now, ...state];
    wait(later);
    expect(await dotOf(button('shouchongBtn'), RedPointType.shouchong)).toBe(isRed);
  });

  it('of the growth path: tasks and free gifts of this week, and stages of rewards', async () => {
    // Task and gift share the number of their day, so one row serves both tables.
    const row = (day: number) => [day, [{ taskId: day, id: day }]] as const;
    stage.giveTables({
      sysOpenActivity: {
        totalDayNum: 21,
        dayToActivityTask: new Map([row(1), row(2)]),
        dayToFreeActivityGiftRef: new Map([row(1), row(2), row(15)]),
        openActivityTaskRef: new Map([[1, { type: 1 }]]),
        openActivityRewardRef: [{ id: 5, day: [1, 7], condit: 1 }],
      },
    });
    const { view } = stage;
    view.nextDayClock();
    const dot = () => dotOf(button('kaifuBtn'), RedPointType.kaifu);
    // No task is claimable yet; the free gift of day 1, which isn't in `kaifuGiftPack`, lights the
    // dot.
    expect(await dot()).toBe(true);
    playerData.kaifuGiftPack = { 1: 1 };
    expect(await dot()).toBe(false);
    // The second day has not come yet.
    playerData.chongchiGiftPack = { 2: 1 };
    expect(await dot()).toBe(false);
    // State 2 isn't claimable, but the task counts as finished. That makes 1, which meets the
    // `condit` of stage 5, and day 1 lies within its days 1 to 7.
    playerData.chongchiGiftPack = { 1: 2 };
    expect(await dot()).toBe(true);
    playerData.chongchiRewards = [5];
    expect(await dot()).toBe(false);
    // Weeks of every timer in the game would take longer than the test has.
    syncServerClock(getSecond() + 14 * DAY);
    // Day 15 opens the third week, whose free gift hasn't been taken. Stage 5 ended on day 7 and
    // plays no part.
    expect(await dot()).toBe(true);
    syncServerClock(getSecond() + 7 * DAY);
    playerData.kaifuGiftPack = {};
    expect(await dot()).toBe(false);
  });

  it.each([
    [0, 0, false, true],
    [1, 0, false, false],
    [1, 0, true, true],
    [1, 1, true, false],
  ])(
    'of idle rewards: %i free and %i paid claims used, month card: %s',
    async (free, month, hasCard, isRed) => {
      stage.give({ activityRechargeData: { hasCard: () => hasCard } });
      // Marks the reward as looked at. Otherwise that alone would light the dot, and the counts of
      // claims would make no difference.
      storage.set('time_reward_red', '1');
      playerData.cycle.updateData(CycleOperType.Day0_free_guaji_reward, free);
      playerData.cycle.updateData(CycleOperType.Day0_month_guaji_reward, month);
      tellRed(RedPointType.homeEnter);
      await stage.play.run(0.2);
      expect(hasEntryDot(button('outboardItem'))).toBe(isRed);
    },
  );

  it('notices of the shop look at the wild boss too', async () => {
    stage.give({ wildBossData: { checkSoloBossRedCondition: () => true } });
    expect(await dotOf(button('wildBossBtn'), RedPointType.shop)).toBe(true);
  });
});

it('reviewers of the host do not see the way to idle rewards', () => {
  // With each function reported as open, `isReview` is the one thing that differs between the two
  // calls.
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValue(true);
  const isThere = (isReview: boolean) => {
    playerData.isReview = isReview;
    stage.view.updateSecond();
    return button('outboardItem').active;
  };
  expect([isThere(true), isThere(false)]).toEqual([false, true]);
});

it('a second press within a tenth of a second is a slip, unless the first has had its effect', async () => {
  const goHome = vi.spyOn(sysData.sysFuncOpen, 'goHome').mockImplementation(() => {});
  const press = async (...codes: string[]) => {
    goHome.mockClear();
    for (const code of codes) stage.view.onclickOther(null, code);
    // Longer than the 0.1 seconds of the guard, so one call of `press` can't swallow the first
    // press of the next.
    await stage.play.run(0.2);
    return goHome.mock.calls.length;
  };
  // Code 31 isn't among the free ones, so its second press is dropped; code 1 is free, and both
  // presses count.
  expect([await press('31', '31'), await press('31'), await press('1', '1')]).toEqual([1, 1, 2]);
});

it('what does not fit into one column waits behind a button, which tells of dots there and folds by itself', async () => {
  const { rightNode } = stage.view;
  const { first, extension, openBtn, hideBtn } = rightNode;
  const shown = (part: Node) => part.children.filter(({ active }) => active).length;
  for (const entry of rightNode.entries) entry.active = true;
  await stage.play.run(0.1);
  const room = shown(first);
  expect([openBtn.active, extension.active, room <= 6]).toEqual([true, false, true]);
  rightNode.onclickBotton(null, '1');
  await stage.play.run(0.1);
  expect([openBtn.active, hideBtn.active, extension.active]).toEqual([false, true, true]);
  // The one above the number of active entries is `hideBtn`, which is on show while the drawer is
  // unfolded.
  expect(shown(first) + shown(extension)).toBe(rightNode.entries.filter(({ active }) => active).length + 1);
  await stage.play.run(9);
  // Starts the time afresh: 9 seconds later the drawer is still unfolded, although 18 have passed
  // since it was opened, and 11 seconds after the reset it has folded.
  rightNode.resetCloseExEnterTimer();
  await stage.play.run(9);
  expect(extension.active).toBe(true);
  await stage.play.run(2);
  expect([extension.active, openBtn.active]).toEqual([false, true]);
  const { activityList } = stage.view;
  for (const entry of activityList.entries) entry.active = true;
  // Both are told to unfold, one after the other. Unfolding the second folds the first, so just
  // the right one stays open.
  for (const drawer of [activityList, rightNode]) drawer.onclickBotton(null, '1');
  await stage.play.run(0.1);
  expect([activityList.extension.active, extension.active]).toEqual([false, true]);
  // Two entries fit into the column, so neither the drawer nor its button is needed.
  for (const entry of rightNode.entries.slice(2)) entry.active = false;
  await stage.play.run(0.1);
  expect([openBtn.active, shown(first)]).toEqual([false, 2]);
});

it('what has news comes out of the drawer while another screen lies over this one, never under a finger', async () => {
  const { play, view } = stage;
  const { first, extension, entries } = view.rightNode;
  for (const entry of entries) entry.active = true;
  await play.run(5);
  const waiting = extension.children.find(entry => !hasEntryDot(entry))!;
  showEntryDot(waiting, true);
  await play.run(1);
  // The home screen is in view, so an entry with news keeps its place, where a press may be about
  // to land.
  expect(waiting.parent).toBe(extension);
  // Whoever is led to an entry finds it.
  const called = extension.children.find(entry => entry !== waiting)!;
  callOut(called);
  await play.run(1);
  expect([called.parent, called.activeInScene]).toEqual([first, true]);
  // Makes the home screen invisible, as it is when another screen covers it; now entries may
  // change places.
  view.node.opacity = 0;
  // Leaves a single entry with news, so that no other one competes for a place in the column.
  for (const entry of entries) showEntryDot(entry, entry === waiting);
  await play.run(1);
  expect(waiting.parent).toBe(first);
});

it('the simplified mode follows what is chosen in the settings', async () => {
  const { play, view } = stage;
  // The switch on the home screen and the player's state are read as a pair, because a change made
  // in either place has to reach both.
  const modes = () => [view.toggle!.checked, playerData.isCloseEffect];
  await play.tap('toxiang');
  await play.tap('设置');
  await play.until(() => play.find('set_main_view/系统') !== undefined, 'the settings are open');
  await play.tap('set_main_view/系统');
  expect(modes()).toEqual([false, false]);
  // Rows are found by position: the fourth one switches the simplified mode, so a new row above it
  // would shift this index.
  const row = play.find('set_main_view')!.getComponentsInChildren(SysSetItem)[3]!;
  row.onSwapSet();
  expect(modes()).toEqual([true, true]);
  stage.info.onClickSelectJJ();
  expect(modes()).toEqual([false, false]);
});

it('the panel of the simplified mode slides out and folds after a while', async () => {
  const { view } = stage;
  view.onClickExpland();
  // Comes while the panel is still sliding and is ignored; if it counted, the panel would fold
  // again.
  view.onClickExpland();
  await stage.play.run(0.5);
  expect([view.simpleMode.isExpland, view.jjmsNode!.x, view.jjdiKuang!.active]).toEqual([true, 0, true]);
  // The panel is out after 0.4 seconds, waits 10 and needs 0.4 to fold, 10.8 in all; 0.5 + 10.5 =
  // 11 seconds have passed by now.
  await stage.play.run(10.5);
  expect([view.simpleMode.isExpland, view.jjmsNode!.x, view.jjdiKuang!.active]).toEqual([false, -162, false]);
  // Folded by the player, it stays so.
  for (let i = 0; i < 2; i++) {
    view.onClickExpland();
    await stage.play.run(0.5);
  }
  // Folding by hand has to cancel the timer. If it were still running, it would call `slide` on
  // the folded panel and bring it out again.
  await stage.play.run(10.5);
  expect(view.simpleMode.isExpland).toBe(false);
});
