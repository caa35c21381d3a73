/*
 * Plays purchases, daily rewards and faster fights through the screens, from the tap on a price to
 * the gold on the server's player. Each test starts its own play, writes the state it needs
 * straight onto that player, and reloads so that the client starts from it. The helpers lead to
 * the cards and dismiss the goods window, which has to be gone before the next tap. Two tests plan
 * a network fault first, to show that a gift or a paid card still arrives exactly once. Those
 * about cards end with the agreement check or a look at the client's card data.
 */
import { expect, test, vi } from 'vitest';
import { DAY } from '#startup/game-calendar';
import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const { ItemIdGold: GOLD } = ItemIdStatic;
const { LIFE_CARD, MONTH_CARD } = PRIVILEGE_CARD_ID;

/** Somebody for whom cards are open, with income that waits. */
async function startAt(gold: number, errors?: RegExp): Promise<Play> {
  const play = await startPlay({ errors });
  for (const id of [Functions.PRIVILEGE_CARDS, Functions.IDLE_REWARDS]) play.unlock(id);
  play.player.items[GOLD] = gold;
  await play.reload();
  await play.run(1);
  return play;
}

async function openHub(play: Play): Promise<void> {
  // The list is opened only when the entrance isn't on screen yet, so the helper works from either
  // state.
  if (!play.find('充值好礼')) await play.tap('activityList/openBtn', 0.3);
  await play.tap('充值好礼');
  await play.until(() => play.views().includes('activityRechargeView'), 'the recharge gifts show');
  await play.run(0.3);
  await play.tap('activityRechargeView/特权', 0.3);
}

async function takeReward(play: Play): Promise<void> {
  await play.until(() => play.views().includes('rewardView'), 'the goods show');
  await play.tap('rewardView/确定', 0.3);
}

test('the month card brings more idle speed-ups, also after a reload', async () => {
  const play = await startAt(0);
  const speedUps = async () => {
    await play.tap('挂机奖励', 0.5);
    // The text is read while the window is open, and the window stays open: callers close it or go
    // on using it.
    const text = play.text('outboardView/left_num');
    return text;
  };
  expect(await speedUps()).toBe('(3/3)');
  await play.tap('outboardView/close', 0.3);

  await openHub(play);
  await play.tap('activityRechargeView/￥30', 0.5);
  await play.tap('activityCardView/￥30');
  await play.run(3);
  await takeReward(play);
  await play.until(() => play.text('activityRechargeView').includes('剩余29天'), 'the card is in force');
  // The purchase itself brings the 300 gold, as the player began with none.
  expect(play.player.items[GOLD]).toBe(300);
  await play.tap('activityCardView/close', 0.3);
  await play.tap('activityRechargeView/back', 0.3);
  expect(await speedUps()).toBe('(6/6)');

  await play.reload();
  // After a reload with a purchase on record this window comes up by itself, and has to be closed
  // before the idle rewards can be tapped.
  await play.until(() => play.views().includes('discountTipsView'), 'who has paid is thanked');
  await play.run(0.5);
  await play.tap('discountTipsView/close', 0.3);
  expect(await speedUps()).toBe('(6/6)');
  for (let i = 0; i < 3; i++) {
    await play.tap('outboardView/txt_desc', 0.5);
    await takeReward(play);
  }
  // Three uses take the count from 6 to 3 and the gold from 300 to 290, so together they cost 10.
  expect([play.text('outboardView/left_num'), play.player.items[GOLD]]).toEqual(['(3/6)', 290]);
  expectAgreement(play);
});

test('what waits is taken at once, and waits again on the next day', async () => {
  const play = await startAt(0);
  // The server clock counts milliseconds, while a card's buyTime is in whole seconds.
  const buyTime = Math.floor(play.clock.server.now() / 1000);
  // The card is written as bought but with nothing taken, so its reward waits without a purchase
  // that would add gold of its own.
  play.player.privileges[MONTH_CARD] = { buyTime, buyReward: 0, buyCount: 1 };
  await play.reload();
  await play.run(1);
  expect(hasDot(Functions.PRIVILEGE_CARDS)).toBe(true);
  await openHub(play);
  await play.tap('activityRechargeView/一键领取', 1);
  // Starting from 0, the gold shows exactly what the one tap collected, and the dot has to go with
  // it.
  expect([play.player.items[GOLD], hasDot(Functions.PRIVILEGE_CARDS)]).toEqual([120, false]);
  expectAgreement(play);
  // What is left waits behind an entrance, and the button leads there.
  await takeReward(play);
  await play.tap('activityRechargeView/一键领取', 1);
  expect(play.views()).toContain('activityMonthSignView');
  await play.tap('activityMonthSignView/back', 0.5);

  // DAY is in seconds and the clock advances in milliseconds.
  play.clock.advance(DAY * 1000);
  await play.until(() => hasDot(Functions.PRIVILEGE_CARDS), 'the next rewards wait', 60);
  // The card is still in force, so the new dot stands for a further day of the same purchase.
  expect(playerData.activityRechargeData.getCardInfo(MONTH_CARD)?.effect).toBe(1);
});

test('the free gift of the day comes once, though its answer gets lost', async () => {
  // The lost answer makes the client report a time out, so errors that match this pattern are
  // expected here.
  const play = await startAt(0, /time out|onGetDayReward/);
  sysData.sysFuncOpen.goHome(Functions.PRIVILEGE_CARDS);
  await play.until(() => !!play.find('homeEnterLevel3View/终身卡'), 'the cards show');
  await play.run(0.5);
  play.server.faults.plan('connector.privilegeHandler.onGetDayReward', 'cut');
  await play.tap('homeEnterLevel3View/每日礼包', 0.5);
  // The second tap has to wait until the client no longer offers the gift, otherwise it would only
  // repeat the open request.
  await play.until(() => !playerData.activityRechargeData.getPrivilegeDayFreeRed(), 'it is known', 30);
  await play.tap('homeEnterLevel3View/每日礼包', 0.3);
  // Two taps leave 20 gold, a single gift, and the second one is answered with the notice that
  // today's was taken.
  expect([play.player.items[GOLD], play.find('今日已领取') !== undefined]).toEqual([20, true]);
  expectAgreement(play);
});

test('a card that was paid for comes, though the game was closed before', async () => {
  const play = await startAt(0);
  // The fault is planned before the payment, so that the goods can't be fetched until the game has
  // been loaded again.
  play.server.faults.plan('connector.shopHandler.rechargeGet', 'drop');
  playerData.activityRechargeData.openCardView(Functions.LIFE_CARD);
  await play.until(() => play.views().includes('activityCardView'), 'the card shows');
  await play.tap('activityCardView/￥68', 1.5);
  await play.reload();
  // A function, so that each poll reads the card from the current player data.
  const card = () => playerData.activityRechargeData.getCardInfo(LIFE_CARD);
  await play.until(() => card()?.effect === 1, 'the card is there', 60);
  // One purchase and 680 gold show that the delivery made up for later happened once, not twice.
  expect([card()?.buyCount, play.player.items[GOLD]]).toEqual([1, 680]);
  expectAgreement(play);
});

test('a video makes fights faster for half an hour', async () => {
  const play = await startPlay();
  play.player.info.taskConditions = { 101: 10_005 };
  await play.reload();
  await play.run(1);
  const ad = vi.spyOn(cvSdk, 'showRewardedVideoAd');
  // The failure comes first: it must leave the speed at x1 and use up nothing, which the counter
  // of 1 after both passes confirms.
  for (const [state, speed] of [
    [pe_adPlayState.fail, 'x1'],
    [pe_adPlayState.success, 'x3'],
  ] as const) {
    ad.mockImplementation((_, ended) => ended(state));
    // If the window is still open from the failed video, the second pass goes straight on to the
    // next try.
    if (!play.views().includes('accelerate')) for (let i = 0; i < 2; i++) await play.tap('speedUpBtn', 0.3);
    await play.tap('accelerate/SpeedUpTime', 0.3);
    await play.tap('accelerateVideoView/观看', 0.5);
    expect(play.text('speedUpBtn')).toBe(speed);
  }
  expect([play.views(), play.player.cycles[CycleOperType.Day0_fightSpeedUp]]).toEqual([['homeView'], 1]);
  // Half an hour is 1800 seconds; one more puts the clock just past the end.
  await play.run(1801);
  expect(play.text('speedUpBtn')).toBe('x2');

  // Whoever only wants to go back isn't asked again and again.
  const asked: boolean[] = [];
  for (let i = 0; i < 4; i++) {
    await play.tap('speedUpBtn', 0.5);
    asked.push(play.views().includes('accelerate'));
    if (asked.at(-1)) await play.tap('accelerate/close', 0.5);
  }
  // Only the first of four taps brings up the window.
  expect(asked).toEqual([true, false, false, false]);

  // Once they are used up, the button leads to the card that makes fights faster for good.
  play.unlock(Functions.LIFE_CARD);
  // The day's count is set directly, which saves watching the remaining videos.
  play.player.cycles[CycleOperType.Day0_fightSpeedUp] = 3;
  await play.reload();
  await play.run(1);
  for (let i = 0; i < 2; i++) await play.tap('speedUpBtn', 1);
  expect(play.text('activityCardView')).toContain('终身卡');
});
