import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { type HomeStage, startHomeStage } from '#tests/home-stage';
import { viewManage } from '../views/view-manage';
import { idleReward } from './time-away';

let stage: HomeStage;
/** Paths of the views that were asked for, and what they were told. */
let opened: unknown[][];

afterEach(() => vi.restoreAllMocks());

beforeEach(async () => {
  stage = await startHomeStage();
  opened = [];
  vi.spyOn(viewManage, 'shortLoad').mockImplementation((path, ready) => {
    const calls: unknown[] = [path];
    opened.push(calls);
    ready(new Proxy({}, { get: (_, name) => () => void calls.push(name) }) as never);
  });
});

describe('the reward for the time away', () => {
  const ask = (reply: object) => {
    idleReward.getReward = false;
    vi.spyOn(gameApi.stageApi, 'requestOfflineReward').mockImplementation(done => done(reply as never));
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
    const answers = [{ code: MsgCode.TIME_OUT }, { code: MsgCode.FAIL }, reward];
    vi.spyOn(gameApi.stageApi, 'requestOfflineReward').mockImplementation(done =>
      done(answers.shift() as never),
    );
    idleReward.getReward = false;
    stage.view.requestOfflineReward();
    expect([answers, opened.length]).toEqual([[], 1]);
  });

  it('gives way to the sign-in when there is none', () => {
    const goHome = vi.spyOn(sysData.sysFuncOpen, 'goHome').mockImplementation(() => {});
    playerData.sevenSign = { 0: 1 };
    stage.role.level = 10;
    expect([ask({ code: MsgCode.OK, data: {} }), goHome.mock.calls]).toEqual([true, [[Functions.SIGN_IN]]]);
  });

  it('waits for a tutorial, and ends with a refusal or a closed function', () => {
    const before = viewManage.guideMask;
    let looks = 0;
    // It begins while the request is under way.
    viewManage.guideMask = {
      get isGuide() {
        return looks++ > 0;
      },
    } as never;
    expect(ask(reward)).toBe(false);
    viewManage.guideMask = before;
    expect(ask({ code: MsgCode.ERROR, msg: 'no' })).toBe(true);
    vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValue(false);
    expect([ask(reward), opened]).toEqual([true, []]);
  });
});

it('equipment from stages that were passed meanwhile waits for a decision, unless boxes open by themselves', () => {
  const told: string[] = [];
  const screen = { _inOpenningBox: false, presentDrop: () => told.push('presentDrop') };
  const draw = vi.spyOn(playerData.equip, 'drawEquip').mockImplementation(() => {});
  Object.assign(stage.view, { equipView: screen });
  const pass = (...ids: number[]) => {
    playerData.ionStageOfflinePass = { newStageId: 2, equipDrops: ids.map(id => ({ id })) };
    overallEventTarget.emit('onStageOfflinePass');
  };
  pass(0);
  expect([opened, told, draw.mock.calls]).toEqual([
    [['view/equip_offline_challenge', 'init', 'show']],
    [],
    [],
  ]);
  pass(0, 7);
  expect([told, draw.mock.calls]).toEqual([['presentDrop'], [[[{ id: 7 }]]]]);
  playerData.role.getAutoData().autoType = true;
  pass(8);
  expect([told.length, draw.mock.calls.length, playerData.ionStageOfflinePass]).toEqual([1, 2, null]);
});

it('the guild bargain is asked for once at a time, and again only when it must', async () => {
  const asked: string[] = [];
  const ask = (name: string) => async () => void asked.push(name);
  const guildAssist: Record<string, unknown> = {
    requestActivityInfo: ask('a'),
    requestAssistHelpInfoMsg: ask('b'),
    requestTodaySelectGoods: ask('c'),
    assistHelpInfo: null,
  };
  const guild = {
    isguild: { guildId: 0 },
    getHelpNum: () => 0,
    isRedTille: async () => ({}),
    isBossRedTille: async () => ({}),
  };
  stage.give({ guildAssist, guild });
  const { view } = stage;
  await view.guild.checkGuildAssistOpen(true);
  expect(asked).toEqual([]);
  overallEventTarget.emit('SuccessJoinGuild', { gid: 5, level: 1, name: '星辰' });
  await Promise.all([view.guild.checkGuildAssistOpen(true), view.guild.checkGuildAssistOpen(true)]);
  await stage.play.run(0.1);
  expect([asked.join(''), guild.isguild]).toEqual(['abc', { guildId: 5, level: 1, name: '星辰' }]);
  guildAssist.assistHelpInfo = {};
  await view.guild.checkGuildAssistOpen(false);
  expect(asked).toHaveLength(3);
  await view.guild.checkGuildAssistOpen(true);
  expect(asked).toHaveLength(6);
});
