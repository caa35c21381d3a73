/*
 * Plays the main line of stages through the client's own screens, from setting out at home to
 * bosses, defeats, idle income and battle speeds. Most tests start a play, write a situation
 * straight into the server-side record play.player, reload so that the client reads it, and then
 * tap and wait until something shows. The client's state (playerData, battle()) is separate from
 * that record, and many tests end with expectAgreement(play) after the last action. The helpers
 * also decide on drops, since an undecided one holds the fight and would leave a wait hanging.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { StatsView } from '#battle/ui/stats-view';
import { game } from '#engine/game';
import { Button } from '#engine/ui/button';
import { OutboardItem } from '#features/stages/main-line/idle/outboard-item';
import { FailItem } from '#features/stages/results/battle-fail-view';
import { GameRoute } from '#messages/game-route';
import type { RouteName } from '#messages/routes';
import type { Fault } from '#server/connection/faults';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import { getSecond } from '#state/utils';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { battle, closeAdvice, isDeciding, wear } from '#tests/play/fighting';
import { viewManage } from '#ui/views/view-manage';

const { ItemIdBox, ItemIdCoin, ItemIdGold } = ItemIdStatic;

const boxes = () => playerData.bag.getAmount(ItemIdBox);
const stage = () => battle().levelProgress.levelName.text;

/** Waits for words on the screen; a piece that has dropped holds the fight until it is decided on. */
async function see(play: Play, words: string): Promise<void> {
  // Asked afresh on each pass, as the words may appear while a drop is being decided on.
  const isSeen = () => play.find(words) !== undefined;
  while (!isSeen()) {
    if (isDeciding(play)) await wear(play);
    // The wait ends on either event; with the words alone it would hang as soon as a drop stopped
    // the fight. The loop then decides and waits again.
    await play.until(() => isSeen() || isDeciding(play), `${words} shows`);
  }
}

/** Has the hero strike whenever he can, until something has come about. */
async function strikeUntil(play: Play, isDone: () => boolean, seconds = 240): Promise<void> {
  // Every pass takes 0.5 off the budget, whatever its taps and decisions really cost, so this
  // counts passes more than time. With seconds = 10 there are 21 passes, from 10 down to 0, before
  // left is -0.5 and the error names the stage it got stuck in.
  for (let left = seconds; !isDone(); left -= 0.5) {
    if (left < 0) throw new Error(`nothing after ${seconds} s; ${stage()}`);
    // Advice is closed and drops are decided on before any strike. A pass that decides on a drop
    // does not strike, and neither does one in which shortLoadView shows.
    await closeAdvice(play);
    if (isDeciding(play)) await wear(play);
    else if (play.find('strikeNode') && !play.find('shortLoadView')) await play.tap('strikeNode');
    await play.run(0.4);
  }
}

test('from home through the first stage to its boss, and on to the next stage', async () => {
  const play = await startPlay();
  await play.run(1);
  await play.tap('出战');
  await strikeUntil(play, () => battle().ff.fType === 1);
  expect(playerData.equip.getEquipSlot1().length).toBeGreaterThan(2);
  await see(play, '首领来袭');
  await see(play, '哥布林王');
  // Counted once the boss's name shows and before he falls, so the boxes of the waves before him
  // stay out of the sum. From here to the next stage the count must rise by exactly 5.
  const before = boxes();
  await strikeUntil(play, () => stage() === '第2关 晨曦大陆 1-2', 60);
  expect(boxes()).toBe(before + 5);
  await see(play, '关卡胜利');
  // The name of the next stage is not enough: its monsters must come as well, within a short
  // budget of 10.
  await strikeUntil(play, () => battle().ff.B.length > 0, 10);
  expectAgreement(play);
});

/**
 * A template around a plain string is just a string to the compiler, hence the cast. A misspelt
 * handler would therefore still compile.
 */
const route = (name: string) => `connector.mainlineHandler.${name}` as RouteName;

// Each row gives the words for the title, the request that is disturbed, and how. The fault is
// planned before the play starts, so it meets the first fitting requests of the session.
test.each<[string, RouteName, Fault]>([
  ['kills is lost', route('killMonster'), 'drop'],
  ['kills is garbled', route('killMonster'), 'garble'],
  ['kills is cut off with the connection', route('killMonster'), 'cut'],
  ['kills comes twice', route('killMonster'), 'twice'],
  ['kills is a refusal', route('killMonster'), { refuse: 500 }],
  ['a cleared wave is a refusal', route('passStage'), { refuse: 500 }],
  ['the boss is lost', route('passBoss'), 'drop'],
  ['the boss is cut off with the connection', route('passBoss'), 'cut'],
  ['the question for the stage is a refusal', route('getInfo'), { refuse: 500 }],
])('when the answer to %s, the fight goes on and nothing is lost', async (_, route, fault) => {
  // The row's route hides the helper of the same name in here. Messages about a time out are
  // expected, as some rows lose the answer altogether.
  const play = await startPlay({ errors: /time out/, faults: [[route, fault]] });
  await play.run(1);
  await play.tap('出战');
  await strikeUntil(play, () => stage() === '第2关 晨曦大陆 1-2');
  await play.run(10);
  // Reaching stage 2 could still leave a fight that is stuck, so a wave of the new stage has to
  // count too before both sides are compared.
  await strikeUntil(play, () => battle().stage.baseCampIndex > 0);
  expectAgreement(play);
});

test('whoever comes back after a night finds what he has earned, and stages that he has passed', async () => {
  const play = await startPlay();
  // Written into the server's record; the first reload brings it to the client, the eight hours
  // pass on the clock, and the second reload is the return.
  Object.assign(play.player.info, { level: 30, stageId: 10_004, taskConditions: { 101: 10_003 } });
  await play.reload();
  play.clock.sleep(8 * 3600 * 1000);
  await play.reload();
  await play.until(() => play.find('equip_offline_challenge') !== undefined, 'the stages show');
  // He left at stage 4 and is at stage 7 now, so the night brought three stages, and the window
  // names both.
  expect(play.text('equip_offline_challenge')).toMatch(/^第7关 晨曦大陆 1-7 4 离开时 7 现在/);
  await play.run(2);
  // The income has to wait for its turn: while the news about the stages is open, no second window
  // may lie over or under it.
  expect(play.views()).toEqual(['homeView', 'equip_offline_challenge']);
  await play.tap('太棒了');
  await play.until(() => play.find('outboardView') !== undefined, 'the income shows');
  // The time reads 07:59 and not 08:00, and its seconds are left open by the pattern, since they
  // depend on how long loading took.
  expect(play.text('outboardView')).toMatch(/^.*07:59:.. 6706 191 .*离线收益$/);
  await play.run(1);
  expect(play.views()).toEqual(['homeView', 'outboardView']);
  await play.tap('outboardView/领取', 5);
  while (isDeciding(play)) await wear(play);
  expect([stage(), play.views()]).toEqual(['第7关 晨曦大陆 1-7', ['homeView']]);
  expectAgreement(play);

  await play.run(120);
  await play.tap('挂机奖励', 0.5);
  // Read after the window has opened and before anything is collected, so that the comparison
  // below covers the tap on 领取.
  const coins = playerData.bag.getAmount(ItemIdCoin);
  await play.tap('outboardView/领取', 0.5);
  await play.tap('rewardView/确定', 0.5);
  expect(playerData.bag.getAmount(ItemIdCoin)).toBeGreaterThanOrEqual(coins + 40);
  expectAgreement(play);

  // A few minutes are not worth a window.
  play.clock.sleep(5 * 60 * 1000);
  await play.reload();
  await play.run(5);
  expect(play.find('outboardView')).toBeUndefined();
});

test('a speed-up that is tapped twice is paid once, and what was collected does not seem to wait any more', async () => {
  const play = await startPlay({ errors: /time out/ });
  Object.assign(play.player.info, { stageId: 10_004, taskConditions: { 101: 10_003 } });
  // The counter for the free speed-up already stands at 1, so the next one costs gold. Of 100 gold
  // one payment leaves 80; a second would leave less and fail the check below.
  play.player.cycles[CycleOperType.Day0_free_guaji_reward] = 1;
  play.player.items[ItemIdGold] = 100;
  await play.reload();
  await play.run(180);
  await play.tap('挂机奖励', 0.5);
  // Both answers are held back, so that the second tap can come while the first request is still
  // open.
  play.server.faults.plan('connector.stageHandler.getTypeReward', { delay: 300 }, 2);
  for (let i = 0; i < 2; i++) await play.tap('outboardView/加速');
  await play.run(1);
  expect(playerData.bag.getAmount(ItemIdGold)).toBe(80);
  await play.tap('rewardView/确定', 0.5);
  // The server books the collection but its answer is lost. The window must still start again from
  // nothing, or the player would see income that he already has.
  play.server.faults.plan('connector.stageHandler.getGuajiReward', 'drop');
  await play.tap('outboardView/领取');
  // Times of fixed width compare as texts just as they do as numbers: '00:00:59' comes before
  // '00:01:00', while the three minutes that had gathered come after it.
  await play.until(() => play.text('outboardView/txt_time') < '00:01:00', 'the store fills anew');
  // A video makes the store larger until then, a purchase for good.
  await play.tap('outboardView/观看', 1);
  // The second tap must not lengthen the store again; it brings the notice that another video
  // counts only after collecting.
  await play.tap('outboardView/观看', 0.5);
  expect([play.player.idle.hasAd, play.find('挂机时长已延长，领取奖励后可再次观看') !== undefined]).toEqual([
    true,
    true,
  ]);
  await play.tap('outboardView/￥12', 3);
  expect([play.player.idle.hasPaid, play.find('outboardView/￥12')]).toEqual([true, undefined]);
  expect(play.text('outboardView/left_num')).toMatch('/3)');
  // So does a month card, which he may have bought over the window.
  vi.spyOn(playerData.activityRechargeData, 'hasCard').mockReturnValue(true);
  // The mocked card changes nothing on the screen by itself; the window reads it again on this
  // event, and the limit goes from 3 to 6.
  overallEventTarget.emit('UpdateActivityRecharge');
  expect(play.text('outboardView/left_num')).toMatch('/6)');
  // 14 hours, or 50,400 seconds, with the video, the purchase and the card all in force.
  expect(game.scene.getComponentInChildren(OutboardItem)!.maxTime).toBe(14 * 3600);
  expectAgreement(play);
});

/** Somebody who has come so far, with the boss before him. */
async function atBoss(stageId: number, level = 1): Promise<Play> {
  const play = await startPlay();
  // stageBoss: 1 makes the boss due, so that 挑战首领 can be tapped without fighting through the waves
  // first. The client learns of it through the reload, which has to follow.
  Object.assign(play.player.info, { stageId, stageBoss: 1, level });
  await play.reload();
  await play.tap('出战');
  await play.until(() => play.find('回城') !== undefined, 'he is in the field');
  return play;
}

async function beatBoss(play: Play): Promise<void> {
  await play.tap('挑战首领');
  // The health bar may show before the boss himself stands there, so both are awaited; otherwise
  // the next wait would find nobody and end at once.
  await play.until(() => battle().bossHpView.node.active && battle().ff.B.length > 0, 'the boss comes');
  // This condition acts as well as asks: on each poll it takes all the health that is left, until
  // nobody stands. The list is copied first, because a death can shorten it in the middle of the
  // loop.
  await play.until(() => {
    for (const boss of [...battle().ff.B]) boss.dedHp(boss.hp);
    return battle().ff.B.length === 0;
  }, 'he falls');
}

test('who has passed the last stage is told so, and fights on', async () => {
  // 10_800 is the last stage, so there is no next one to enter; after the notice the waves must
  // come again all the same.
  const play = await atBoss(10_800);
  await beatBoss(play);
  await see(play, '全部通关');
  await play.tap('confirmwindow/知道了', 0.5);
  await strikeUntil(play, () => battle().ff.B.length > 0, 20);
  expectAgreement(play);
});

test('who enters another chapter sees his way on the map, decides about his drop and fights on', async () => {
  const play = await atBoss(10_010);
  await beatBoss(play);
  await play.until(() => play.views().includes('chapter_cut'), 'the map shows');
  // The map already names the stage to come, 2-1, while the battlefield behind it is switched off.
  expect([play.text('chapter_cut/txt_name'), battle().ff.node.active]).toEqual(['晨曦大陆-2-1', false]);
  // The order matters here: map first, then the drop, then the waves. A decision that opened under
  // the map could not be seen, and the fight would hang on it.
  await play.until(() => isDeciding(play), 'what has dropped shows once the map is gone');
  expect(play.views()).not.toContain('chapter_cut');
  await wear(play);
  await play.until(() => battle().ff.node.active && battle().ff.B.length > 0, 'the next waves come');
  expectAgreement(play);
});

test('whoever loses against a boss goes back to the waves, and may try again', async () => {
  const play = await atBoss(10_006);
  await play.tap('挑战首领');
  await play.until(() => battle().bossHpView.node.active, 'the boss comes');
  // The hero is left to fight alone and loses; the value goes back to 0 when the fight with the
  // boss is over. 45 allows for a slow defeat.
  await play.until(() => battle().ff.fType === 0, 'he wins', 45);
  await play.until(() => battle().ff.B.length > 0 && play.find('挑战首领') !== undefined, 'the waves go on');
  // The server's record must be as it was, with the boss still due, or there would be nothing to
  // try again.
  expect(play.player.info).toMatchObject({ stageId: 10_006, stageBoss: 1 });
  expectAgreement(play);
});

test('from the town the hero goes straight to a boss who is due, who takes no boxes', async () => {
  const play = await startPlay();
  Object.assign(play.player.info, { stageId: 10_006, stageBoss: 1 });
  // Without a single box the fight against the boss must still start, straight from the town and
  // without a tap on 出战.
  play.player.items[ItemIdBox] = 0;
  await play.reload();
  await play.tap('挑战首领');
  await play.until(() => battle().bossHpView.node.active && battle().ff.B.length > 0, 'the boss comes');
  // A blow far beyond any health here, so that he falls at once whatever his level.
  battle().hero!.dedHp(1e9);
  // Both buttons together: 出战 shows that he is at home, 挑战首领 that the boss is still due.
  await play.until(
    () => play.find('出战') !== undefined && play.find('挑战首领') !== undefined,
    'he is back',
  );
  expectAgreement(play);
});

test('whoever has fallen fights on with all that his skills give him', async () => {
  const play = await startPlay();
  const { skills, info } = play.player;
  const ids = Object.keys(skills.levels).map(Number);
  // Every skill he has goes into the group in use, each with five stars, so that as many lasting
  // effects as possible are at stake. Object.keys gives texts, hence the ids are made numbers
  // first.
  skills.groups[skills.group] = ids;
  for (const id of ids) skills.stars[id] = 5;
  Object.assign(info, { stageId: 10_006, stageBoss: 1 });
  await play.reload();
  await play.tap('出战');
  await play.until(() => play.find('回城') !== undefined, 'he is in the field');
  const hero = battle().hero!;
  // A time below zero marks an effect without an end; those that run out are left aside, as their
  // number changes by itself.
  const lasting = () => hero.getAllBuff().filter(({ time }) => time < 0).length;
  const before = lasting();
  // Guards the comparison at the end: 0 before and 0 after would agree and prove nothing.
  expect(before).toBeGreaterThan(0);
  await play.tap('挑战首领');
  await play.until(() => battle().bossHpView.node.active, 'the boss comes');
  hero.dedHp(1e9);
  // The same hero object rises again, so the reference taken before the fight still holds.
  await play.until(() => hero.hp > 0 && battle().ff.B.length > 0, 'the waves go on');
  // Equality catches both mistakes, an effect that is lost with the fall and one that is given
  // twice on rising.
  expect(lasting()).toBe(before);
});

test('after a defeat the player sees how to grow stronger, and is led there', async () => {
  const play = await atBoss(10_006);
  await play.tap('挑战首领');
  await play.until(() => play.find('battleFail') !== undefined, 'advice shows', 60);
  await play.run(0.1);
  expect(play.text('battleFail')).toMatch(/宝箱升级.*头衔晋升.*技能搭配.*宠物助战/);
  // The entries come in the order of the text above, so the second one is 头衔晋升. Its button is
  // tapped as an object, since the four entries look alike to a search by words.
  const [, toTitles] = play.find('battleFail')!.getComponentsInChildren(FailItem);
  await play.tap(toTitles!.node.getComponentInChildren(Button)!, 1);
  expect(play.views()).toEqual(['homeView', 'tittleView']);
});

test('advice that nobody heeds goes by itself', async () => {
  const play = await atBoss(10_020);
  await play.until(() => play.find('battleFail') !== undefined, 'advice shows', 40);
  // Still there after 9.5 seconds and gone one second later, so it closes about ten seconds after
  // it came.
  await play.run(9.5);
  expect(play.find('battleFail')).toBeDefined();
  await play.run(1);
  expect(play.find('battleFail')).toBeUndefined();
});

test('whoever falls in a wave finds himself at home', async () => {
  const play = await atBoss(10_020);
  // Nobody strikes or challenges here; a hero of level 1 falls to the waves of stage 10_020 by
  // himself, and must be brought home without a tap.
  await play.until(() => play.find('出战') !== undefined, 'he is at home again', 40);
  expectAgreement(play);
});

/** Poison and late arrows need no enemy to stand. */
async function fallAfterAll(play: Play): Promise<void> {
  const { ff, hero } = battle();
  for (const unit of [...ff.B]) unit.dedHp(1e9);
  // This short gap is the point: the hero falls after the last enemy but before the game has moved
  // on to what follows.
  await play.run(0.3);
  hero!.dedHp(1e9);
  await play.until(() => play.find('出战') !== undefined && !battle().isFight, 'he is at home again');
  await play.run(5);
  // Five seconds at home must not bring a new wave onto the field, though the one before was
  // cleared.
  expect(ff.B.length).toBe(0);
  await closeAdvice(play);
  await play.run(2);
  // Several drops can be waiting, one behind the other, and 出战 is tapped only when all are decided
  // on.
  while (isDeciding(play)) await wear(play);
  await play.tap('出战');
  // Waits until no arrival is outstanding, so that a caller who strikes down everybody does not
  // miss a late one.
  await play.until(
    () => ff.B.length > 0 && battle().waves.arrivals.__addList.length === 0,
    'the waves come again',
  );
}

test('whoever falls a moment after the last monster of a stage fights on later, to the boss', async () => {
  const play = await startPlay();
  // Four waves are on record, so the next one, with its three monsters, is the last before the
  // boss.
  play.player.mainLine.waves = 4;
  await play.reload();
  await play.tap('出战');
  await play.until(() => battle().ff.B.length === 3, 'the last wave stands');
  await fallAfterAll(play);
  for (const unit of [...battle().ff.B]) unit.dedHp(1e9);
  await play.until(() => battle().bossHpView.node.active, 'the boss comes');
});

test('whoever falls a moment after a boss has passed the stage', async () => {
  const play = await atBoss(10_001);
  await play.tap('挑战首领');
  await play.until(() => battle().bossHpView.node.active, 'the boss comes');
  await fallAfterAll(play);
  // The boss fell first, so the stage counts as passed although the hero died 0.3 seconds later.
  expect(stage()).toBe('第2关 晨曦大陆 1-2');
  expectAgreement(play);
});

/** Roles, of which the first is the one that players begin with. */
const SWORDSMAN = 1;
const GUNNER = 20;
const TITLE = 7031;

/**
 * Changes the client's state and announces it, without a request; the server's record knows
 * nothing of the new role.
 */
const become = (roleType: number) => {
  playerData.role._roleData.roleType = roleType;
  overallEventTarget.emit('CareerChangeSuccessCallBack');
};

test.each<[string, (play: Play) => unknown]>([
  ['goes home', play => play.tap('回城')],
  ['changes his career', () => become(GUNNER)],
])('a wave counts although the hero %s right after its last monster', async (_, act) => {
  const play = await startPlay();
  await play.run(1);
  await play.tap('出战');
  // All five must stand before they are struck down, or the rest of the wave would arrive
  // afterwards and it would not be cleared.
  await play.until(() => battle().ff.B.length === 5, 'the first wave stands');
  for (const unit of [...battle().ff.B]) unit.dedHp(1e9);
  // Follows the last blow with no time in between. One action returns a promise and the other
  // nothing; await takes both.
  await act(play);
  await play.until(() => battle().stage.baseCampIndex === 1, 'it counts', 3);
  // The client's count alone could run ahead, so the server must have noted the wave as well.
  expect(play.player.mainLine.waves).toBe(1);
});

test('whoever challenges the boss again on the way through a door fights on behind it', async () => {
  const play = await atBoss(10_001);
  // The refusal keeps the boss's stage from being passed, while the door opens on the client all
  // the same.
  play.server.faults.plan(route('passBoss'), { refuse: 500 });
  await play.tap('挑战首领');
  await play.until(() => battle().bossHpView.node.active, 'the boss comes');
  for (const unit of [...battle().ff.B]) unit.dedHp(1e9);
  await play.until(() => battle().doors.__openDoor, 'a door leads on');
  // Tapped while the hero is on his way through the door, so two changes of scene meet; monsters
  // must still appear in the end.
  await play.tap('挑战首领');
  await play.until(() => battle().ff.B.length > 0, 'the waves come again');
});

test('whoever goes home without a connection is not attacked on the way when it is back', async () => {
  const play = await startPlay();
  await play.run(1);
  await play.tap('出战');
  await play.until(() => battle().ff.B.length === 5, 'the first wave stands');
  overallEventTarget.emit('SysError');
  await play.tap('回城', 1.5);
  // Comes while he is still walking home. The fight has to stay paused, or the returning
  // connection would set the waves on him.
  overallEventTarget.emit('flushStageId');
  expect(battle().ff.pause).toBe(true);
  await play.until(() => play.find('出战') !== undefined, 'he is at home');
});

test('the last box sends the hero home, and then he needs others to set out', async () => {
  const play = await startPlay();
  play.player.items[ItemIdBox] = 1;
  await play.reload();
  await play.tap('出战');
  await strikeUntil(play, () => play.find('圣光石消耗完了') !== undefined);
  // The notice and the count need not come in the same moment, so he strikes on until the client's
  // bag is really empty.
  while (boxes() > 0) await strikeUntil(play, () => boxes() === 0);
  // The last box may have left a drop, which holds him in the field; it is decided on before home
  // can show.
  await play.until(() => isDeciding(play) || play.find('出战') !== undefined, 'he goes home');
  if (isDeciding(play)) await wear(play);
  await play.until(() => play.find('出战') !== undefined, 'he is at home again');
});

test('while a drop waits for a decision the fight stands still', async () => {
  const play = await startPlay();
  await play.run(1);
  await play.tap('出战');
  await strikeUntil(play, () => battle().ff.B.length > 0);
  // Taps by hand instead of strikeUntil, which would wear the drop at once and so end the very
  // state under test.
  while (!isDeciding(play)) {
    await play.tap('strikeNode', 0.5);
  }
  const { ff } = battle();
  // Health and place of everyone on the field: a blow would change the one, a step the other.
  const scene = () => [...ff.A, ...ff.B].map(({ hp, node }) => [hp, node.x]);
  const before = scene();
  await play.run(5);
  expect(scene()).toEqual(before);
  const waves = battle().stage.baseCampIndex;
  // The counterpart: once the drop is decided on, the fight must move again and a further wave
  // count.
  await strikeUntil(play, () => battle().stage.baseCampIndex > waves);
});

test('kills within half a second are reported together, by what the monsters carried', async () => {
  const play = await startPlay();
  await play.run(1);
  await play.tap('出战');
  await play.until(() => battle().ff.B.length === 5, 'the first wave stands');
  // The spy lets the requests through, so the server still answers. It is taken off again even if
  // the test fails.
  const told = vi.spyOn(gameApi, 'request');
  onTestFinished(() => told.mockRestore());
  // Five kills 0.1 seconds apart fall into one window of half a second. The second carries 3 and
  // the others 1, so a single report must say four of 1 and one of 3.
  for (const [i, unit] of [...battle().ff.B].entries()) {
    Object.assign(unit, { dropId: i === 1 ? 3 : 1 });
    unit.dedHp(1e9);
    await play.run(0.1);
  }
  await play.run(1);
  // Other requests may go out in the meantime; only the reports of kills are compared, and their
  // number along with their content.
  const reports = told.mock.calls.filter(
    ([route]) => String(route) === GameRoute.connector_mainlineHandler_killMonster,
  );
  expect(reports.map(([, body]) => body)).toEqual([{ qualitys: { 1: 4, 3: 1 }, autoSell: 0 }]);
});

test('higher speeds open on the way, and are pointed out once', async () => {
  const play = await startPlay();
  await play.run(1);
  await play.tap('speedUpBtn');
  await play.until(() => play.find('通过第3关解锁') !== undefined, 'the way to it is told');
  // Passing the stages up to 10_005 opens the double speed; the reload is what shows it to the
  // client.
  play.player.info.taskConditions = { 101: 10_005 };
  await play.reload();
  const dot = () => play.find('speedUpBtn/red_point') !== undefined;
  expect(dot()).toBe(true);
  await play.tap('speedUpBtn');
  expect([play.text('speedUpBtn'), battle().ff.timeScale > 1, dot()]).toEqual(['x2', true, false]);
  await play.tap('speedUpBtn');
  // Without a card the triple speed stays shut, so the tap explains how to get it and the button
  // returns to x1.
  expect([play.text('speedUpBtn'), play.find('开启终身卡解锁3倍速') !== undefined]).toEqual(['x1', true]);

  // What a video brings ends by the clock, also while nobody looks.
  viewManage.closeAllView();
  // Set on the server and in the client alike, 900 seconds ahead, as though a video had just been
  // watched; one side alone would leave the two apart.
  play.player.cycles[CycleOperType.FightSpeedUpEnd] = getSecond() + 900;
  playerData.cycle.updateData(CycleOperType.FightSpeedUpEnd, getSecond() + 900);
  await play.run(1);
  for (const speed of ['x2', 'x3']) {
    await play.tap('speedUpBtn');
    expect(play.text('speedUpBtn')).toBe(speed);
  }
  viewManage.getHomeTime()!.upCountdown();
  const told = vi.fn();
  overallEventTarget.on('CycleTimeChange', told);
  onTestFinished(() => overallEventTarget.off('CycleTimeChange', told));
  play.hide();
  // 1000 seconds pass while the game is hidden, 100 more than the video gave. On return x3 falls
  // back to x2, which the stages have opened for good, and listeners must be told.
  play.clock.sleep(1000 * 1000);
  play.show();
  await play.run(5);
  expect(play.text('speedUpBtn')).toBe('x2');
  expect(told).toHaveBeenCalledWith(CycleOperType.FightSpeedUpEnd);

  // Each login begins at the usual speed.
  await play.reload();
  expect([play.text('speedUpBtn'), battle().ff.timeScale]).toEqual(['x1', 1]);
});

test('a title and a new career show at once, but no career in the fight with a boss', async () => {
  const play = await atBoss(10_006);
  const { hero } = battle();
  // Gives undefined when there is no hero or no view of him, so the check for false also proves
  // that the view exists and merely hides its title.
  const hasTitle = () => battle().hero?.statsView?.node.getComponent(StatsView)?.mTitle.node.active;
  await play.until(() => battle().ff.B.length > 0, 'the waves come');
  expect(hasTitle()).toBe(false);
  const role = playerData.role._roleData;
  role.equipSkinSet = { ...role.equipSkinSet, [SkinType.title]: TITLE };
  overallEventTarget.emit('SkinSetChange');
  // A title is put on the hero who is already there; the career below replaces him by another
  // object, who must wear the title too.
  expect([battle().hero === hero, hasTitle()]).toEqual([true, true]);
  become(GUNNER);
  await play.run(1.5);
  const changed = battle().hero;
  expect([changed === hero, hasTitle()]).toEqual([false, true]);
  await play.until(() => battle().ff.B.length > 0, 'the waves begin anew');
  await play.tap('挑战首领');
  await play.until(() => battle().bossHpView.node.active, 'the boss comes');
  become(SWORDSMAN);
  await play.run(1.5);
  // During the fight with the boss the change is held back: after 1.5 seconds the same hero still
  // stands, and he is replaced when the fight ends.
  expect(battle().hero === changed).toBe(true);
  await play.until(() => battle().hero !== changed, 'it comes when the fight is over', 45);
  await play.until(() => battle().ff.B.length > 0, 'the waves go on');
});

test('a hero whose files cannot be had at first comes with a later tap', async () => {
  const play = await startPlay({ missing: /prefabs\/hero\//, errors: /hero/ });
  await play.run(2);
  await play.tap('出战');
  // The tap must neither fail nor leave half a hero behind while his files are missing.
  expect(battle().hero).toBe(null);
  play.missing = undefined;
  await play.run(2);
  await play.tap('出战');
  await play.until(() => battle().ff.B.length > 0, 'the waves come');
});

test.each([
  ['skills', /prefabs\/effect/],
  ['model', /prefabs\/hero/],
  ['backdrop', /prefabs\/map/],
])('whoever sends the hero out before his %s has come need not tap again', async (_, files) => {
  const play = await startPlay({ slow: files });
  await play.tap('出战', 3);
  // The tap came too early and is remembered: nothing has begun after three seconds, but once the
  // files arrive the waves come without another tap.
  expect(battle().isFight).toBe(false);
  play.slow = undefined;
  await play.until(() => battle().ff.B.length > 0, 'the waves come', 10);
});

test('whoever sends the hero out before his new career has come sees him fight in it', async () => {
  const play = await startPlay();
  await play.run(1);
  const before = battle().hero;
  // Holds back the new hero's model and effects, so that 出战 is tapped while the change is still
  // under way.
  play.slow = /prefabs\/(hero|effect)/;
  become(GUNNER);
  await play.run(1);
  await play.tap('出战', 4);
  play.slow = undefined;
  await play.until(() => battle().ff.B.length > 0, 'the waves come', 10);
  await play.run(1);
  // A fight with the old hero would bring waves as well, so it is checked that someone else is
  // fighting.
  expect(battle().hero === before).toBe(false);
  expect(battle().ff.B.length).toBeGreaterThan(0);
});
