/*
 * Plays the three offers through from the tap to the reward: the chain that ends in a free gift,
 * the gift with its title, and the daily voucher. Purchases, red dots and the change of day are
 * checked on the screen, and the server's state is compared at several points.
 */
import { expect, test } from 'vitest';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { closeReward, nextDay, openPage, startWith } from '#tests/play/paying';

test('a gift that has been bought often enough comes for nothing, from the next day on', async () => {
  const play = await startWith(Functions.BUYOUT_GIFT);
  // Four purchases are written into the server's record, and the reload brings them to the client.
  // One more is then missing, as the tip below says.
  play.player.purchases.total[44_105] = 4;
  await play.reload();
  await play.run(1);
  // The free row isn't offered before the fifth purchase, so there is no dot yet.
  expect(hasDot(Functions.BUYOUT_GIFT)).toBe(false);
  // Opened through the second function, which also tests that it leads to the same page.
  await openPage(play, Functions.SECOND_BUYOUT_GIFT, '再购买1次后，每日免费领取');
  await play.tap('homeEnterLevel3View/￥3', 2);
  await closeReward(play);
  // The fifth purchase removes the paid row, and the free one can't be had on the same day.
  // Neither price is left to tap.
  expect([play.find('homeEnterLevel3View/￥3'), play.find('homeEnterLevel3View/免费')]).toEqual([
    undefined,
    undefined,
  ]);
  expect(play.text('homeEnterLevel3View')).toContain('已售罄');
  expectAgreement(play);
  await nextDay(play);
  // The new day lifts the limit while the totals stay, so the free gift can be taken.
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
  await play.reload();
  await play.until(() => play.views().includes('discountTipsView'), 'it shows');
  await play.run(0.5);
  await play.tap('discountTipsView/免费领取', 0.5);
  await closeReward(play);
  await play.run(1);
  // The title is looked for twice: first in the server's record, then in what the client believes
  // it wears.
  expect(play.player.info.equipSkinSet?.[SkinType.title]).toBe(7031);
  expect(playerData.role.getSkillIdByType(SkinType.title)).toBe(7031);
  expectAgreement(play);
  await play.reload();
  await play.run(2);
  // After two seconds only the home screen is there, so the gift that was taken has not been
  // offered again.
  expect(play.views()).toEqual(['homeView']);
});

test('a voucher each day', async () => {
  const play = await startWith(Functions.DAILY_VOUCHER);
  sysData.sysFuncOpen.goHome(Functions.DAILY_VOUCHER);
  await play.until(() => play.views().includes('daily_voucher'), 'it shows');
  await play.tap('daily_voucher/领取', 0.5);
  await closeReward(play);
  // The button says that the voucher is taken, and the countdown is visible.
  expect(play.text('daily_voucher')).toMatch(/已领取.*后可领取/);
  // A second tap on the same day brings nothing more: the item count below is still 1.
  await play.tap('daily_voucher/已领取', 0.3);
  expect([play.player.items[ItemIdStatic.ItemIdGoldEx], hasDot(Functions.DAILY_VOUCHER)]).toEqual([1, false]);
  // The view stays open over midnight and has to redraw itself, since nothing opens it again
  // before the check.
  await nextDay(play);
  expect([play.find('daily_voucher/领取') !== undefined, hasDot(Functions.DAILY_VOUCHER)]).toEqual([
    true,
    true,
  ]);
});
