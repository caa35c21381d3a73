/*
 * Plays through the offers that payments open and the gifts that come by the day. Most tests start
 * with startWith, go to a page through sysFuncOpen.goHome, tap its button and put the reward away
 * with closeReward, as the window would otherwise stay in front. They then compare the dots, the
 * client's playerData and the server's play.player. nextDay moves the clock on where an offer has
 * to renew itself.
 */
import { expect, test, vi } from 'vitest';
import { ActivityOnlineLottery } from '#features/online-lottery/activity-online-lottery';
import { gameApi } from '#startup/game-api';
import { DAY, dayNumber } from '#startup/game-calendar';
import { payMgr } from '#startup/payment/pay-mgr';
import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import { rechargeType } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { expectAgreement } from './agreement';
import { type Play, startPlay } from './bench';

const { ItemIdGoldEx } = ItemIdStatic;
/**
 * Both the client's actAlchemyData and the server's activities keep the record of the rebate under
 * this key.
 */
const CONSUME = 100_001;

async function startWith(...functions: FunctionOpenId[]): Promise<Play> {
  const play = await startPlay({ errors: /time out|Reward|rechargeCreate/ });
  // Everything is unlocked before the reload, so that the client starts with the functions already
  // open.
  for (const id of functions) play.unlock(id);
  await play.reload();
  await play.run(1);
  return play;
}

/** Buys gems. */
async function payFor(play: Play, price: number): Promise<void> {
  // There are entries for 6, 30 and 68 only; with another price typeId would be undefined despite
  // the exclamation mark. A price of 30 orders typeId 302 with rechargeId 1030.
  const typeId = { 6: 301, 30: 302, 68: 303 }[price]!;
  let isHere = false;
  const order = { type: rechargeType.shopGold, typeId, rechargeId: 1000 + price, productName: '' };
  // The callback's code is not looked at, so isHere says only that pay has answered. closeReward
  // then waits for the goods to show.
  payMgr.pay(order, () => {
    isHere = true;
  });
  await play.until(() => isHere, 'the goods come');
  await closeReward(play);
}

async function closeReward(play: Play): Promise<void> {
  // The wait is part of the helper, so it can directly follow the tap that earns the reward.
  await play.until(() => play.views().includes('rewardView'), 'the goods show');
  await play.run(0.3);
  await play.tap('rewardView/确定', 0.5);
}

async function openPage(play: Play, functionId: FunctionOpenId, text: string): Promise<void> {
  sysData.sysFuncOpen.goHome(functionId);
  // Works only for pages shown inside homeEnterLevel3View, and text must be something the page
  // displays. Functions with a view of their own are awaited by the view's name instead.
  await play.until(() => !!play.find(`homeEnterLevel3View/${text}`), 'the page shows');
  await play.run(0.3);
}

const nextDay = async (play: Play) => {
  // The day is read before the jump, because the wait below needs the old number to compare with.
  // The five seconds after it give the client time to follow.
  const day = dayNumber(play.server.now);
  play.clock.advance(DAY * 1000);
  await play.until(() => dayNumber(play.server.now) > day, 'it is the next day');
  await play.run(5);
};

test('one payment counts for the day, for the days in a row and for the rebate of the week', async () => {
  const play = await startWith(Functions.CONTINUOUS_PAY, Functions.TOTAL_RECHARGE);
  expect([Functions.CONTINUOUS_PAY, Functions.TOTAL_RECHARGE].map(hasDot)).toEqual([false, false]);
  await payFor(play, 30);
  await play.run(1);
  expect([Functions.CONTINUOUS_PAY, Functions.TOTAL_RECHARGE].map(hasDot)).toEqual([true, true]);
  expect(playerData.activityRechargeData.consumeData).toMatchObject({ gapday: 1, recharge: 30 });

  await openPage(play, Functions.TOTAL_RECHARGE, '累充：30元');
  // The one payment of 30 opens two steps. Closing the first reward uncovers the same label for
  // the second, and the dot goes once both are taken.
  for (let i = 0; i < 2; i++) {
    await play.tap('homeEnterLevel3View/领取', 0.5);
    await closeReward(play);
  }
  expect([play.player.paidSteps?.taken.length, hasDot(Functions.TOTAL_RECHARGE)]).toEqual([2, false]);
  await play.tap('homeEnterLevel3View/back', 0.3);

  sysData.sysFuncOpen.goHome(Functions.CONTINUOUS_PAY);
  await play.until(() => play.views().includes('continuousPayView'), 'the days show');
  await play.run(0.5);
  // The connection breaks on this request, so the client learns late that the day has been taken.
  // That is why the wait below gets a longer limit of 40.
  play.server.faults.plan('connector.playerHandler.getRechargeReward', 'cut');
  await play.tap('continuousPayView/领取', 0.5);
  await play.until(() => !hasDot(Functions.CONTINUOUS_PAY), 'it is known that the day has been taken', 40);
  expect(play.player.continuousPay).toEqual([1]);
  expectAgreement(play);

  await nextDay(play);
  // What was taken for the day's total is forgotten overnight, while the days in a row and the
  // week's sum go on.
  expect(playerData.totalRechargeData.totalRechargeGets).toEqual([]);
  await payFor(play, 6);
  await play.run(1);
  // Two days have been paid for, but only the first has been taken, hence day 2 with a list of
  // just 1.
  expect(playerData.activityRechargeData.continuousPay).toMatchObject({ day: 2, list: [1] });
  // The sum carries over from the day before: 30 + 6 = 36.
  expect(playerData.activityRechargeData.consumeData).toMatchObject({ gapday: 2, recharge: 36 });
  expect(hasDot(Functions.TOTAL_RECHARGE)).toBe(true);
});

test('the rebate of the week is taken once, by days and by the sum', async () => {
  const play = await startWith(Functions.CONTINUOUS_PAY);
  await payFor(play, 30);
  await play.run(1);
  // The promise is left alone because the next line waits for the view itself. Without a list view
  // the call does nothing, and the rebate would not show.
  void playerData.activityData.activityListView?.gotoActivity(CONSUME);
  await play.until(() => play.views().includes('activityConsume'), 'the rebate shows');
  await play.run(0.5);
  for (const tab of ['每日返利', '累充返利']) {
    await play.tap(`activityConsume/${tab}`, 0.3);
    await play.tap('activityConsume/领取', 0.5);
    await closeReward(play);
  }
  expect(playerData.activityRechargeData.consumeData).toMatchObject({ taskday: [1], taskrecharge: [1] });
  expect(playerData.actAlchemyData[CONSUME]).toEqual(play.player.activities[CONSUME]!.record);
  // Asks through the API for a reward that has already been taken, so the refusal is tested
  // without depending on what the page offers.
  const again = gameApi.activityApi.requestActivityGetReward(CONSUME, 1, 1);
  expect(await play.wait(again)).toBeFalsy();
  expectAgreement(play);
});

test('a gift that has been bought often enough comes for nothing, from the next day on', async () => {
  const play = await startWith(Functions.BUYOUT_GIFT);
  // Four purchases are one short of the goal, which is why the page speaks of one more. The
  // purchase below makes it five.
  play.player.purchases.total[44_105] = 4;
  await play.reload();
  await play.run(1);
  expect(hasDot(Functions.BUYOUT_GIFT)).toBe(false);
  await openPage(play, Functions.BUYOUT_GIFT, '再购买1次后，每日免费领取');
  await play.tap('homeEnterLevel3View/￥3', 2);
  await closeReward(play);
  // On the day of the last purchase there is neither a price nor a free button: the gift is sold
  // out until the day changes.
  expect([play.find('homeEnterLevel3View/￥3'), play.find('homeEnterLevel3View/免费')]).toEqual([
    undefined,
    undefined,
  ]);
  expect(play.text('homeEnterLevel3View')).toContain('已售罄');
  expectAgreement(play);
  // The page stays open over the change of day, so the free button has to appear without the page
  // being opened again.
  await nextDay(play);
  expect(hasDot(Functions.BUYOUT_GIFT)).toBe(true);
  await play.tap('homeEnterLevel3View/免费', 0.5);
  await closeReward(play);
  expect(hasDot(Functions.BUYOUT_GIFT)).toBe(false);
  expectAgreement(play);
});

test('the gift for supporters shows at the start until it is taken, and its title is worn', async () => {
  const play = await startPlay();
  expect(playerData.shop.checkDiscountTipsIsGet()).toBe(true);
  play.unlock(Functions.SPECIAL_OFFER);
  // New players are left in peace.
  play.player.info.level = 10;
  // The view shows at the start of the game, so the function and the level have to be set before
  // this reload.
  await play.reload();
  await play.until(() => play.views().includes('discountTipsView'), 'it shows');
  await play.run(0.5);
  await play.tap('discountTipsView/免费领取', 0.5);
  await closeReward(play);
  await play.run(1);
  // The title is checked on the server here and on the client in the next line.
  expect(play.player.info.equipSkinSet?.[SkinType.title]).toBe(7031);
  expect(playerData.role.getSkillIdByType(SkinType.title)).toBe(7031);
  expectAgreement(play);
  await play.reload();
  await play.run(2);
  expect(play.views()).toEqual(['homeView']);
});

test('a voucher each day', async () => {
  const play = await startWith(Functions.DAILY_VOUCHER);
  sysData.sysFuncOpen.goHome(Functions.DAILY_VOUCHER);
  await play.until(() => play.views().includes('daily_voucher'), 'it shows');
  await play.tap('daily_voucher/领取', 0.5);
  await closeReward(play);
  expect(play.text('daily_voucher')).toMatch(/已领取.*后可领取/);
  // A second tap, on the button that now says the voucher is taken, must change nothing: the count
  // below is still 1.
  await play.tap('daily_voucher/已领取', 0.3);
  expect([play.player.items[ItemIdGoldEx], hasDot(Functions.DAILY_VOUCHER)]).toEqual([1, false]);
  await nextDay(play);
  expect([play.find('daily_voucher/领取') !== undefined, hasDot(Functions.DAILY_VOUCHER)]).toEqual([
    true,
    true,
  ]);
});

test('gifts open one after the other, for nothing and for money, also when the game was closed', async () => {
  const play = await startWith(Functions.SEQUENCE_GIFTS);
  await play.until(() => hasDot(Functions.SEQUENCE_GIFTS), 'a gift waits');
  // Gift 102 stays closed until the one before it, 101, has been taken.
  expect(playerData.sequenceGiftData.isOpenGiftById(102)).toBe(false);
  sysData.sysFuncOpen.goHome(Functions.SEQUENCE_GIFTS);
  await play.until(() => play.views().includes('activitySequenceView'), 'they show');
  await play.run(0.5);
  await play.tap('activitySequenceView/btn_unlock', 0.5);
  await closeReward(play);
  // The next gift costs money, so nothing is waiting for free and the dot goes out.
  expect(hasDot(Functions.SEQUENCE_GIFTS)).toBe(false);
  // The request for the paid goods is lost and the game restarts soon after. The gift has to come
  // from the new start, without a second purchase.
  play.server.faults.plan('connector.shopHandler.rechargeGet', 'drop');
  await play.tap('activitySequenceView/￥6', 1.5);
  await play.reload();
  await play.until(() => playerData.sequenceGiftData.isGetGift(102), 'the gift is there', 60);
  expect(play.player.sequenceGifts?.[1]?.taken).toEqual([101, 102]);
  await play.run(1);
  expectAgreement(play);
});

test('the wheel spins for nothing, then for videos, and rests in between', async () => {
  const play = await startWith(Functions.ONLINE_LOTTERY);
  // Reports the video as watched at once, within the call itself, so the spin does not depend on a
  // real advertisement.
  vi.spyOn(cvSdk, 'showRewardedVideoAd').mockImplementation((_, ended) => ended(pe_adPlayState.success));
  sysData.sysFuncOpen.goHome(Functions.ONLINE_LOTTERY);
  await play.until(() => play.views().includes('activityOnlineLottery'), 'the wheel shows');
  await play.run(0.5);
  const lottery = play.find('activityOnlineLottery')!.getComponent(ActivityOnlineLottery)!;
  // The order matters: the three free spins come first, then the two for videos, which makes the
  // five counted at the end.
  for (const button of ['prompt', 'prompt', 'prompt', 'freeButton', 'freeButton']) {
    await play.tap(`activityOnlineLottery/${button}`, 0.3);
    // What is won is the player's before the light has come to rest.
    expectAgreement(play);
    await closeReward(play);
    // However the light has run, exactly one icon stays lit.
    expect(lottery.iconNode.filter(({ light }) => light.active)).toHaveLength(1);
    expect(hasDot(Functions.ONLINE_LOTTERY)).toBe(false);
    // The wheel rests after a spin, so 601 seconds are skipped before the next tap.
    play.clock.advance(601_000);
    await play.run(2);
  }
  expect(play.player.lottery?.rewardNum).toBe(5);
  expect(play.text('activityOnlineLottery')).toContain('免费0/2');
  // The wheel is still open when the day changes, and its text has to return to three spins by
  // itself.
  await nextDay(play);
  expect(play.text('activityOnlineLottery')).toContain('今日剩余次数：3次');
});
