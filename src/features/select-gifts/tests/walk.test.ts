/*
 * Plays the gift activity from its page down to the server: choosing what a pack holds, getting it
 * for nothing or for money, and being refused. The first two tests tap through the views and lose
 * an answer on the way. The third sends requests directly as a second player, so the server has to
 * refuse by itself.
 */
import { expect, test } from 'vitest';
import { SelectSlot } from '#features/shop/select/shop-select-props';
import { Friend } from '#server/testing/friend';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { openLaterTab } from '#tests/play/day-panel';

const ACTIVITY = 3_300_001;
const [FREE, FOR_GOLD, FOR_MONEY] = [33_001, 33_002, 33_003];
const CHOSEN = 1057;
const OPTION = 'connector.gActivityHandler.onActivityOption';
const { ItemIdGold } = ItemIdStatic;

async function openPage(): Promise<Play> {
  const play = await startPlay({ errors: /time out|rechargeCreate/ });
  // Level and gold are given to the server's player; the reload below brings them to the client.
  play.player.info.level = 25;
  play.player.items[ItemIdGold] = 200;
  await play.reload();
  await play.run(0.5);
  await openLaterTab(play, '自选礼包');
  return play;
}

test('a pack for nothing holds what was chosen, though the answer to the choice got lost', async () => {
  const play = await openPage();
  expect(play.text('activitySelectGift')).toMatch(/活动倒计时.*每日自选.*勾玉自选.*豪华自选/s);
  expect(playerData.selectGiftPackData).toMatchObject({ actId: ACTIVITY });
  // Something is still to be chosen.
  await play.tap('activitySelectGift/免费');
  await play.run(0.5);
  await play.tap('select_props/select_slot');
  await play.tap('select_props/choice_cell');
  // The server stores the choice, but the answer is lost, so the wait for the view to close is a
  // long one.
  play.server.faults.plan(OPTION, 'cut');
  await play.tap('select_props/确定');
  await play.until(() => !play.find('select_props'), 'it has been chosen', 20);
  // The last one on the list.
  expect(play.player.purchases.choices[FREE]).toEqual({ 0: 2 });
  // The client must have arrived at the same choice as the server, although it never got the first
  // answer.
  expect(playerData.shop.select_reward_id[FREE]).toEqual({ 0: 2 });
  // An item that the player lacks counts as 0, so the gain of 50 can be checked either way.
  const before = play.player.items[CHOSEN] ?? 0;
  await play.tap('activitySelectGift/免费');
  await play.run(0.5);
  await play.tap('rewardView/确定');
  expect(play.player.items[CHOSEN]).toBe(before + 50);
  // The daily pack stood first before; now that it is used up, it has moved behind the other two.
  expect(play.text('activitySelectGift')).toMatch(/勾玉自选.*豪华自选.*每日自选/s);
  expectAgreement(play);
});

test('a pack for money asks for all choices before it is paid, and counts though its goods got lost on the way', async () => {
  const play = await openPage();
  // Picks the slot by its position among the slots, as a tap by name could not tell the first from
  // the second.
  const choose = async (slot: number) => {
    await play.tap(play.find('select_props')!.getComponentsInChildren(SelectSlot)[slot]!.node, 0.3);
    await play.tap('select_props/choice_cell', 0.3);
  };
  await play.tap('activitySelectGift/￥30', 0.5);
  await choose(0);
  await play.tap('select_props/确定', 0.5);
  // With only slot 0 filled, the price button leads back to the choice and not to the payment.
  // Only after slot 1 is filled as well does the third tap pay.
  await play.tap('activitySelectGift/￥30', 0.5);
  expect(play.player.purchases.choices[FOR_MONEY]).toEqual({ 0: 2 });
  await choose(1);
  await play.tap('select_props/确定', 0.5);
  play.server.faults.plan('connector.shopHandler.rechargeGet', 'cut');
  await play.tap('activitySelectGift/￥30', 0.5);
  // Read anew on each check: the count has to appear without another tap, although the answer that
  // brings the goods was cut.
  const counts = () => play.text('activitySelectGift').includes('每周限购：1/3');
  await play.until(counts, 'the page shows the purchase', 60);
  expect(play.player.purchases.total[FOR_MONEY]).toBe(1);
  expectAgreement(play);
});

test('a reward that is not in the pack is refused, and so is a second pack for nothing', async () => {
  const play = await startPlay();
  const bob = new Friend(play, 'bob');
  bob.player.info.level = 25;
  const choose = (shopId: number, choices: object) => {
    // The choices are JSON text within JSON text: selectRewards is a string inside the content,
    // which is turned into a string itself.
    const content = { opt: 2, shopId, selectRewards: JSON.stringify(choices) };
    return bob.ask(OPTION, { actId: ACTIVITY, requestContent: JSON.stringify(content) });
  };
  const buy = () => bob.ask('connector.shopHandler.shopBuy', { shopId: FREE, times: 1 }).errorCode ?? 0;
  expect(choose(FOR_GOLD, { 1: 2 }).errorCode ?? 0).toBe(0);
  // Slot 0 has no choice 9, and the pack has no slot 5.
  for (const choices of [{ 0: 9 }, { 5: 0 }]) expect(choose(FOR_GOLD, choices).errorCode).toBeTruthy();
  expect(choose(206, { 0: 0 }).errorCode).toBeTruthy();
  // The refused requests must leave no trace: only the first, valid choice is stored.
  expect(bob.player.purchases.choices).toEqual({ [FOR_GOLD]: { 1: 2 } });
  // The calls run from left to right, so the first takes the free pack and the second finds it
  // used up.
  expect([buy() === 0, buy() === 0]).toEqual([true, false]);
});
