/*
 * Runs the home screen on a started stage and checks what it does unasked: requesting the reward
 * for the time away, trying again after refusals, and handling stages passed meanwhile. Each test
 * gets a fresh stage, and from then on `shortLoad` only records which views are wanted.
 * `idleReward` and `viewManage` are shared between tests, so a plain field changed on them has to
 * be set anew or put back by hand.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { answering } from '#debug/sample-data';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { type HomeStage, startHomeStage } from '#tests/home-stage';
import { viewManage } from '../views/view-manage';
import { greetings } from './greetings';
import { idleReward } from './time-away';

let stage: HomeStage;
/** Paths of the views that were asked for, and what they were told. */
let opened: unknown[][];

afterEach(() => vi.restoreAllMocks());

beforeEach(async () => {
  stage = await startHomeStage();
  opened = [];
  // The proxy answers any property with a function that notes its name, so an entry of `opened` is
  // the path followed by the calls in their order.
  vi.spyOn(viewManage, 'shortLoad').mockImplementation(async (path, ready) => {
    const calls: unknown[] = [path];
    opened.push(calls);
    ready(new Proxy({}, { get: (_, name) => () => void calls.push(name) }) as never);
    return undefined;
  });
});

describe('the reward for the time away', () => {
  // Reads the flag right after the request, so the answer has to arrive within the call. True
  // means that nothing is left to ask for.
  const ask = (reply: { code: MsgCode; data?: object }) => {
    idleReward.getReward = false;
    vi.spyOn(gameApi.stageApi, 'requestOfflineReward').mockImplementation(answering(reply.data, reply.code));
    stage.view.requestOfflineReward();
    return idleReward.getReward;
  };
  const reward = { code: MsgCode.OK, data: { begindt: 1 } };

  it('is shown, and asked for only once', () => {
    expect([ask(reward), opened]).toEqual([false, [['view/outboardView', 'show', 'initData']]]);
    idleReward.getReward = true;
    stage.view.requestOfflineReward();
    expect(opened).toHaveLength(1);
  });

  it('is asked for again when the answer was lost', () => {
    const answers = [
      { code: MsgCode.TIME_OUT, data: undefined },
      { code: MsgCode.FAIL, data: undefined },
      reward,
    ];
    // A single call from the test has to use up all three answers, as each of the two lost ones
    // leads to another request. A fourth request would throw, because the list is empty by then.
    vi.spyOn(gameApi.stageApi, 'requestOfflineReward').mockImplementation(done => {
      const { code, data } = answers.shift()!;
      return answering(data, code)(done);
    });
    idleReward.getReward = false;
    stage.view.requestOfflineReward();
    expect([answers, opened.length]).toEqual([[], 1]);
  });

  it.each([{}, { totalTime: 0, fixedReward: [] }])(
    'gives way to the sign-in when there is none: %j',
    data => {
      const goHome = vi.spyOn(sysData.sysFuncOpen, 'goHome').mockImplementation(() => {});
      playerData.sevenSign = { 0: 1 };
      stage.role.level = 10;
      expect([ask({ code: MsgCode.OK, data }), goHome.mock.calls]).toEqual([true, [[Functions.SIGN_IN]]]);
    },
  );

  it('waits for a tutorial, and ends with a refusal or a closed function', () => {
    const before = viewManage.guideMask;
    let looks = 0;
    // It begins while the request is under way.
    viewManage.guideMask = {
      // The first look compares 0 > 0 and lets the request go out; later looks are true, so the
      // answer meets the tutorial and the flag stays false.
      get isGuide() {
        return looks++ > 0;
      },
    } as never;
    expect(ask(reward)).toBe(false);
    // `restoreAllMocks` does not undo a plain assignment, and the next two cases need the mask
    // without a tutorial.
    viewManage.guideMask = before;
    expect(ask({ code: MsgCode.ERROR })).toBe(true);
    vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValue(false);
    expect([ask(reward), opened]).toEqual([true, []]);
  });
});

it('asks again for what a new day was refused, five times at most, and for nothing that is refused later', async () => {
  const { play } = stage;
  const tries: number[] = [];
  const count = async (seconds: number) => {
    await play.run(seconds);
    tries.push(vi.mocked(gameApi.catchUp).mock.calls.length);
  };
  await play.run(5);
  vi.mocked(gameApi.catchUp).mockClear();
  // This refusal belongs neither to the start nor to a change of day, so ten seconds later the
  // count is still 0.
  gameApi.refusals++;
  await count(10);
  play.server.faults.plan('connector.shopHandler.getShopInfo', { refuse: 500 });
  gameApi.hasRefusedReturn = true;
  overallEventTarget.emit('DayAlarmClock');
  // The waits are 5, 10, 20, 40 and 80 seconds, which puts the tries at 5, 15, 35, 75 and 155. Six
  // seconds show one try, and 300 more show all five and no sixth.
  await count(6);
  await count(300);
  expect(tries).toEqual([0, 1, 5]);
});

it('equipment from stages that were passed meanwhile waits for a decision, unless boxes open by themselves', () => {
  const told: string[] = [];
  const screen = { _inOpenningBox: false, presentDrop: () => told.push('presentDrop') };
  const draw = vi.spyOn(playerData.equip, 'drawEquip').mockImplementation(() => {});
  Object.assign(stage.view, { equipView: screen });
  const pass = (...ids: number[]) => {
    // At each visit he is told of one.
    greetings.hold();
    greetings.release();
    playerData.ionStageOfflinePass = { newStageId: 2, equipDrops: ids.map(id => ({ id })) };
    overallEventTarget.emit('onStageOfflinePass');
  };
  // A drop with id 0 is no equipment: the view opens, but nothing is drawn or presented.
  pass(0);
  expect([opened, told, draw.mock.calls]).toEqual([
    [['view/equip_offline_challenge', 'init', 'show']],
    [],
    [],
  ]);
  // Only 7 is handed on; the 0 beside it is left out.
  pass(0, 7);
  expect([told, draw.mock.calls]).toEqual([['presentDrop'], [[[{ id: 7 }]]]]);
  playerData.role.getAutoData().autoType = true;
  // The second draw comes without another `presentDrop`, and the record is null once it has been
  // dealt with.
  pass(8);
  expect([told.length, draw.mock.calls.length, playerData.ionStageOfflinePass]).toEqual([1, 2, null]);
});
