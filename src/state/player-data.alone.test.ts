import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { onEngineError } from '#engine/errors';
import { game } from '#engine/game';
import { life } from '#engine/life';
import { tween, tweens } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { scheduler } from '#engine/scheduler';
import { gameApi, type LoginReply } from '#startup/game-api';
import { audioManage } from './audio-manage';
import { plugIn } from './feature';
import { overallEventTarget } from './overall-event-target';
import { playerData } from './player-data';
import { RedPointType } from './public-def/red-points';
import { NOON, startStage } from './testing/stage';

let stage: ReturnType<typeof startStage>;

beforeEach(() => {
  stage = startStage();
  for (const level of ['info', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});
afterEach(() => vi.restoreAllMocks());

describe('login', () => {
  it('builds the holders that are plugged in, in their order, each with its part', async () => {
    const built: [string, unknown][] = [];
    const holder = (name: string) =>
      class {
        constructor(given: unknown) {
          built.push([name, given]);
        }
        initWingData = (given: unknown) => built.push([`${name} filled`, given]);
      };
    const names = [
      'newData',
      'homeEnterData',
      'wingData',
      'bag',
      'role',
      'copyData',
      'collectionData',
      'talant',
    ];
    const player = Object.fromEntries(names.map(name => [name, holder(name)]));
    plugIn({ player } as never);
    expect(built).toEqual([['wingData', undefined]]);
    built.length = 0;
    const login: LoginReply = {
      playerInfo: { playerId: 7 },
      bagItems: [{ itemId: 1002, amount: 5 }],
      wingData: {},
      talentData: '{"iCostCount":3}',
    };
    stage.login(login);
    expect(built).toEqual([
      ['role', login.playerInfo],
      ['bag', login.bagItems],
      ['wingData filled', login.wingData],
      ['copyData', undefined],
      ['talant', { iCostCount: 3 }],
      ['collectionData', undefined],
      ['homeEnterData', undefined],
      ['newData', expect.objectContaining(login)],
    ]);
  });

  it('decodes texts, and takes empty and broken ones for nothing', () => {
    const chongchi = JSON.stringify({ task: { 11: 1 }, progress: { 2: 3 }, rewards: [4] });
    stage.login({ playerInfo: { chongchi, xianshi: '[[36001,5]]' }, guideData: '{"1":11}' });
    expect(playerData).toMatchObject({
      chongchiGiftPack: { 11: 1 },
      taskProgress: { 2: 3 },
      chongchiRewards: [4],
      xianshi: [[36001, 5]],
      guideData: { 1: 11 },
    });
    stage.login({ playerInfo: { chongchi: '', xianshi: '{}' }, guideData: '{"1":' });
    expect(playerData).toMatchObject({
      chongchiGiftPack: {},
      taskProgress: {},
      chongchiRewards: [],
      xianshi: [],
      guideData: {},
    });
  });

  it('keeps red-point counts over a second login on the same state, and nothing else', () => {
    stage.login({ cycleRefresh: { 27: 2 } });
    playerData.redData.updateRed(RedPointType.mail, 3);
    const { cycle } = playerData;
    stage.login();
    expect(playerData.redData.getRedDataByType(RedPointType.mail)).toBe(3);
    expect(playerData.cycle).not.toBe(cycle);
    expect(playerData.cycle.getCysNum(27)).toBe(0);
  });

  it('measures the device clock against the server', () => {
    stage.login({ curServerTime: NOON + 30 });
    expect(playerData.curServerTime).toBe(-30);
  });
});

it('stores a guide step before the server answers', () => {
  stage.refuse('connector.playerHandler.guideSetData');
  playerData.setGuideData(3, 12);
  expect(playerData.guideData[3]).toBe(12);
  expect(stage.requests).toEqual([['connector.playerHandler.guideSetData', { type: 3, id: 12 }]]);
});

it('holds pushes back until the home screen stands, then hands them on in order', () => {
  const heard: number[] = [];
  playerData.receivePush(() => heard.push(1));
  playerData.receivePush(() => heard.push(2));
  expect(heard).toEqual([]);
  playerData.pendingPushEnable = false;
  playerData.handlePendingPush();
  playerData.receivePush(() => heard.push(3));
  expect(heard).toEqual([1, 2, 3]);
});

describe('restart', () => {
  /** As a home screen would: timers, tweens, listeners, sounds. */
  class Home extends Component {
    override onLoad(): void {
      overallEventTarget.on('LevelUp', this.refresh, this);
      this.schedule(this.refresh, 1);
      tween(this.node).to(1, { x: 5 }).repeatForever().start();
    }
    override update(): void {}
    refresh = (): void => {};
  }

  const playAWhile = () => {
    const node = new Node('home');
    node.addComponent(Home);
    game.scene.addChild(node);
    stage.login({ playerInfo: { playerId: 5, attr: '{"1":10}' } });
    playerData.attr.addOrreduce(5);
    audioManage.init();
    for (let i = 0; i < 5; i++) game.step(0.02);
  };
  const leftBehind = () => {
    return {
      timers: scheduler.size,
      tweens: tweens.size,
      updating: life.updatingCount,
      nodes: game.scene.children.length,
      assets: resources.size,
      listeners: overallEventTarget.size,
    };
  };

  it('leaves nothing behind, fifty times in a row', async () => {
    stage.ports.loadMainScene = async () => {
      game.loadScene('MainScene');
      return true;
    };
    game.loadScene('MainScene');
    playAWhile();
    await playerData.restart();
    const first = leftBehind();
    expect(first).toEqual({ timers: 0, tweens: 0, updating: 0, nodes: 0, assets: 0, listeners: 0 });
    for (let i = 0; i < 50; i++) {
      const before = playerData;
      playAWhile();
      await playerData.restart();
      expect(playerData).not.toBe(before);
    }
    expect(leftBehind()).toEqual(first);
    expect(playerData.isRestarting).toBe(false);
    expect([playerData.attr, playerData.cycle]).toEqual([undefined, undefined]);
  });

  it('goes on past what cannot be ended', async () => {
    const failed = vi.fn();
    onEngineError(failed);
    const exit = () => {
      throw new Error('no socket');
    };
    Object.assign(gameApi, { gameSocket: { exit } });
    overallEventTarget.on('LevelUp', () => {});
    const before = playerData;
    await playerData.restart();
    Object.assign(gameApi, { gameSocket: undefined });
    expect(failed).toHaveBeenCalledExactlyOnceWith(expect.any(Error), 'restart error:');
    expect([playerData === before, overallEventTarget.size]).toEqual([false, 0]);
  });

  it('stays in the old scene when the new one cannot be loaded, and can be tried again', async () => {
    const before = playerData;
    stage.ports.loadMainScene = async () => false;
    await playerData.restart();
    expect(playerData).toBe(before);
    expect(playerData.isRestarting).toBe(true);
    expect(stage.tips).toEqual(['载入场景失败,请重试!']);
    expect(stage.seen.overlay).toBe(false);
    stage.ports.loadMainScene = async () => true;
    await playerData.restart();
    expect(playerData).not.toBe(before);
  });
});

it('refreshes the totals, and shows a rise only', async () => {
  stage.login({ playerInfo: { attr: '{"1":10}', fightScore: 1000 } });
  const route = 'connector.roleHandler.getTotalAttr';
  stage.reply(route, { attr: { 1: 12 }, fightScore: 900, foreverAttr: 'a' });
  await playerData.flushForeverAttr();
  expect(stage.tips).toEqual([]);
  expect([playerData.foreverAttr, playerData.getAttr().atk]).toEqual(['a', 12]);
  stage.reply(route, { attr: { 1: 10 }, fightScore: 1500, foreverAttr: 'b' });
  await playerData.flushForeverAttr();
  expect(stage.tips).toEqual(['[1000,1500,"+500",true,[]]']);
  expect(playerData.attr.getFightScore()).toBe(1500);
});
