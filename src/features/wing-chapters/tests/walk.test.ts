/*
 * Plays the chapters through the real client against a test server. The tests prepare the server's
 * record with `pass` or by writing items, then `openChapters` logs in anew so that the client
 * loads it, and `openMap` enters a chapter. After that they tap nodes and compare three things:
 * the open view, the client's passed nodes and the items the server holds. Time moves only as the
 * play is run or its clock advanced, so waits for pets, timers and the week are part of the steps.
 */
import { expect, test, vi } from 'vitest';
import { game } from '#engine/game';
import { ScrollView } from '#engine/ui/scroll-view';
import { CopyHelper } from '#features/copies/fight/copy-fight';
import { CopyFightView } from '#features/copies/fight/copy-fight-view';
import { guideMask } from '#features/guide/guide-mask';
import { EventShopItem } from '#features/wing-chapters/events/event-shop-item';
import { WingCheckItem } from '#features/wing-chapters/events/wing-check-item';
import { WingLevelNode } from '#features/wing-chapters/map/wing-level-node';
import { explorationOf, rows } from '#server/features/wing-chapters/chapters';
import { tables } from '#server/tables';
import { weekNumber, weekStart } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { Functions, GuideType } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';

const EVENT = 'connector.wingChapterHandler.onChapterEvent';
const FEATHERS = 190_001;
const POINT = 200_000;
const BADGES = 200_010;
const DIAMONDS = 1006;
const [FRUIT, DUST] = [200_002, 200_003];
/** The buffs that they give. */
const [SPIRIT, WEAKNESS] = [25_001, 25_002];

/**
 * Searches the scene at each call, so that a test does not hold on to a node from before the map
 * was drawn anew.
 */
const nodeAt = (id: number) =>
  game.scene.getComponentsInChildren(WingLevelNode).find(({ _nid }) => _nid === id)!;

/**
 * This is the client's copy, not the server's record: it is empty until a detail has been loaded,
 * and shows a change on the server only after the next load.
 */
const passedNodes = () => playerData.wingLevelData.chapterDetail?.passNode ?? [];

/** All events of these nodes are done. */
function pass({ player, clock }: Play, chapter: number, without: readonly number[] = []): void {
  // Writes into the server's record directly, so no event is asked for and no reward is paid. Item
  // amounts checked later therefore come from the test's own steps.
  const row = rows.getLevelConf(chapter)!;
  const state = explorationOf(player, row, clock.server.now() / 1000);
  for (const { events, node } of rows.nodesOf(row.mapId)) {
    // Only the node is left out, not its events: one that also stands at a passed node is still
    // recorded as done.
    if (without.includes(node)) continue;
    state.done[node] = events.length;
    for (const event of events) state.events[event] = 1;
  }
}

/**
 * Reloads each time, so it also serves as a new login. Whatever the client should find on entering
 * has to be in the server's record before this call.
 */
async function openChapters(play: Play): Promise<void> {
  play.unlock(Functions.COPIES);
  play.unlock(Functions.WING_CHAPTERS);
  await play.reload();
  await play.tap('副本', 1);
  play.find('dungeon_view/scrollView')!.getComponent(ScrollView)!.scrollToBottom();
  await play.run(0.2);
  await play.tap('翼之秘境', 1);
}

/** With the whole map in sight. */
async function openMap(play: Play, chapter: string): Promise<void> {
  await play.tap(`chapters_view/${chapter}`, 1);
  // Only some chapters ask for a difficulty, and only while it is not settled. The choice made
  // here is the 2 that `getDiffculty` gives later.
  if (play.find('difficulty')) {
    await play.tap('difficulty/困难探索', 0.5);
    await play.tap('confirmwindow/确定', 1);
  }
  await play.drag('map_view/handle', -400, 0);
}

async function closeReward(play: Play): Promise<void> {
  await play.until(() => !!play.find('rewardView'), 'the reward shows');
  await play.run(0.5);
  await play.tap('rewardView/close', 0.5);
}

test('the way up the tree: a box, a text, a question, pets and a fight, each paid once', async () => {
  const play = await startPlay();
  await openChapters(play);
  await openMap(play, '翠叶秘境');
  // State 3 belongs to a node whose turn has come, 4 to one that still waits: node 3 goes from 4
  // to 3 once node 2 is passed.
  expect([2, 3].map(id => nodeAt(id)._state)).toEqual([3, 4]);
  await play.tap(nodeAt(2), 0.5);
  await closeReward(play);
  expect([passedNodes(), nodeAt(3)._state, play.player.items[FEATHERS]]).toEqual([[2], 3, 20]);

  await play.tap(nodeAt(3), 1);
  await closeReward(play);
  await play.tap('继续前行', 0.5);

  await play.tap(nodeAt(4), 0.5);
  // Confirming without an answer must change nothing: node 4 is still missing from the passed
  // ones.
  await play.tap('wingEventMonsterView/确定');
  expect(passedNodes()).toEqual([2, 3]);
  // The question can be any of its group, so the test looks for the one whose title is on the
  // screen.
  const { correct, text } = tables.wingTextRef.find(
    ({ group, title }) => group === 2 && play.find(`wingEventMonsterView/${title}`),
  )!;
  // `correct` counts from 1 and the list from 0: for a `correct` of 2, the text at index 1 is
  // tapped.
  await play.tap(`wingEventMonsterView/${text!.split(',')[correct! - 1]}`);
  await play.tap('wingEventMonsterView/确定', 0.5);
  await closeReward(play);
  expect([passedNodes(), play.player.items[FEATHERS]]).toEqual([[2, 3, 4], 50]);

  await play.tap(nodeAt(5), 0.5);
  await play.tap('wingEventPetView/+', 1);
  await play.tap('wingEventPetSelect/一键派遣', 1);
  expect(play.text('wingEventPetView')).toContain('探索中');
  // Long enough for the pets to be back, after which the window lets the player collect.
  await play.run(601);
  await play.tap('wingEventPetView/领取', 0.5);
  await closeReward(play);

  await play.tap(nodeAt(6), 0.5);
  await play.tap('wingEventMonsterView/挑战', 1);
  await play.until(() => !!game.scene.getComponentsInChildren(CopyFightView)[0], 'the fight shows');
  // The fight is still running, but the bag already has the reward: `#settle` stores the amounts
  // at once and leaves only showing them for after the fight.
  expect(play.player.items[FEATHERS]).toBe(playerData.bag.getAmount(FEATHERS));
  await play.run(3);
  await play.tap('跳过', 1);
  await closeReward(play);
  expect([passedNodes(), play.find('wingEventMonsterView')]).toEqual([[2, 3, 4, 5, 6], undefined]);
  expectAgreement(play);
});

test('an exploration costs one point for each event, also when the answer is lost', async () => {
  const play = await startPlay();
  // Chapters 1 and 2 have to be passed first, since `fbCanInto` opens a chapter only when the one
  // in its `before` is.
  pass(play, 1);
  pass(play, 2);
  play.player.items[POINT] = 14;
  // The next point is 1200 seconds away, so none comes during the test and a final 13 can only be
  // 14 less one. Staying below the full 15 also keeps the countdown on the map.
  play.player.nextExplorePoint = Math.ceil(play.clock.server.now() / 1000) + 1200;
  await openChapters(play);
  await openMap(play, '星穹探索');
  expect(play.text('map_view')).toMatch(/14 \/ 15.*后恢复1探索点数/);
  play.server.faults.plan(EVENT, 'cut');
  await play.tap(nodeAt(2), 1);
  // The reply never arrives, but `settleEvent` loads the detail even then, and that shows the node
  // as passed.
  await play.until(() => passedNodes().length === 1, 'the map shows what the server has', 30);
  // Leaves time for a repeated request, which would show as a second point spent.
  await play.run(2);
  expect([play.player.items[POINT], nodeAt(3)._state]).toEqual([13, 3]);
  expectAgreement(play);
  // Who has begun is not asked for the difficulty again.
  await play.tap('map_view/back', 1);
  await play.tap('chapters_view/星穹探索', 1);
  expect([play.views().at(-1), playerData.wingLevelData.getDiffculty()]).toEqual(['map_view', 2]);
  // A new login doesn't tell it: he chooses once more, and keeps to what he has begun.
  await openChapters(play);
  await play.tap('chapters_view/星穹探索', 1);
  await play.tap('difficulty/普通探索', 0.5);
  // The spy has to be in place before the tap that brings up the tip.
  const tips = vi.spyOn(viewManage, 'showTips');
  await play.tap('confirmwindow/确定', 1);
  expect(tips).toHaveBeenCalledWith('本周的难度已定为困难');
  expect([play.views().at(-1), playerData.wingLevelData.getDiffculty()]).toEqual(['map_view', 2]);
  // Whatever he has chosen, he sees the most that there is.
  playerData.wingLevelData.setDiffculty(1);
  await play.tap('map_view/全通奖励', 0.5);
  expect(play.text('awardShowView')).toContain('400');
});

test('a new week closes the map and all that is open on it', async () => {
  const play = await startPlay();
  pass(play, 1);
  pass(play, 2);
  await openChapters(play);
  const now = play.clock.server.now();
  // `weekStart` is in seconds and `now` in milliseconds. The clock stops 60 seconds before the new
  // week, which leaves time to log in and open an event in the old one.
  play.clock.advance(weekStart(weekNumber(now / 1000) + 1) * 1000 - now - 60_000);
  await openChapters(play);
  await openMap(play, '星穹探索');
  await play.tap(nodeAt(2), 1);
  await closeReward(play);
  await play.tap(nodeAt(4), 0.5);
  expect(play.views().at(-1)).toBe('wingEventMonsterView');
  // The reset is due at the start of the week plus the `MARGIN` of 3 seconds, at most 63 seconds
  // away, so 65 are enough. It closes the map, and the event window has to go with it.
  await play.run(65);
  expect(play.views().at(-1)).toBe('chapters_view');
  await play.tap('chapters_view/星穹探索', 1);
  // The new week has no passed nodes and `difficulties` was cleared, so the choice is offered
  // again.
  expect(play.views().at(-1)).toBe('difficulty');
});

test('who has been everywhere takes the great reward, once', async () => {
  const play = await startPlay();
  pass(play, 1);
  await openChapters(play);
  await openMap(play, '翠叶秘境');
  await play.tap('map_view/全通奖励', 0.5);
  await closeReward(play);
  expect(play.player.items[FEATHERS]).toBe(100);
  await play.tap('map_view/全通奖励', 0.5);
  // With the reward taken, the same button only shows what it was, and the amount stays at 100.
  expect([play.player.items[FEATHERS], play.views().at(-1)]).toEqual([100, 'awardShowView']);
  await play.tap('awardShowView/close', 0.5);
  await play.tap('map_view/商店', 1);
  await play.tap('commonShop/免费', 0.5);
  await closeReward(play);
  // `redShop` turns false because the free purchase has used up the quota of that item.
  expect([play.player.items[BADGES], playerData.wingLevelData.redShop()]).toEqual([5, false]);
  expectAgreement(play);
});

test('a stall sells for money, and tells who has none where it comes from', async () => {
  const play = await startPlay();
  pass(play, 1, [8]);
  Object.assign(play.player.items, { [DIAMONDS]: 30, [BADGES]: 10 });
  await openChapters(play);
  await openMap(play, '翠叶秘境');
  await play.tap(nodeAt(8), 1);
  const [feathers, fruit] = play.find('wingEventShop')!.getComponentsInChildren(EventShopItem);
  await play.tap(fruit!.btn.node, 0.5);
  await closeReward(play);
  expect(play.text('wingEventShop')).toContain('0/40');
  await play.tap(feathers!.btn.node, 0.5);
  await closeReward(play);
  // One purchase takes all 30 diamonds and brings 50 feathers, so the next tap finds nothing to
  // pay with.
  expect([play.player.items[DIAMONDS], play.player.items[FEATHERS]]).toEqual([0, 50]);
  await play.tap(feathers!.btn.node, 0.5);
  expect(play.views().at(-1)).toBe('common_Access_methods_small');
  expect(play.player.items[FEATHERS]).toBe(50);
  expectAgreement(play);
});

test('an event that is done elsewhere still waits here, and a refused answer closes its question', async () => {
  const play = await startPlay({ errors: /wingChapterHandler/ });
  pass(play, 1, [4, 10]);
  await openChapters(play);
  await play.tap('chapters_view/云冠秘境', 1);
  // The second chapter stays shut: `isPassed` looks for the node with the chapter's `winTask`,
  // however many others are done.
  expect(play.views().at(-1)).toBe('chapters_view');
  await openMap(play, '翠叶秘境');
  // An event shared between nodes is told apart by counting. If 102 stands at one passed node and
  // is recorded once, `isEventDone` finds 1 > 1 false, so it still waits here; done once more, 2 >
  // 1 moves the node on to 108.
  expect(nodeAt(10)._eid).toBe(102);
  await play.tap(nodeAt(10), 1);
  await closeReward(play);
  await play.tap('继续前行', 0.5);
  expect([nodeAt(10)._eid, passedNodes().includes(10)]).toEqual([108, false]);

  await play.tap(nodeAt(4), 0.5);
  await play.tap(play.find('wingEventMonsterView')!.getComponentInChildren(WingCheckItem)!.node);
  // Passes the node on the server while its question is still open on the client, so that the
  // answer comes too late.
  pass(play, 1);
  await play.tap('wingEventMonsterView/确定', 0.5);
  expect([play.views().at(-1), passedNodes().includes(4)]).toEqual(['map_view', true]);
  await play.tap('map_view/back', 1);
  await play.tap('chapters_view/云冠秘境', 1);
  expect(play.views().at(-1)).toBe('map_view');
});

test('a refused event closes its window, and a stall opens all the same', async () => {
  const play = await startPlay({ errors: /wingChapterHandler/ });
  pass(play, 1, [5, 6, 8]);
  await openChapters(play);
  await openMap(play, '翠叶秘境');
  // Planned anew before each of the three events, and always ahead of the tap that sends the
  // request.
  const refuse = () => play.server.faults.plan(EVENT, { refuse: 500 });
  refuse();
  await play.tap(nodeAt(6), 0.5);
  await play.tap('wingEventMonsterView/挑战', 1);
  expect(play.views().at(-1)).toBe('map_view');
  refuse();
  await play.tap(nodeAt(5), 0.5);
  await play.tap('wingEventPetView/+', 1);
  await play.tap('wingEventPetSelect/一键派遣', 1);
  // Only the choice of pets closes; the window of the event stays, and the test has to close it
  // before the next node.
  expect(play.views().at(-1)).toBe('wingEventPetView');
  await play.tap('wingEventPetView/close', 1);
  refuse();
  await play.tap(nodeAt(8), 1);
  // Nine nodes can be passed in this chapter and three were left out, so 6 shows that none of the
  // refused events counted.
  expect([play.views().at(-1), passedNodes().length]).toEqual(['wingEventShop', 6]);
  expectAgreement(play);
});

test('new players are led to the first event', async () => {
  const play = await startPlay();
  await openChapters(play);
  // Taken out only after the list is open, so that the guide begins on the map and not on the way
  // there.
  play.memory.delete('skip_new_player_guide');
  await play.tap('chapters_view/翠叶秘境', 2);
  // The guide points at node 2 while its step is 3; doing the event moves the step to 4.
  expect([guideMask()!.pTargetNode, playerData.guideData[GuideType.lhkj]]).toEqual([nodeAt(2).node, 3]);
  await play.tap(nodeAt(2), 1);
  expect([passedNodes(), playerData.guideData[GuideType.lhkj]]).toEqual([[2], 4]);
});

test('a fight can be tried with what helps in it, which changes nothing', async () => {
  const play = await startPlay();
  Object.assign(play.player.items, { [FRUIT]: 1, [DUST]: 1 });
  pass(play, 1, [6]);
  await openChapters(play);
  await openMap(play, '翠叶秘境');
  await play.tap(nodeAt(6), 0.5);
  for (const [item, buff] of [
    ['战意之果', SPIRIT],
    ['碎甲粉尘', WEAKNESS],
  ] as const) {
    await play.tap(`wingEventMonsterView/${item}`);
    await play.tap('wingEventMonsterView/试战', 1);
    const fight = game.scene.getComponentsInChildren(CopyHelper)[0]!;
    const { copyFightView, ff } = fight;
    // The wave has to be there first: `every` is true for an empty list, so the check for the buff
    // would pass before any monster came.
    await play.until(() => ff.B.length === 2, 'the first wave comes');
    // The first item works on the player's own fighter, the second on both monsters of the wave.
    const bearers = buff === SPIRIT ? [ff.main!] : ff.B;
    await play.until(() => bearers.every(unit => unit.getAllBuffByKey(buff).length === 1), 'it works');
    expect(copyFightView.wonBuffs.children).toHaveLength(1);
    await play.tap('退出', 1);
    // Leaving ends the trial and returns to the event, which can still be fought: 8 of the nine
    // nodes are passed, as before.
    expect([
      ...[fight.valid, play.find('wingEventMonsterView/挑战')?.activeInScene, passedNodes().length],
    ]).toEqual([false, true, 8]);
  }
  expectAgreement(play);
});
