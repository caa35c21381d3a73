/*
 * Plays the feature through its windows, from the entrance into a run and back, and checks what
 * the player is paid and which chapter is open afterwards. The helpers form a chain: openEntrance,
 * startRun, beatBoss, then leave or giveUp, and each expects the window in which the one before it
 * ended. Nobody waits for whole waves, since beatBoss moves the clock of the field forward.
 * Results are read both from playerData, which the game shows, and from play.player, the record on
 * the other side; expectAgreement compares the two.
 */
import { expect, test, vi } from 'vitest';
import { game } from '#engine/game';
import { DungeonItem } from '#features/copies/hub/dungeon-item';
import { expectStandstill } from '#features/minigames/tests/lost-connection';
import { PetItem } from '#features/pets/cells/pet-item';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { Functions, GuideType } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { ViewObject } from '#ui/views/view-object';
import { noteRun, sendLateReport } from '../run/report';
import type { TDGameCtrl } from '../run/td-game-ctrl';
import { run, TDBagItem } from '../run/td-game-data';
import { MonsterKind } from '../run/td-monster-ctrl';
import { TDEntranceView } from '../views/td-entrance-view';
import { TDPetSelectView } from '../views/td-pet-select-view';

const { towerDefend } = FbId;
const { ItemIdCoin } = ItemIdStatic;

/**
 * Asked anew at every call and not kept, so that no helper works on the field of an earlier run.
 * It needs a run to be there.
 */
const field = (): TDGameCtrl => run().tdGameCtrl!;
const chapter = () => sysData.sysTowerDefend.tdChapterConfig[0]!;

async function openEntrance(play: Play): Promise<void> {
  // The reload comes after the unlock, so that the game starts with the function already open.
  play.unlock(Functions.TOWER_DEFENCE);
  await play.reload();
  // The last run may have been told of at any time.
  play.player.towerDefence.reported = 0;
  sysData.sysFuncOpen.goHome(Functions.TOWER_DEFENCE);
  await play.until(() => !!play.find('towerDefendEntranceView'), 'the entrance shows');
  await play.run(1);
}

async function startRun(play: Play): Promise<void> {
  await play.tap('towerDefendEntranceView/开始守护');
  // The view alone is not enough: it may show while the field is still paused.
  await play.until(() => !!play.find('towerDefendMainView') && !field().pause, 'the run begins');
}

/** Summons somebody and lets him beat the boss of a wave as soon as he has come. */
async function beatBoss(play: Play, wave: number): Promise<void> {
  // Needed for the last blow below, which is dealt in the name of a hero. If somebody is there
  // already, nobody is summoned.
  while (field().heroCount === 0) await play.tap('towerDefendMainView/召唤', 0.7);
  const [row] = field().towerDefendWaveConfig.filter(({ level }) => level === wave);
  // Jumps to one second before the boss is due. Waves count from 1 and taskIndex from 0, so wave
  // 10 sets index 9; the waves in between are left out.
  Object.assign(field(), { taskIndex: wave - 1, time: row!.num1 - 1, _tempTime: 0 });
  const boss = () => field().monsters.find(({ type }) => type === MonsterKind.boss);
  await play.until(() => !!boss(), 'the boss comes');
  await play.run(1.5);
  const [hero] = field().heroGrids.flatMap(({ heroes }) => heroes);
  // Far more than any boss has, so one blow is enough.
  boss()!.subHP(1e12, hero!);
  await play.run(0.5);
}

async function leave(play: Play): Promise<void> {
  // Only waits for the result and does not bring it about; the run must have been won, lost or
  // given up before.
  await play.until(() => !!play.find('towerDefendResultView'), 'the result shows');
  await play.run(0.5);
  await play.tap('towerDefendResultView/离开');
  await play.until(() => !!play.find('towerDefendEntranceView'), 'the entrance is back');
  await play.run(1);
}

async function giveUp(play: Play): Promise<void> {
  // Calls the handler of the button directly with its argument. The result window comes after
  // giving up, too, so leave does the rest.
  field().tdMain!.tdGameUICtrl.onclickButton(null, '4');
  await play.until(() => !!play.find('towerDefendPauseView'), 'the run stands still');
  expect(field().pause).toBe(true);
  await play.tap('towerDefendPauseView/退出');
  await leave(play);
}

/**
 * An item never owned has no entry, which counts as 0.
 */
const coins = (play: Play) => play.player.items[ItemIdCoin] ?? 0;

test('from the hub into a run: pets come, join and change places; the first boss is paid for once', async () => {
  const play = await startPlay();
  play.unlock(Functions.COPIES);
  play.unlock(Functions.TOWER_DEFENCE);
  await play.reload();
  play.player.towerDefence.reported = 0;
  await play.tap('homeView/副本', 1);
  const row = () => game.scene.getComponentsInChildren(DungeonItem).find(({ fid }) => fid === towerDefend);
  await play.until(() => !!row(), 'the hub shows it');
  expect(row()!.floorLabel.text).toBe('第1关');
  // Brings the row into reach; the tap on its button would otherwise depend on how many rows stand
  // above it.
  row()!.view!.scrollView.scrollToBottom(0);
  await play.run(0.5);
  await play.tap(row()!.goBtn, 1);
  await play.until(() => !!play.find('towerDefendEntranceView'), 'the entrance shows');
  await play.run(1);
  await startRun(play);

  const before = run().amountOf(TDBagItem.SUMMON_COINS);
  await play.tap('towerDefendMainView/召唤', 0.2);
  // Summoning costs 20 coins. The wait before this is short, so that little else can change the
  // sum.
  expect([field().heroCount, run().amountOf(TDBagItem.SUMMON_COINS)]).toEqual([1, before - 20]);
  await play.run(1);
  const held = field().heroGrids.find(({ heroCount }) => heroCount > 0)!;
  const free = field().heroGrids.find(({ heroCount }) => heroCount === 0)!;
  // Noted before the drag, because the two change places and are compared with each other's old
  // position.
  const [from, to] = [held.place, free.place];
  // The drag takes a distance and not a target, hence the differences.
  await play.drag(held.node, to.x - from.x, to.y - from.y);
  await play.run(1);
  expect([held.node.x, free.node.x].map(Math.round)).toEqual([to.x, from.x].map(Math.round));

  const had = coins(play);
  // The award for the first boss, read from the configuration and not written down here, so the
  // test follows a change of the amount.
  const [[itemId, amount]] = sysData.sysTowerDefend.awardOf(chapter().levelAward[0]![1]) as [
    [number, number],
  ];
  await beatBoss(play, 10);
  expect(itemId).toBe(ItemIdCoin);
  expect(field().pause, 'the run waits for the choice of a card').toBe(true);
  await play.tap('towerDefendBossResultView/选择', 2);
  await play.until(() => !field().pause, 'the run goes on');
  await giveUp(play);
  expect(playerData.role._roleData.copyScore?.[towerDefend]).toBe(10);
  expect(coins(play) - had).toBe(amount);

  // Set back once more, so that the unchanged coins show that the award was already given, and not
  // that the report came too soon.
  play.player.towerDefence.reported = 0;
  await startRun(play);
  await beatBoss(play, 10);
  await play.tap('towerDefendBossResultView/选择', 2);
  await giveUp(play);
  expect(coins(play) - had, 'not again').toBe(amount);
  expectAgreement(play);
});

test('the last boss wins the run and opens the next chapter, also when files and the answer are lost', async () => {
  const play = await startPlay();
  await openEntrance(play);
  await startRun(play);
  // The pattern also matches the result window that leave waits for, so a lost file must not keep
  // the run from being finished.
  play.missing = /(BossResult|QualityTips|Result)View|confirmwindow/;
  const had = coins(play);
  for (const wave of [10, 20]) {
    await beatBoss(play, wave);
    await play.tap('towerDefendBossResultView/选择', 3);
    expect(field().pause, 'the run goes on').toBe(false);
  }
  // Planned only now, so that it strikes the report of the win.
  play.server.faults.plan('connector.copyHandler.copyCompanionEnd', 'cut');
  await beatBoss(play, 30);
  await leave(play);
  // Leaves time for the report to be sent again after the cut.
  await play.run(8);
  // Both sides have to know of the second chapter, though the first answer was lost.
  expect(playerData.role._roleData.copyLevel?.[towerDefend]).toBe(2);
  expect(play.player.info.copyLevel?.[towerDefend]).toBe(2);
  expect(coins(play) - had).toBe(3000);
  expectAgreement(play);

  play.missing = undefined;
  // Here nothing sets the time of the last report back. The boss of wave 30 falls soon after that
  // report, so the win is shown as a loss without reward, and the coins stay at 3000.
  await startRun(play);
  await beatBoss(play, 30);
  await play.until(() => !!play.find('towerDefendResultView'), 'the result shows');
  await play.run(0.5);
  expect(play.text('towerDefendResultView'), 'no run is as short').toContain('守护失败');
  expect(play.text('towerDefendResultView')).toContain('不计奖励');
  await leave(play);
  expect(coins(play) - had).toBe(3000);
});

test('who has no connection at the end is paid later, and once', async () => {
  const play = await startPlay();
  await openEntrance(play);
  await startRun(play);
  const had = coins(play);
  // Holds for one request only; the next one gets through again. It is set after the run has
  // begun, so that the report at its end is the one that fails.
  vi.spyOn(gameApi, 'request').mockResolvedValueOnce({ code: MsgCode.TIME_OUT } as never);
  await beatBoss(play, 30);
  await play.until(() => !!play.find('towerDefendResultView'), 'the result shows');
  // The result shows although nothing has been paid yet.
  expect(coins(play)).toBe(had);
  await leave(play);
  await play.run(2);
  // The same 3000 as for a run that beat the bosses of waves 10 and 20 as well: the last wave
  // reached brings the awards before it, too.
  expect(coins(play) - had).toBe(3000);
  expect(playerData.role._roleData.copyLevel?.[towerDefend]).toBe(2);
  expectAgreement(play);
});

test('a better run that ends while the last one is being told of is told right after it', async () => {
  const play = await startPlay();
  await openEntrance(play);
  // The first report is under way for two seconds. The second run is noted after one, while the
  // answer is still out, and three more seconds leave time for both.
  play.server.faults.plan('connector.copyHandler.copyCompanionEnd', { delay: 2000 });
  noteRun(1, 10);
  // Not awaited, since the second run has to be noted before this is done.
  void sendLateReport();
  await play.run(1);
  play.player.towerDefence.reported = 0;
  noteRun(1, 30);
  void sendLateReport();
  await play.run(3);
  // Wave 10 alone would not open chapter 2, so the second report must have arrived.
  expect(playerData.role._roleData.copyLevel?.[towerDefend]).toBe(2);
  expectAgreement(play);
});

test('practice in a later chapter tells nothing, and brings nothing', async () => {
  const play = await startPlay();
  // The same pet with one star and with three.
  Object.assign(play.player.items, { 11108: 1, 11110: 1 });
  await openEntrance(play);
  await play.tap('towerDefendEntranceView/异兽', 1);
  const { races, groups } = play.find('towerDefendPetSelectView')!.getComponent(TDPetSelectView)!;
  // Cells that show stars and are not greyed out, which means pets that are owned.
  const starred = groups
    .getComponentsInChildren(PetItem)
    .filter(({ gray, starInfo }) => starInfo.node.active && !gray.active);
  // Two ids are owned, but they are one pet, which must not be listed twice.
  expect(starred).toHaveLength(1);
  await play.tap(races.children[2]!, 0.5);
  await play.tap('towerDefendPetSelectView/确定', 1);
  // The third button stands for race 3, and the choice has to reach the entrance when the window
  // is confirmed.
  expect(play.find('towerDefendEntranceView')!.getComponent(TDEntranceView)!.selectRace).toEqual([3]);
  const { nextBtn, boxes, bubbleTitle, practice } = play
    .find('towerDefendEntranceView')!
    .getComponent(TDEntranceView)!;
  for (const [i, wave] of [10, 20].entries()) {
    await play.tap(boxes[i]!, 0.5);
    expect(bubbleTitle.text, 'one tap shows it').toContain(`${wave}`);
  }
  // The player's own chapter carries no note; the one after it says that there is no reward.
  expect(practice.text).toBe('');
  await play.tap(nextBtn, 0.5);
  expect(practice.text).toContain('不计奖励');
  await startRun(play);

  // Who goes to look at the card that speeds runs up finds his own as he left it.
  const { speedUpBtn } = field().tdMain!.tdGameUICtrl;
  await play.tap(speedUpBtn, 1);
  await play.tap('confirmwindow/前往', 2);
  // The card is on top and the run waits beneath it; once the card is closed, the same run goes
  // on.
  expect([play.views().at(-1), field().pause]).toEqual(['activityCardView', true]);
  await play.tap('activityCardView/close', 1);
  expect([play.views().at(-1), field().pause]).toEqual(['towerDefendMainView', false]);
  const had = coins(play);
  await beatBoss(play, 30);
  await leave(play);
  // The level is undefined and not 1: a win in practice writes nothing at all into the record.
  expect([coins(play) - had, play.player.info.copyLevel?.[towerDefend]]).toEqual([0, undefined]);
});

test('a run is lost to a crowd, or to a boss who has too much time; a closed run cannot be entered', async () => {
  const play = await startPlay();
  await openEntrance(play);
  await startRun(play);
  const [row] = field().towerDefendWaveConfig;
  // A crowd of a hundred, all at once and not awaited. The row is copied for each, so the shared
  // configuration keeps its own eliteMonster.
  for (let i = 0; i < 100; i++) void field().addHunt({ ...row!, eliteMonster: [1, 1] });
  await leave(play);
  expect(playerData.role._roleData.copyScore?.[towerDefend] ?? 0).toBe(0);

  await startRun(play);
  await expectStandstill(play, () => field().time);
  const boss = field().towerDefendWaveConfig[9]!;
  // The same jump as in beatBoss for wave 10, but nobody has been summoned, so the boss outlasts
  // his time.
  Object.assign(field(), { taskIndex: 9, time: boss.num1 - 1, _tempTime: 0 });
  await play.until(() => !!play.find('towerDefendResultView'), 'the boss has won', 80);
  await leave(play);

  // Changed while the entrance is already open, so the refusal has to come from the tap itself.
  playerData.role._roleData.copyLevel = { [towerDefend]: 30 };
  await play.tap('towerDefendEntranceView/开始守护', 1);
  expect(play.find('towerDefendMainView'), 'the chapter opens on another day').toBeUndefined();
});

test('a guide leads through the first run, and does not come again', async () => {
  const play = await startPlay();
  await openEntrance(play);
  // Removed only after the entrance is open, so that the guide does not interfere on the way
  // there.
  play.memory.delete('skip_new_player_guide');
  const step = () => playerData.guideData[GuideType.towerDefend];
  playerData.guideData[GuideType.towerDefend] = 3;
  // Started again, because the entrance was opened before the step was set to 3.
  play.find('towerDefendEntranceView')!.getComponent(TDEntranceView)!.init();
  await play.run(1);
  // The helper startRun will not do here: it waits until the field is no longer paused, while the
  // guide is to keep the clock at 0 until somebody is summoned.
  await play.tap('towerDefendEntranceView/开始守护');
  await play.until(() => !!play.find('towerDefendMainView'), 'the run shows');
  await play.run(5);
  expect([step(), field().time], 'nobody comes while the guide waits').toEqual([4, 0]);
  await play.tap('towerDefendMainView/召唤', 1);
  expect([step(), field().heroCount]).toEqual([5, 1]);
  // The pet summoned for the guide is still there, so this summons no other and the step is not
  // disturbed.
  await beatBoss(play, 10);
  await play.tap('towerDefendBossResultView/选择', 3);
  await play.tap('towerDefendMainView/幸运召唤', 1);
  expect(step()).toBe(7);
  play.find('towerDefendRandSummonView')!.getComponent(ViewObject)!.close();
  await play.run(1);
  await beatBoss(play, 20);
  await play.tap('towerDefendBossResultView/选择', 3);
  await play.tap('towerDefendMainView/强化', 1);
  expect(step()).toBe(10);
  play.find('towerDefendEnhView')!.getComponent(ViewObject)!.close();
  await play.run(1);
  // The end of the guide is stored on both sides, which keeps it from coming again after a new
  // start.
  expect([step(), play.player.guides[GuideType.towerDefend]]).toEqual([11, 11]);
});
