/*
 * Walks through the collection as a player does, with taps on the client and a server behind it,
 * and checks both sides. start opens the function, puts items into the server's player and
 * reloads, so that the client learns of them before the view opens. Later steps either tap, or
 * change the server's state directly and let play.run pass the time that answers and views need.
 * Most scenarios end with expectAgreement, which compares client and server.
 */
import { expect, test } from 'vitest';
import { ScrollView } from '#engine/ui/scroll-view';
import { CARD_DUST, CARD_TICKET, pieceOf, wholeCardOf } from '#features/collection/items';
import { CollectionAccEffectView } from '#features/collection/preview/collection-acc-effect-view';
import { CollectionView } from '#features/collection/screen/collection-view';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';

/** A card of the lowest quality: twenty pieces make it, and its effect counts boxes. */
const COMPASS = 1;
const BELL = 2;
const VIOLIN = 3;
const CRYSTAL = 9;

async function start(items: Record<number, number>): Promise<Play> {
  // Some scenarios provoke refusals or lost answers from this handler, so errors that name it are
  // allowed for.
  const play = await startPlay({ errors: /collectionHandler/ });
  play.unlock(Functions.COLLECTION);
  // Written straight into the server's player, which the client does not see until the reload.
  Object.assign(play.player.items, items);
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.COLLECTION);
  // It moves to the first card that can be unlocked.
  await play.run(2.5);
  return play;
}

const score = () => playerData.attr.getFightScore();

test('a card is unlocked by its pieces, raised by level and star, and others see it', async () => {
  // Forty pieces pay for exactly two steps, twenty to unlock the card and twenty for its second
  // star, so none are left at the end.
  const play = await start({ [pieceOf(COMPASS)]: 40, [CARD_DUST]: 9 });
  const holder = playerData.collectionData;
  let before = score();
  // Moves the mark up after each check, so that every step has to raise the score above the step
  // before it.
  const risen = async (what: string) => {
    await play.run(1);
    expect(score(), what).toBeGreaterThan(before);
    before = score();
  };
  await play.tap('collection_view/旧罗盘', 1);
  expect(holder.checkCollectionIsLock(COMPASS)).toBe(false);
  await risen('unlocked');
  // The same tap now opens the details, because the card is no longer locked.
  await play.tap('collection_view/旧罗盘', 1);
  await play.tap('collectionUpgraideView/upgradeBtn', 1);
  expect(holder.getCollectionLevel(COMPASS)).toBe(2);
  await risen('a level more');
  await play.tap('collectionUpgraideView/星级', 0.5);
  await play.tap('collectionUpgraideView/upgradeBtn', 1);
  expect([holder.getCollectionStar(COMPASS), playerData.bag.getAmount(pieceOf(COMPASS))]).toEqual([2, 0]);
  await risen('a star more');
  // What is missing now can be had elsewhere; nothing is asked of the server.
  await play.tap('collectionUpgraideView/upgradeBtn', 1);
  expect(play.views().at(-1)).toMatch(/common_Access_methods/);
  expectAgreement(play);
  // Another player asks the server, which shows that the level and star are stored there and not
  // just on the client.
  const details = await new Friend(play, 'bob').ask('area.areaHandler.getPlayerDetailShow', {
    targetId: play.player.id,
    serverId: play.player.serverId,
  });
  expect(details.collectionList).toMatchObject([{ id: COMPASS, level: 2, star: 2 }]);
});

test('whole cards are unlocked together, and later ones become pieces', async () => {
  const play = await start({ [wholeCardOf(BELL)]: 1, [wholeCardOf(CRYSTAL)]: 1 });
  // One tap unlocks both cards, since the request for whole cards names none in particular.
  await play.tap('collection_view/命运水晶', 1);
  expect([...playerData.collectionData.collectionMap.keys()].sort()).toEqual([BELL, CRYSTAL]);
  // The bell is already unlocked by now, so this whole card is turned into twenty pieces.
  play.give(wholeCardOf(BELL), 1);
  await play.run(1);
  expect([play.player.items[wholeCardOf(BELL)], play.player.items[pieceOf(BELL)]]).toEqual([0, 20]);
  expectAgreement(play);
});

test('opened boxes let the special effect grow up to its limit, and the client hears of it', async () => {
  const play = await start({ [pieceOf(COMPASS)]: 20 });
  await play.tap('collection_view/旧罗盘', 1);
  const alice = play.player;
  // The first number of the condition is the key of the counter that is watched, the third how far
  // it has to go for the effect to work once.
  const { max, condition } = sysData.sysCollection.starRow(COMPASS, 1)!;
  const open = async (boxes: number) => {
    // Adds to what was reached before, as the counter only means something as a running total; a
    // counter not yet there starts from 0.
    const reached = alice.info.taskConditions?.[condition![0]] ?? 0;
    alice.info.taskConditions = { ...alice.info.taskConditions, [condition![0]]: reached + boxes };
    // Any request will do.
    playerData.attr.addOrreduce(0);
    await play.run(2);
  };
  // One box short of the first time, so the effect must still be 0; the single box after it tips
  // it to 1.
  await open(condition![2] - 1);
  expect(playerData.collectionData.getCollectionEffectCount(COMPASS)).toBe(0);
  await open(1);
  expect(playerData.collectionData.getCollectionEffectCount(COMPASS)).toBe(1);
  // Far more than the limit needs, to show that the count stops at max.
  await open(100_000);
  expect(playerData.collectionData.getCollectionEffectCount(COMPASS)).toBe(max);
  expectAgreement(play);
});

test('a lost answer heals, and a card without enough pieces explains itself', async () => {
  const play = await start({ [pieceOf(COMPASS)]: 20, [pieceOf(BELL)]: 20 });
  // The answer to the unlock request is lost on the way, so the client has to learn of the card by
  // another path.
  play.server.faults.plan('connector.collectionHandler.onCollectionActivePiece', 'cut');
  await play.tap('collection_view/旧罗盘');
  // Waits for a condition rather than a fixed time, as the recovery may take a while.
  await play.until(() => !playerData.collectionData.checkCollectionIsLock(COMPASS), 'the card is there', 60);
  expectAgreement(play);
  // This card has no pieces, so the tap opens its details instead of sending a request.
  await play.tap('collection_view/游吟琴', 1);
  expect(play.text('collectionUpgraideView')).toContain('游吟琴');
  // To the next one on the shelf.
  await play.tap(play.find('collectionUpgraideView/turns')!.children.at(-1)!, 0.5);
  expect(play.text('collectionUpgraideView')).toContain('航海灯');
});

test('the pool of cards gives pieces of cards', async () => {
  const play = await start({ [CARD_TICKET]: 10 });
  await play.tap('collection_view/召唤', 1);
  await play.tap('collection_view/召唤10次', 2);
  expect(play.views()).toContain('summonRewardView');
  // Item ids are object keys and therefore strings, so they are turned into numbers for the
  // comparison.
  const won = Object.keys(play.player.items).filter(id => Number(id) > 151_000 && Number(id) < 153_000);
  expect(won.length).toBeGreaterThan(0);
  expectAgreement(play);
});

test('who asks for what he has not earned gets nothing and pays nothing', async () => {
  // Nineteen pieces are one short of a compass. The crystal has plenty of pieces and dust but is
  // never unlocked, so it can be raised neither in level nor in star.
  const play = await start({ [pieceOf(COMPASS)]: 19, [pieceOf(CRYSTAL)]: 500, [CARD_DUST]: 500 });
  // A copy, because the server's items object could change in place and would then always equal
  // itself.
  const before = { ...play.player.items };
  const { collectionApi } = gameApi;
  // Not awaited here: play.run has to move the game on first for the answers to come in.
  const asked = Promise.all([
    collectionApi.onCollectionActivePiece(COMPASS),
    collectionApi.onCollectionActivePiece(99),
    collectionApi.onCollectionActive(),
    collectionApi.onCollectionLevelUp(CRYSTAL),
    collectionApi.onCollectionStarUp(CRYSTAL),
  ]);
  await play.run(1);
  expect((await asked).filter(Boolean)).toEqual([]);
  expect([play.player.collection.cards, play.player.items]).toEqual([{}, before]);
});

test('the shelves can be narrowed to a quality, and to what can be raised', async () => {
  const play = await start({});
  const list = () =>
    play.find('collection_view/collectView')!.getComponent(CollectionView)!.currCollectionList;
  await play.tap('collection_view/全部', 0.5);
  await play.tap('filterQContent/传说', 0.5);
  expect(list().map(({ config }) => config.quality)).toEqual([7, 7, 7]);
  await play.tap('collection_view/可提升', 0.5);
  // No card is unlocked yet, so none can be raised.
  expect(list()).toEqual([]);
  expect(play.text('collection_view/nothing')).toBe('暂无可增幅藏品');
  await play.tap('collection_view/可提升', 0.5);
  // The second tap switches the toggle off, but quality 7 stays chosen, so its three cards return
  // and not the whole collection.
  expect(list()).toHaveLength(3);

  // Unlocked cards with twenty pieces each, enough for the next star, so that three cards can be
  // raised.
  for (const id of [COMPASS, BELL, VIOLIN]) {
    play.player.collection.cards[id] = { level: 1, star: 1, effect: 0, val: 0 };
    play.player.items[pieceOf(id)] = 20;
  }
  // Brings the changed cards to the client and leaves the old view with its quality filter behind.
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.COLLECTION);
  await play.run(1);
  await play.tap('collection_view/可提升', 0.5);
  expect(list()).toHaveLength(3);
  await play.tap('collection_view/旧罗盘', 1);
  await play.tap('collectionUpgraideView/upgradeBtn', 1);
  // Raising the compass uses up its pieces, so it drops out of the filtered list while its details
  // are still open.
  expect(list()).toHaveLength(2);
  // The raised card has left the list, and none is passed over.
  await play.tap(play.find('collectionUpgraideView/turns')!.children.at(-1)!, 0.5);
  expect(play.text('collectionUpgraideView')).toContain('铜铃铛');
});

test('books and effects can be looked up, and so can the cards of another player', async () => {
  const play = await start({ [pieceOf(COMPASS)]: 20 });
  await play.tap('collection_view/旧罗盘', 1);
  await play.tap('collection_view/藏品图册', 1);
  // Only the compass is unlocked, so one of the four cards in this book counts.
  expect(play.text('collectionPreview')).toMatch(/旅人的行囊 {2}\(1\/4\)/);
  const hasTabs = () => !!play.find('collectionPreview/toggles');
  expect(hasTabs()).toBe(true);
  await play.tap('collectionPreview/back', 1);
  await play.tap('collection_view/总加成', 1);
  await play.tap('acc_effects/特殊效果', 1);
  expect(play.text('acc_effects')).toMatch(/最多50次（已累计0次）/);
  // Called directly with an empty list, because the unlocked compass would otherwise fill the
  // view.
  play.find('acc_effects')!.getComponent(CollectionAccEffectView)!.refreshEffectView([]);
  expect(play.text('acc_effects')).toContain('暂无特殊效果');
  viewManage.closeAllView();
  const { player: bob } = new Friend(play, 'bob');
  // Changes the other player on the server only; the client sees the card through the request for
  // his details.
  bob.collection.cards[CRYSTAL] = { level: 3, star: 2, effect: 0, val: 0 };
  gameApi.setApi.getPlayerDetailInfo(bob.id, bob.serverId);
  await play.run(1);
  // The block for the collection has to be scrolled into sight before it can be tapped.
  play.find('playerDetailInfo/blocks')!.getComponent(ScrollView)!.scrollToRight();
  await play.run(0.5);
  await play.tap('playerDetailInfo/藏品', 1);
  expect(play.text('collectionPreview')).toMatch(/传说 \(1\/3\)/);
  expect(hasTabs()).toBe(false);
});
