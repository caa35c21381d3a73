/*
 * Plays the growth path and the peak gifts through their views against a test server. Each walk
 * prepares the player on the server, reloads so that the client logs in with that state, and then
 * opens the screen and taps. What the client holds is compared with the server's records after the
 * purchases.
 */
import { expect, test } from 'vitest';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getNextSomeDay, getSecond } from '#state/utils/server-time';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { ageArea } from '#tests/play/unlock';

const [LEVEL_TASK, NEEDED_LEVEL] = [24_012, 8];

/**
 * The reward view may come a while after the tap that earns it, so its button is tapped only once
 * the view is there.
 */
async function takeReward(play: Play): Promise<void> {
  await play.until(() => play.views().includes('rewardView'), 'the goods show', 30);
  await play.tap('rewardView/确定', 0.3);
}

test('the growth path: a finished task, a free gift whose answer gets lost, and one for money', async () => {
  // The answer cut further down ends in a time-out, which this walk expects.
  const play = await startPlay({ errors: /time out/ });
  play.unlock(Functions.GROWTH_PATH);
  play.player.info.level = NEEDED_LEVEL;
  // As if the task had just been set.
  delete play.player.info.taskStatus?.[LEVEL_TASK];
  await play.reload();
  await play.run(1);
  // State 1 is done but unclaimed, which lights the dot; claiming makes it 2 and puts the dot out.
  expect([hasDot(Functions.GROWTH_PATH), playerData.chongchiGiftPack[LEVEL_TASK]]).toEqual([true, 1]);
  sysData.sysFuncOpen.goHome(Functions.GROWTH_PATH);
  await play.run(0.5);
  await play.tap('activityGrowthPathKaiFu/领取', 0.5);
  await takeReward(play);
  expect([hasDot(Functions.GROWTH_PATH), playerData.chongchiGiftPack[LEVEL_TASK]]).toEqual([false, 2]);
  await play.tap('activityGrowthPathKaiFu/第2天', 0.3);
  expect(play.find('1天后开启')).toBeDefined();
  await play.tap('activityGrowthPathKaiFu/back', 0.5);

  sysData.sysFuncOpen.goHome(Functions.GROWTH_GIFTS);
  await play.run(0.5);
  play.server.faults.plan('connector.giftPackHandler.buyGiftPack', 'cut');
  await play.tap('activityGrowthPathGift/免费');
  // The dot goes out as soon as the gift's id is in `kaifuGiftPack`, even though the purchase
  // itself was never answered.
  await play.until(() => !hasDot(Functions.GROWTH_GIFTS), 'the gift is known to be taken', 30);
  // The button waits for the answer that got lost.
  await play.run(5);
  await play.tap('activityGrowthPathGift/￥6', 1.5);
  await takeReward(play);
  expect({ ...playerData.kaifuGiftPack }).toEqual(play.player.growth.gifts);
  // One of two allowed purchases is used up.
  expect(play.text('activityGrowthPathGift')).toContain('限购：1/2');
  expectAgreement(play);
});

test('a page that is open when the next week begins stays, and counts on to the end of that week', async () => {
  const play = await startPlay();
  play.unlock(Functions.GROWTH_PATH);
  ageArea(play.player, 7);
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.GROWTH_PATH);
  await play.run(0.5);
  // Stops three seconds before midnight, so that the next six seconds cross into the new week.
  // About three seconds into it, seven days less those seconds are left, hence 6天23:59.
  play.clock.advance((getNextSomeDay(1) - getSecond() - 3) * 1000);
  await play.run(6);
  expect(play.text('activityGrowthPathKaiFu')).toMatch(/6天23:59.*第7天/);
});

test('peak gifts are sold once each; with the last one the offer is over', async () => {
  const play = await startPlay();
  play.unlock(Functions.PEAK_GIFTS);
  const gifts = sysData.sysShop.findByTypeShopRef(19).map(({ id }) => id);
  // All gifts but the first count as bought, so a single purchase completes the set.
  for (const id of gifts.slice(1)) play.player.purchases.total[id] = 1;
  await play.reload();
  await play.run(1);
  sysData.sysFuncOpen.goHome(Functions.PEAK_GIFTS);
  await play.run(0.5);
  await play.tap('peak_gifts/￥6', 1.5);
  await takeReward(play);
  expect([playerData.role._roleData.dianfeng, play.find('peak_gifts/￥6')]).toEqual([{}, undefined]);
  expectAgreement(play);
});
