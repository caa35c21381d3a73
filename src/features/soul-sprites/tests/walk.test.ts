/*
 * Plays through the sprites with a real screen, a client and a server: taps and drags go in, and
 * the tests look at seats, items, red points and the fight. `start` prepares the server's player,
 * reloads the client and opens the screen; `carry` then moves sprites between seats, which may
 * merge, swap or deploy them. Some tests delay or cut an answer of the server, and the client has
 * to reach the right state all the same. `expectAgreement` closes many of the walks by comparing
 * the two sides.
 */
import { expect, test, vi } from 'vitest';
import { guideMask } from '#features/guide/guide-mask';
import { explainSprite } from '#features/soul-sprites/details/explain-sprite';
import { SpriteDetails } from '#features/soul-sprites/details/sprite-details';
import { SoulSkillGo } from '#features/soul-sprites/fight/soul-skill-go';
import { CALL_ITEMS, CHANGING_STONE, SOUL_JADE, SPRITE_CHEST } from '#features/soul-sprites/items';
import { isLocked, setLocked } from '#features/soul-sprites/locks';
import { SoulCall } from '#features/soul-sprites/rows';
import { GuideSoul } from '#features/soul-sprites/screen/guide-soul';
import { SoulSpriteMainView } from '#features/soul-sprites/screen/soul-sprite-main-view';
import type { SoulSpriteSeatItem } from '#features/soul-sprites/screen/soul-sprite-seat-item';
import { GuideSoulId } from '#features/soul-sprites/sys-soul-sprite';
import { GameRoute } from '#messages/game-route';
import { giveAll } from '#server/items';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { Functions, GuideType } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { heroBuffs } from '#state/slots/hero-buffs';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { battle } from '#tests/play/fighting';

const idOf = (quality: number, place: number) => 1_161_000 + 10 * quality + place;

/** Somebody with these things, and these sprites in his bag, stands on the screen of sprites. */
async function start(items: Record<number, number> = {}, sprites: number[] = []): Promise<Play> {
  // Complaints about sprite requests and item use are let through, since some tests provoke
  // refusals and lost answers.
  const play = await startPlay({ errors: /soulSpiritHandler|useItem/ });
  play.unlock(Functions.SOUL_SPRITES);
  Object.assign(play.player.items, items);
  play.player.sprites.called = sprites.length;
  // Given one by one, so the sprites take the bag seats in the order of the list: the first id is
  // in seat 1.
  for (const id of sprites) giveAll(play.player, [[id, 1]]);
  // Items and sprites were set on the server's side only; the reload brings them to the client.
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.SOUL_SPRITES);
  await play.run(1);
  return play;
}

const screen = (play: Play) => play.find('soul_main')!.getComponent(SoulSpriteMainView)!;
const seat = (play: Play, slot: number): SoulSpriteSeatItem => screen(play).seatAt(slot)!;
const score = () => playerData.attr.getFightScore();

async function carry(play: Play, from: number, to: number): Promise<void> {
  const [start, goal] = [from, to].map(slot => seat(play, slot).node.worldPosition);
  // The drag is the distance between the two seats in world coordinates, so it works between bag
  // and fight alike.
  await play.drag(seat(play, from).moveItem.node, goal!.x - start!.x, goal!.y - start!.y);
  await play.run(1);
}

test('two called sprites become one by dragging, fight, learn, and give back what they have cost', async () => {
  const play = await start({ [SOUL_JADE]: 100 });
  const { soulSpriteData: sprites } = playerData;
  for (const _ of [1, 2]) await play.tap('soul_main/聚魂', 1);
  expect(sprites.getBagSoulSpriteCunt()).toBe(2);
  await carry(play, 1, 2);
  // The seat dragged from is emptied, and the merged sprite sits where it was dropped. Two of
  // quality 1 make one of quality 2.
  expect(sprites.seatAt(1).soulId).toBe(0);
  expect(sysData.sysSoulSprite.getSoulSpriteCfg(sprites.seatAt(2).soulId)!.quality).toBe(2);

  // Taken before the sprite is deployed, so that what follows measures its own share of buffs and
  // score.
  const [before, buffs] = [score(), heroBuffs().length];
  await carry(play, 2, -1);
  expect(heroBuffs().length).toBeGreaterThan(buffs);
  expect(score()).toBeGreaterThan(before);
  const seated = score();
  // Kept to compare by identity: learning has to put another hero on the field.
  const hero = battle().ff.main;
  await play.tap(seat(play, -1).moveItem.node, 1);
  // Two taps take the sprite from level 1 to 3.
  await play.tap('soulSpriteUpgradeView/升级', 1);
  await play.tap('soulSpriteUpgradeView/升级', 1);
  expect(sprites.seatAt(-1).level).toBe(3);
  expect(score()).toBeGreaterThan(seated);
  expect(battle().ff.main, 'he takes the field with what the sprite has learnt').not.toBe(hero);
  expect(playerData.bag.getAmount(SOUL_JADE)).toBeLessThan(100);
  expectAgreement(play);

  await play.tap('soulSpriteUpgradeView/重置', 1);
  await play.tap('commonMessageBox/确定', 1);
  // The reset gives back the full 100 jade, not just a part of it.
  expect([sprites.seatAt(-1).level, playerData.bag.getAmount(SOUL_JADE)]).toEqual([1, 100]);
  expectAgreement(play);

  const details = await new Friend(play, 'bob').ask('area.areaHandler.getPlayerDetailShow', {
    targetId: play.player.id,
    serverId: play.player.serverId,
  });
  // Another player sees the one sprite in the fight, at the level it has after the reset.
  expect(details.soulSpirits).toMatchObject([{ slot: -1, level: 1 }]);
});

test('newcomers are shown how to call, merge and deploy; then the sprite strikes in the fight', async () => {
  const play = await start();
  // The flag would keep the guide from showing. The guide's progress is then set by hand, and the
  // screen closed and opened again so that it starts from there.
  play.memory.delete('skip_new_player_guide');
  playerData.guideData[GuideType.First] = 4;
  playerData.setGuideData(GuideType.SoulGame, GuideSoulId.Home);
  screen(play).close();
  await play.run(1);
  sysData.sysFuncOpen.goHome(Functions.SOUL_SPRITES);
  await play.run(1);
  const { move1, move2 } = play.find('soul_main')!.getComponent(GuideSoul)!;
  // The mask has to lead to the button for each of the two calls, as merging needs two sprites.
  for (const _ of [1, 2]) {
    expect(guideMask()?.isGuide).toBe(true);
    await play.tap('soul_main/聚魂', 1);
  }
  // With two sprites there, the mask gives way to the hint for merging. That one goes once they
  // are merged, and the hint for deploying goes with the deployment.
  expect([guideMask()?.isGuide, move1.active, move2.active]).toEqual([false, true, false]);
  await carry(play, 1, 2);
  expect([move1.active, move2.active]).toEqual([false, true]);
  await carry(play, 2, -1);
  expect(move2.active).toBe(false);

  // Turns the guide off again before the fight begins.
  play.memory.set('skip_new_player_guide', '1');
  screen(play).close();
  await play.run(1);
  battle().onclickAtk();
  await play.until(() => battle().ff.B.length > 0, 'enemies have come', 30);
  // As in fights that go on by themselves.
  battle().ff.needAtk = true;
  // Looked up anew at each call, since the node of a strike is there only while it lasts.
  const strike = () => battle().ff.soulSkillNode!.getComponentInChildren(SoulSkillGo);
  await play.until(() => strike() !== null, 'a sprite strikes', 90);
  await play.run(0.3);
  // In the units of the field: it must not hide the fight.
  expect(strike()!.hitNum.node.worldBox.height).toBeLessThan(1);
});

test('a sprite that finds the bag full comes as soon as a seat is free', async () => {
  // Ten sprites fill the ten seats that a new bag has.
  const full = Array.from({ length: 10 }, () => idOf(2, 1));
  const play = await start({ [ItemIdStatic.ItemIdGold]: 150 }, full);
  const { soulSpriteData: sprites } = playerData;
  await play.give(idOf(3, 1), 1);
  await play.run(1);
  // The eleventh is neither lost nor seated; the server keeps it in `waiting`.
  expect([sprites.getLeftSoulBag(), play.player.sprites.waiting]).toEqual([0, [idOf(3, 1)]]);
  // Merging empties seat 1, and the waiting sprite moves in there.
  await carry(play, 1, 2);
  await play.run(1);
  expect([sprites.seatAt(1).soulId, play.player.sprites.waiting]).toEqual([idOf(3, 1), []]);
  // The answer doesn't say what a further seat has cost, and while it is on its way nobody can tell what the next one does.
  play.server.faults.plan('connector.soulSpiritHandler.unlockSlot', { delay: 1000 });
  void sprites.onUnlockSlot();
  await play.run(0.3);
  // Agrees to the first seat, whose answer is held back for 1000 milliseconds.
  await play.tap('confirmwindow/解锁', 0.5);
  // Asked again while that answer is still out. A question now could name the wrong price, so no
  // window may open.
  void sprites.onUnlockSlot();
  await play.run(0.3);
  expect(play.views()).not.toContain('confirmwindow');
  await play.run(1);
  // One seat for 100 gold: 150 less 100 leaves 50, which shows that the second attempt cost
  // nothing.
  expect([sprites.maxSlot, playerData.bag.getAmount(ItemIdStatic.ItemIdGold)]).toEqual([11, 50]);
  expectAgreement(play);
});

test('a locked sprite is swallowed by none, and takes its lock along', async () => {
  const play = await start({}, [idOf(3, 1), idOf(3, 2), idOf(2, 5)]);
  const { soulSpriteData: sprites } = playerData;
  // Locks seat 1. Neither dragging the locked sprite onto one of its quality nor dragging another
  // onto it may change the bag.
  setLocked(1, true);
  await carry(play, 1, 2);
  await carry(play, 3, 1);
  expect(sprites.bagSlotList.slice(0, 3).map(({ soulId }) => soulId)).toEqual([
    ...[idOf(3, 1), idOf(3, 2), idOf(2, 5)],
  ]);
  // Seat 4 is empty, so this is a plain move, and the lock goes from seat 1 to seat 4 with the
  // sprite.
  await carry(play, 1, 4);
  expect([1, 4].map(isLocked)).toEqual([false, true]);
  // The server makes the move but its answer is lost. The client has to find out by itself, and
  // the lock must follow even then.
  play.server.faults.plan('connector.soulSpiritHandler.swapSeat', 'cut');
  await carry(play, 4, 1);
  await play.until(() => sprites.seatAt(1).soulId > 0, 'it has moved though the answer is lost', 40);
  expect([1, 4].map(isLocked)).toEqual([true, false]);
  // The experience of one goes into the other.
  await carry(play, 2, 3);
  // The sprite that was dragged survives in the seat it was dropped on, and the one that teaches
  // is used up.
  expect(sprites.seatAt(3)).toMatchObject({ soulId: idOf(3, 2), level: 4, exp: 3 });
  // The second seat of the fight is still closed.
  await carry(play, 3, -2);
  expect(sprites.seatAt(-2).soulId).toBe(0);
  expectAgreement(play);
});

test('sprites turn into others of their quality, and chests bring as many as there is room for', async () => {
  const play = await start({ [CHANGING_STONE]: 1, [SPRITE_CHEST]: 12 }, [idOf(4, 1), idOf(4, 2), idOf(9, 1)]);
  const { soulSpriteData: sprites } = playerData;
  const change = async (target: number) => {
    const changed = sprites.transferSoul(2, 1, target);
    await play.run(1);
    return changed;
  };
  // The target has to share the quality of the two given up. A refusal keeps the stone, as the
  // next change still succeeds with the only one.
  expect(await change(idOf(5, 1))).toBe(false);
  expect(await change(idOf(4, 3))).toBe(true);
  // Two sprites and one stone make one: the target takes seat 1, and seat 2 is free.
  expect([1, 2].map(slot => sprites.seatAt(slot).soulId)).toEqual([idOf(4, 3), 0]);
  expect(playerData.bag.getAmount(CHANGING_STONE)).toBe(0);

  const open = async (amount: number) => {
    // Goes straight to the server rather than through a screen, so what was used and gained is
    // handed to the bag below.
    const reply = gameApi.ask(GameRoute.connector_playerHandler_useItem, { itemId: SPRITE_CHEST, amount });
    await play.run(1);
    // A refused use may bring no reply; the empty object then leaves nothing to book.
    const { consumes, rewards } = (await reply) ?? {};
    void playerData.bag.resultData([...(consumes ?? []), ...(rewards ?? [])]);
    await play.run(1);
  };
  await open(10);
  // Ten chests don't fit into eight free seats, so none is opened: there are still 12. Eight do
  // fit, which leaves 4 chests and no seat.
  expect([playerData.bag.getAmount(SPRITE_CHEST), sprites.getLeftSoulBag()]).toEqual([12, 8]);
  await open(8);
  expect([playerData.bag.getAmount(SPRITE_CHEST), sprites.getLeftSoulBag()]).toEqual([4, 0]);

  expect(sprites.getAllCollectRedPoint()).toBe(true);
  await play.tap('soul_main/图鉴', 1);
  await play.tap('soul_collect/可领取', 1);
  // After a single tap no reward of the collection is left to claim.
  expect(sprites.getAllCollectRedPoint()).toBe(false);
  expect(playerData.bag.getAmount(SOUL_JADE)).toBeGreaterThan(0);
  expectAgreement(play);
});

test('a sprite whose call or deployment is not answered comes once, and fights', async () => {
  const play = await start({ [CALL_ITEMS[1]]: 0, [ItemIdStatic.ItemIdGold]: 1000 });
  play.server.faults.plan('connector.soulSpiritHandler.callNewOne', 'cut');
  await play.tap('soul_main/聚魂', 1);
  await play.until(() => playerData.soulSpriteData.getBagSoulSpriteCunt() === 1, 'the sprite is there', 40);
  // Waits on after the sprite has come, so that a second copy from a late update would show up in
  // the comparison.
  await play.run(2);
  expectAgreement(play);

  // The hero from before the deployment. He has to be replaced even though the answer to the swap
  // never comes.
  const hero = battle().ff.main;
  play.server.faults.plan('connector.soulSpiritHandler.swapSeat', 'cut');
  await carry(play, 1, -1);
  await play.until(() => playerData.soulSpriteData.seatAt(-1).soulId > 0, 'it has gone into the fight', 40);
  await play.until(() => battle().ff.main !== hero, 'the hero takes it along', 10);
});

test('seats of the fight open with the level, and each has its own red point', async () => {
  const play = await start();
  const { soulSpriteData: sprites } = playerData;
  // The first seat of the fight is open from the start and empty, which is enough for its point;
  // closed seats have none.
  expect([-1, -2, -3].map(slot => sprites.getFightSlotRed(slot))).toEqual([true, false, false]);
  play.unlock(Functions.SECOND_SEAT);
  await play.reload();
  // Read through `playerData` again, because `sprites` was taken before the reload.
  expect([-1, -2, -3].map(slot => playerData.soulSpriteData.getFightSlotRed(slot))).toEqual([
    true,
    true,
    false,
  ]);
});

test('free calls come anew with each day, and the entrance tells of them', async () => {
  const play = await start();
  const free = () => playerData.soulSpriteData.getCallSoulInfo(SoulCall.plain)?.count;
  // Uses up the three free calls of the day.
  for (const _ of [1, 2, 3]) await play.tap('soul_main/聚魂', 1);
  // With the screen closed, the new calls have to arrive without it.
  screen(play).close();
  expect([free(), playerData.soulSpriteData.getCallRed(SoulCall.plain)]).toEqual([0, false]);
  // A whole day in milliseconds, so midnight is passed whatever the hour.
  play.clock.advance(24 * 3600 * 1000);
  await play.until(() => free() === 3, 'the new calls are there', 30);
  expect(playerData.soulSpriteData.getCallRed(SoulCall.plain)).toBe(true);
});

test('the screen has all seats that can be had, and tells nothing of sprites that there are not', async () => {
  const play = await start();
  const { soulSpriteParametersRef: parameters } = sysData.sysSoulSprite;
  // Twenty prices on top of the ten seats of a new bag make 30 seats.
  vi.spyOn(parameters, 'packUnlock', 'get').mockReturnValue(Array.from({ length: 20 }, () => 100));
  screen(play).updateInfo();
  await play.run(0.1);
  // Only the next seat to buy, 11, shows its price; seat 30 is drawn without one.
  expect([screen(play).bagItems.length, seat(play, 30).costNode.active]).toEqual([30, false]);
  expect(seat(play, 11).costNode.active).toBe(true);
  explainSprite(99);
  await play.run(1);
  const { sName, activeSkill, attr_items } = play
    .find('soulSpriteDetailView')!
    .getComponentInChildren(SpriteDetails)!;
  // An id that no sprite has must leave the name empty and hide the skill and each attribute,
  // rather than show what the view was built with.
  const parts = [activeSkill, ...attr_items].map(({ node }) => node.active);
  expect([sName.text, parts.includes(true)]).toEqual(['', false]);
});
