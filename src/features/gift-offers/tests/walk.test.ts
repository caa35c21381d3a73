/*
 * Plays through the offers as a player would, with the client's state and the test server's player
 * side by side. Each test unlocks a function or changes the server's player, lets the client learn
 * of it, taps through the views and then compares both sides. Lost answers and passing time are
 * part of the play, since offers must survive the first and end with the second. Waiting goes by
 * play.run and play.until.
 */
import { expect, test } from 'vitest';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { SHOUCHONGID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils/server-time';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { ActivityFirstCharge } from '../first-charge/activity-first-charge';

/**
 * The function is unlocked first and the client reloaded after it, so that it starts with the
 * function open.
 */
async function startOpen(functionId: FunctionOpenId, errors?: RegExp): Promise<Play> {
  const play = await startPlay({ errors });
  play.unlock(functionId);
  await play.reload();
  await play.run(1);
  return play;
}

/**
 * Waits for the reward view before it taps, as the goods come only after the server has answered.
 */
async function takeReward(play: Play): Promise<void> {
  await play.until(() => play.views().includes('rewardView'), 'the goods show', 30);
  await play.tap('rewardView/确定', 0.3);
}

/** As the client does when a fight against a boss is lost. */
async function lose(play: Play): Promise<void> {
  void gameApi.ask(GameRoute.connector_giftPackHandler_requestShouChong, { type: 1 });
  await play.run(0.5);
}

test('a first charge that was paid comes after a reload: the first day once, the second tomorrow', async () => {
  const play = await startOpen(Functions.FIRST_CHARGE);
  playerData.role._roleData.level = 10;
  await lose(play);
  await play.until(() => play.views().includes('activityFirstCharge'), 'the offer shows by itself', 20);
  // A slip does not close it.
  await play.tap('activityFirstCharge/back', 0.3);
  expect(play.views()).toContain('activityFirstCharge');
  // What the precious piece is worth can be seen before it is paid for, in both places.
  const view = play.find('activityFirstCharge')!.getComponent(ActivityFirstCharge)!;
  // The first piece stands in the showcase, the second is the first item in the list of day one.
  // Each must open the same pop-up, which is closed again before the next tap.
  for (const piece of [view.showcase.item, view.days[0]!.items.children[0]!.getComponent(PropItem)!]) {
    await play.tap(piece, 0.5);
    expect(play.views().at(-1)).toBe('equipPopView');
    viewManage.getTopView()!.close();
  }

  // Planned before the tap, so that the purchase itself runs into it. What was paid for must then
  // arrive by way of the reload.
  play.server.faults.plan('connector.shopHandler.rechargeGet', 'drop');
  await play.tap('activityFirstCharge/￥6', 1.5);
  await play.reload();
  const record = () => playerData.role._roleData.shouchong ?? [];
  await play.until(() => record()[2] === 1, 'it is there', 60);
  // The record holds id, time, paid mark and claimed days. The time is left out, and [1, 1] means
  // paid with day 1 claimed.
  expect([record()[0], record().slice(2)]).toEqual([SHOUCHONGID, [1, 1]]);
  expect(play.player.offers.first).toEqual(record());
  expect(hasDot(Functions.FIRST_CHARGE)).toBe(false);

  // A day later the second reward is due, and the dot must come back.
  play.clock.advance(DAY * 1000);
  await play.reload();
  await play.run(1);
  expect(hasDot(Functions.FIRST_CHARGE)).toBe(true);
  // The weapon of the first day has dropped.
  await play.tap('equipPop/装备', 0.5);
  await play.tap('首充', 0.5);
  await play.tap('activityFirstCharge/领取', 0.5);
  await takeReward(play);
  // Day 2 has joined the claimed days, and with nothing more to take today the dot is out.
  expect([record().slice(2), hasDot(Functions.FIRST_CHARGE)]).toEqual([[1, 1, 2], false]);
  expectAgreement(play);
});

test('an offer that ends right after it has shown itself takes its view along', async () => {
  const play = await startOpen(Functions.FIRST_CHARGE);
  playerData.role._roleData.level = 10;
  await lose(play);
  await play.until(() => play.views().includes('activityFirstCharge'), 'the offer shows by itself', 20);
  const { effectTime = 0 } = sysData.sysShop.idToGiftRef.get(SHOUCHONGID) ?? {};
  // Moving the start back by the whole duration ends just this offer, where moving the clock would
  // touch everything else that depends on time.
  playerData.role._roleData.shouchong![1] = getSecond() - effectTime;
  await play.run(5);
  expect(play.views()).toEqual(['homeView']);
});

test('packs come as the player grows; a bought one goes, and the others stay', async () => {
  const play = await startOpen(Functions.LIMITED_OFFERS);
  await play.until(() => playerData.xianshi.length > 0, 'a pack is offered', 30);
  // The id is kept before the purchase, because the pack is gone from the list afterwards. The
  // defaults give 0 for an empty list instead of throwing.
  const [[giftId = 0] = []] = playerData.xianshi;
  sysData.sysFuncOpen.goHome(Functions.LIMITED_OFFERS);
  await play.run(0.5);
  await play.tap('activityGiftPack/￥6', 1.5);
  await takeReward(play);
  expect(playerData.xianshi.some(([id]) => id === giftId)).toBe(false);
  expect(play.player.offers.bought).toEqual([giftId]);
  expectAgreement(play);
});

/** Looks are on sale only for who has chosen his family. */
async function startSale(): Promise<Play> {
  const play = await startOpen(Functions.DIRECT_GIFTS);
  expect(playerData.zhigou).toEqual([]);
  // Changed on the server's player, so the client knows of it only after the reload that follows.
  play.player.info.roleType = 2;
  await play.reload();
  return play;
}

test('a special sale begins with a level, and is over once it is bought', async () => {
  const play = await startSale();
  await play.until(() => playerData.zhigou.length > 0, 'something is offered', 30);
  sysData.sysFuncOpen.goHome(Functions.DIRECT_GIFTS);
  await play.run(0.5);
  await play.tap('special_sale/￥45', 1.5);
  await takeReward(play);
  // With the only sale bought, its page must have closed by itself and left the home view alone.
  expect([playerData.zhigou, play.views()]).toEqual([[], ['homeView']]);
  expectAgreement(play);
});

test('a special sale that runs out takes its page along', async () => {
  const play = await startSale();
  await play.until(() => playerData.zhigou.length > 0, 'something is offered', 30);
  const [[giftId = 0] = []] = playerData.zhigou;
  const { effectTime = 0 } = sysData.sysShop.idToGiftRef.get(giftId) ?? {};
  // Leaves three seconds: after one the page is still there, and after four more both the offer
  // and the page are gone.
  playerData.zhigou = [[giftId, getSecond() - effectTime + 3]];
  sysData.sysFuncOpen.goHome(Functions.DIRECT_GIFTS);
  await play.run(1);
  expect(play.views()).toContain('special_sale');
  await play.run(4);
  expect([playerData.zhigou, play.views()]).toEqual([[], ['homeView']]);
});

test('daily deals: the free one once, though its answer gets lost, and all others together', async () => {
  // The answer that gets lost below ends in a time out, so that error is expected here.
  const play = await startOpen(Functions.DAILY_DEAL, /time out/);
  // The spread keeps the other conditions as they are; only 109 is replaced.
  play.player.info.taskConditions = { ...play.player.info.taskConditions, 109: 6 };
  await play.reload();
  await play.run(1);
  expect(hasDot(Functions.DAILY_DEAL)).toBe(true);
  sysData.sysFuncOpen.goHome(Functions.DAILY_DEAL);
  await play.run(0.5);
  play.server.faults.plan('connector.giftPackHandler.requestDailyDealFreeRward', 'cut');
  await play.tap('activityDailyDeal/免费');
  // No reward view can be awaited for the free deal, since its answer is cut. The dot going out
  // shows that the client knows it as taken.
  await play.until(() => !hasDot(Functions.DAILY_DEAL), 'it is known to be taken', 30);
  await play.tap('activityDailyDeal/￥18', 1.5);
  await takeReward(play);
  // Buying all together must also take away the button of a single deal, or it could be paid for
  // twice.
  expect([play.find('activityDailyDeal/￥3'), play.find('activityDailyDeal/￥18')]).toEqual([
    undefined,
    undefined,
  ]);
  expect(playerData.dailyDealInfo).toEqual([1, 1, 1, 1]);
  expectAgreement(play);
});

test('an offer that began while the connection was lost is there with the next one', async () => {
  const play = await startPlay();
  const offer: [number, number] = [36_001, getSecond()];
  // Goes to the server's player alone, so the client cannot know of it yet.
  play.player.offers.limited.push(offer);
  play.server.faults.plan('connector.playerHandler.taskData', 'cut');
  // This request runs into the planned cut. The offer must then appear without a reload of the
  // client.
  void playerData.role.getTask();
  await play.until(() => playerData.xianshi?.length === 1, 'the offer is known', 40);
  expect(playerData.xianshi).toEqual([offer]);
});
