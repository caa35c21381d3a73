/*
 * Puts hand-made rows into `SysFuncOpen` and asks which functions are open, which entrances the
 * home screen shows and what a tap opens. The stage records tips and views instead of showing
 * them, and the tests compare those records. Before each test the player is put back to level 10,
 * main task 7 and the fifth day of the server. Conditions are lists that begin with their kind:
 * 103 asks for the player's level, 102 for the main-line task.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { resources } from '#engine/bundles';
import { game } from '#engine/game';
import { browserHost } from '#host/browser';
import { useHost } from '#host/current';
import { DAY } from '#startup/game-calendar';
import { playerData } from '../player-data';
import { CycleOperType } from '../public-def/counters';
import { Functions } from '../public-def/functions';
import { TaskConditionType } from '../public-def/tasks';
import { entrances } from '../slots/entrances';
import { MET, NOON, put, putTables, startStage, UNMET } from '../testing/stage';
import { setServerOpenTime } from '../utils/server-time';
import type { Configuration } from './configuration';
import { onGoHome } from './function-screens';
import { type EntranceRow, type FunctionOpenRow, SysFuncOpen } from './sys-func-open';

let stage: ReturnType<typeof startStage>;
let level = 10;
let task: { taskid: number } | undefined;

/**
 * The rows may be partial, as a test fills in only the fields that it is about. The same entrances
 * serve as the first and the third level, so one list does for the buttons and for the panel of a
 * group.
 */
function functions(rows: Partial<FunctionOpenRow>[], entrances: Partial<EntranceRow>[] = []): SysFuncOpen {
  const none: never[] = [];
  const tables = {
    FunctionOpenRef: rows,
    mainOpen1Ref: entrances,
    mainOpen2Ref: none,
    mainOpen3Ref: entrances,
  };
  return new SysFuncOpen(tables as unknown as Configuration);
}

beforeEach(() => {
  stage = startStage();
  stage.login();
  // The opening day itself counts as the first, so four days back makes this day 5.
  setServerOpenTime(NOON - 4 * DAY);
  level = 10;
  task = { taskid: 7 };
  playerData.isReview = false;
  // Progress by kind of condition, for kinds without a rule of their own; a kind that is not
  // listed has 0.
  const progress: Record<number, number> = { 101: 10_005, 104: 900, 109: 6, 112: 3, 203: 50 };
  put({
    role: {
      _roleData: {
        // A getter, so that the role follows the variable even when it changes after `put`.
        get level() {
          return level;
        },
        boxLevel: 0,
      },
      getTaskConditions: (kind: number) => progress[kind] ?? 0,
      getMainTask: () => task,
      // Counts both ends: from task 7 to task 9 there are 3 to do, and to task 5 there are none.
      needFinishNumTask: (from: number, to: number) => Math.max(0, to + 1 - from),
    },
    guild: { guilddata: { level: 3 }, isguild: { guildId: 9 } },
    homeData: { getDepth: () => 20 },
    bag: { getAmount: (id: number) => (id === 1003 ? 5 : 0) },
    activityData: { activityMap: new Map([[77, {}]]) },
  });
});
afterEach(() => {
  vi.restoreAllMocks();
  useHost(browserHost());
});

describe('conditions', () => {
  const Kind = TaskConditionType;
  // Each pair lies on both sides of the limit. For items the direction is reversed: with 5 held, a
  // limit of 5 holds and 4 fails. The last case shows that 900 is the target and the 9999 before
  // it is ignored.
  it.each([
    ['stage passed', [Kind.value_stagePass, 10_005], [Kind.value_stagePass, 10_006]],
    ['wing cost', [Kind.total_wing_cost, 50], [Kind.total_wing_cost, 51]],
    ['server day', [Kind.system_open_day, 5], [Kind.system_open_day, 6]],
    ['level', [Kind.value_playerLevel, 10], [Kind.value_playerLevel, 11]],
    ['main-line task', [Kind.value_mainlineTask, 6], [Kind.value_mainlineTask, 7]],
    ['guild level', [Kind.value_guildLevel, 3], [Kind.value_guildLevel, 4]],
    ['mine depth', [Kind.value_homeResLevel, 20], [Kind.value_homeResLevel, 21]],
    ['recharge', [Kind.value_rechargeTotal, 6], [Kind.value_rechargeTotal, 7]],
    ['box level, 1 when unset', [Kind.value_boxLevel, 1], [Kind.value_boxLevel, 2]],
    ['few items left', [Kind.system_item_less, 1003, 5], [Kind.system_item_less, 1003, 4]],
    ['running activity', [Kind.value_activity_active, 77], [Kind.value_activity_active, 78]],
    ['trial copy', [Kind.value_copyTrialPass, 3], [Kind.value_copyTrialPass, 4]],
    [
      'any other kind, by its last value',
      [Kind.value_fightScore, 9999, 900],
      [Kind.value_fightScore, 0, 901],
    ],
  ])('%s', (_, holds, fails) => {
    const rules = functions([]);
    expect(rules.handleOpenType(holds, holds[0]!)).toBe(true);
    expect(rules.handleOpenType(fails, fails[0]!)).toBe(false);
  });

  it('needs a guild for its level', () => {
    // Guild data may still be there after the id is gone, so the id decides. In the second half
    // the data is missing, and then even level 0 is not reached.
    put({ guild: { guilddata: { level: 3 }, isguild: { guildId: 0 } } });
    expect(functions([]).handleOpenType([37, 1], 37)).toBe(false);
    put({ guild: { isguild: {} } });
    expect(functions([]).handleOpenType([37, 0], 37)).toBe(false);
  });
});

describe('open functions', () => {
  const id = Functions.DAILY_DEAL;
  // The player has level 10, so this one fails and the next one holds.
  const level11 = [103, 11];
  const level10 = [103, 10];

  // All of `open` must hold, but only one of `otherOpen`, and an empty condition there counts as
  // met. A closed function says nothing unless its row has `show`. An unfinished task names what
  // is left, here tasks 7, 8 and 9, in place of the row's own tip.
  it.each<[string, Partial<FunctionOpenRow>, boolean, string[]]>([
    ['no condition', {}, true, []],
    ['one of two fails', { open: [level10, level11], show: 1 }, false, ['tip']],
    ['closed without a word', { open: [level11] }, false, []],
    ['one of the others holds', { open: [level10], otherOpen: [level11, level10] }, true, []],
    ['none of the others holds', { otherOpen: [level11], show: 1 }, false, ['tip']],
    ['others that begin empty', { otherOpen: [[], level11] }, true, []],
    ['a task says how many are left', { open: [[102, 9], level11], show: 1 }, false, ['再完成3个任务解锁']],
    ['a task that is done says nothing', { open: [[102, 5], level11], show: 1 }, false, ['tip']],
    [
      'nor does it silence one that is not',
      {
        open: [
          [102, 9],
          [102, 5],
        ],
        show: 1,
      },
      false,
      ['再完成3个任务解锁'],
    ],
  ])('%s', (_, row, isOpen, tips) => {
    const rules = functions([{ refId: id, openTips: 'tip', ...row }]);
    // Without the second argument the question is silent, whatever the row says; the tips are
    // compared only after asking again with it.
    expect(rules.IsOpenFunction(id)).toBe(isOpen);
    expect(stage.tips).toEqual([]);
    expect(rules.IsOpenFunction(id, true)).toBe(isOpen);
    expect(stage.tips).toEqual(tips);
  });

  it('closes what costs money while the host reviews the game, and tells only who taps it', () => {
    playerData.isReview = true;
    const rules = functions([{ refId: id, openTips: 'tip', show: 1 }, { refId: Functions.FRIENDS }]);
    // Silent in spite of `true` and `show`: during a review only the tap through `goHome` below
    // gives the tip.
    expect([rules.IsOpenFunction(id, true), rules.IsOpenFunction(Functions.FRIENDS)]).toEqual([false, true]);
    expect(stage.tips).toEqual([]);
    rules.goHome(id);
    expect([stage.tips, stage.views]).toEqual([['tip'], []]);
  });

  it('knows no function without a row', () => {
    // Without a row there is no tip to give either, even when asked to tell.
    expect(functions([]).IsOpenFunction(id, true)).toBe(false);
    expect(stage.tips).toEqual([]);
  });
});

describe('entrances of the home screen', () => {
  it('ask their features, which may go by the time of their buttons', () => {
    // The end sits in an object so that the test can move it after the entrance has been added.
    const [functionId, end] = [Functions.FISHING_PREVIEW, { at: NOON - 5 }];
    entrances.add({ [functionId]: { isShown: isOver => !isOver, endsAt: () => end.at } });
    const row = { refId: functionId };
    // Builds the tables anew for each question; the parameter hides the imported `entrances`
    // inside.
    const isShown = (...entrances: Partial<EntranceRow>[]) =>
      functions([row], entrances).isFuncOpenHomeEnter(functionId);
    // Without a button there is no end that could have passed, so the entrance shows. With one,
    // the end lies 5 seconds back.
    expect([isShown(), isShown({ function: functionId })]).toEqual([true, false]);
    end.at = NOON + 5;
    expect(isShown({ function: functionId })).toBe(true);
    // A negative end means never, although as a number it lies before the current time.
    end.at = -1;
    expect(isShown({ function: functionId })).toBe(true);
    // A closed function has no entrance, whatever its feature answers.
    expect(functions([{ ...row, open: [[103, 99]] }]).isFuncOpenHomeEnter(functionId)).toBe(false);
  });

  // One running activity is enough, here 77 and not 1. An entrance retires only when all
  // conditions in `close` are met, so a single unmet one keeps it.
  it.each<[string, Partial<EntranceRow>, boolean]>([
    ['nothing asked', {}, true],
    ['closed function', { function: Functions.FRIENDS }, false],
    ['running activity', { activity: [1, 77] }, true],
    ['activity over', { activity: [1] }, false],
    ['retired', { close: [MET] }, false],
    ['not yet retired', { close: [MET, UNMET] }, true],
  ])('a group has something to show: %s', (_, row, isShown) => {
    expect(functions([]).checkHomeEnterChildFunctionOpen([row as EntranceRow])).toBe(isShown);
  });
});

describe('screens', () => {
  // Makes each prefab count as present, or a tap would only say that the screen will come. `void`
  // matters: Vitest would take a returned function for a cleanup, and the spy is one.
  beforeEach(() => void vi.spyOn(resources, 'has').mockReturnValue(true));

  // Built while the tests are being collected, before a stage stands, and shared by them; player
  // data is therefore to be read when asked, not on construction.
  const all = functions(
    [
      Functions.GUILD_BARGAIN,
      Functions.SWEEP,
      Functions.TOWER_DEFENCE,
      Functions.ARENA,
      Functions.GROWTH_PATH,
    ].map((refId): Partial<FunctionOpenRow> => ({ refId })),
    [{ id: 5, function: Functions.PRIVILEGE_CARDS, main: 2 }],
  );

  // The last column lists the methods called on the view, in their order.
  it.each([
    [Functions.GUILD_BARGAIN, 'view/guildAssistView', ['show']],
    [Functions.TOWER_DEFENCE, 'tower_defence:view/towerDefendEntranceView', ['show', 'init']],
  ])('function %i opens %s', (id, path, calls) => {
    all.goHome(id);
    expect(stage.views.map(view => view.path)).toEqual([path]);
    expect(stage.views[0]!.calls.map(([method]) => method)).toEqual(calls);
  });

  it('says of a function whose screen is still to be made that it will come', () => {
    vi.spyOn(resources, 'has').mockReturnValue(false);
    // Three kinds of function, and each tap gives the same tip and opens nothing.
    for (const id of [Functions.GUILD_BARGAIN, Functions.GROWTH_PATH, Functions.SWEEP]) all.goHome(id);
    expect([stage.tips, stage.views]).toEqual([Array(3).fill('敬请期待'), []]);
  });

  it('hands a feature the argument for its screen', () => {
    const open = vi.fn();
    onGoHome(Functions.ARENA, open);
    all.goHome(Functions.ARENA, 5);
    all.intoFb(Functions.ARENA);
    all.intoFb(Functions.GUILD_BARGAIN);
    // `goHome` hands on its argument and `intoFb` calls the opener without one. The function
    // without this opener does not reach it.
    expect(open.mock.calls).toEqual([[5], [undefined]]);
  });

  it('says why a copy is closed, and reports a function without a row', () => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => {});
    // The row has no `show`, yet `intoFb` gives its tip: whoever taps a closed copy is told why.
    const rules = functions([{ refId: Functions.BOX_COPY, open: [[103, 99]], openTips: 'tip' }]);
    rules.intoFb(Functions.BOX_COPY);
    rules.intoFb(Functions.DIAMOND_COPY);
    expect(stage.tips).toEqual(['tip']);
    expect(stage.views).toEqual([]);
    // Only the function without a row counts as an error in the tables, and its id is in the
    // message.
    expect(error.mock.lastCall?.join(' ')).toMatch(/配置错误 300003/);
  });

  it.each([
    [1, false, ['view/guild_view', 'view/guild_hall_donate']],
    [1, true, ['view/guild_hall_donate']],
    [2, true, []],
  ])('donates after %i donations of two (guild view open: %s)', async (count, isOpen, views) => {
    // Two entries in the list make the daily limit two.
    putTables({ sysGuild: { guildParameter: { DonationConsumption: [[], []] } } });
    playerData.cycle.updateData(CycleOperType.Day0_guild_donate, count);
    // With the guild view already open, only the donation view has to follow.
    if (isOpen) stage.openNames.push('GuildView');
    await all.openGuildDonateView();
    // Right after the call only the guild view is there; the donation view comes during the frames
    // below, which make 0.4 seconds.
    if (!isOpen) expect(stage.views).toHaveLength(1);
    for (let i = 0; i < 20; i++) game.step(0.02);
    expect(stage.views.map(view => view.path)).toEqual(views);
    expect(stage.tips).toEqual(count === 2 ? ['本日捐赠次数已满'] : []);
  });

  it('opens the panel of the group with the function selected', () => {
    // Takes the row back from the tables, so that the panel can be compared with the very same
    // one.
    const [row] = all.mainOpen3Ref;
    const open = functions([{ refId: Functions.PRIVILEGE_CARDS }], [row!]);
    open.goHomeEnter3View(Functions.PRIVILEGE_CARDS);
    // `init` gets the rows of the group first and then the selected one, before `show`.
    expect(stage.views).toEqual([
      { path: 'view/homeEnterLevel3View', calls: [['init', [row], row], ['show']] },
    ]);
    playerData.isReview = true;
    open.goHomeEnter3View(Functions.PRIVILEGE_CARDS);
    // Still the one view from before: during a review the second call opens nothing.
    expect(stage.views).toHaveLength(1);
  });
});
