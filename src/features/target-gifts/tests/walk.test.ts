/*
 * Plays the activity through its screen and compares what the client shows with the server's
 * record. Both tests begin with startOnSecondDay and close the reward window after each gain,
 * before the next tap. A second player sends claims straight to the server, to see which it
 * refuses.
 */
import { expect, test } from 'vitest';
import { SelectSlot } from '#features/shop/select/shop-select-props';
import type { TargetGiftRecord } from '#features/target-gifts/rows';
import { Friend } from '#server/testing/friend';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const ACTIVITY = 600_001;
const VIEW = 'activityDreamsView';
const { ItemIdGold } = ItemIdStatic;

const recordOf = (play: Play) => play.player.activities[ACTIVITY]!.record as TargetGiftRecord;

async function open(play: Play): Promise<void> {
  const button = `activity_list_${ACTIVITY}`;
  // The button may be hidden until the list is unfolded, which is done only then.
  if (!play.find(button)) await play.tap('activityList/更多', 0.5);
  await play.tap(button, 0.5);
}

async function startOnSecondDay(): Promise<Play> {
  const play = await startPlay({ errors: /time out|rechargeCreate/ });
  // Enough for the target of level 15, while the one for a box of level 5 stays open.
  play.player.info.level = 16;
  play.player.items[ItemIdGold] = 500;
  play.clock.advance(DAY * 1000);
  // Level, gold and clock were changed behind the client's back; after the reload it starts from
  // them.
  await play.reload();
  await play.run(1);
  await open(play);
  return play;
}

async function closeReward(play: Play): Promise<void> {
  await play.until(() => play.views().includes('rewardView'), 'the goods show');
  await play.run(0.3);
  await play.tap('rewardView/确定', 0.5);
}

test('the gift of the day comes once a day, also a month later, and a target pays once', async () => {
  const play = await startOnSecondDay();
  expect(playerData.actDressData.getRed()).toBe(true);
  await play.tap(`${VIEW}/领取`, 0.5);
  await closeReward(play);
  // The lower one was a target.
  expect(play.text(VIEW)).toMatch(/每日心愿.*宝箱达到5级.*等级达到15级 15\/15/s);
  // The same path as before: with the day's gift taken, it now finds the button of the target.
  await play.tap(`${VIEW}/领取`, 0.5);
  await closeReward(play);
  expect(recordOf(play)).toMatchObject({ dayreward: expect.any(Number), taskList: [1] });
  expect(playerData.actDressData.getRed()).toBe(false);
  expectAgreement(play);

  const bob = new Friend(play, 'bob');
  bob.player.info.level = 16;
  // True when the server accepts. The type is 1 for the gift of the day and 2 for a target, as in
  // TargetReward.
  const claim = (type: number, value: number) =>
    !bob.ask('connector.gActivityHandler.onGetReward', {
      actId: ACTIVITY,
      operType: type,
      operValue: value,
    }).errorCode;
  // The day's gift and target 1 each pay once and are then refused; target 4 is refused at the
  // first try.
  expect([claim(1, 1), claim(1, 1), claim(2, 1), claim(2, 1), claim(2, 4)]).toEqual([
    ...[true, false, true, false, false],
  ]);
  // The same day of an earlier month.
  const record = bob.player.activities[ACTIVITY]!.record as TargetGiftRecord;
  record.dayreward -= 31 * DAY;
  // Comparing only the day of the month could refuse the first claim here; the second must fail,
  // as the first renewed dayreward.
  expect([claim(1, 1), claim(1, 1)]).toEqual([true, false]);
});

test('gifts count for the activity, and goods of the dream shop for the day', async () => {
  const play = await startOnSecondDay();
  await play.tap(`${VIEW}/礼包`, 0.3);
  await play.tap(`${VIEW}/98`, 0.3);
  await play.tap('confirmwindow/购买', 0.5);
  await closeReward(play);
  await play.tap(`${VIEW}/￥6`, 0.5);
  await closeReward(play);
  expect(recordOf(play).buyGifts).toEqual({ 6002: 1, 6003: 1 });
  // The gift leaves the list only after a while, so the test waits for its price to go.
  await play.until(() => !play.find(`${VIEW}/￥6`), 'it is sold out');

  await play.tap(`${VIEW}/梦想商店`, 0.3);
  await play.tap(`${VIEW}/免费`, 0.5);
  await closeReward(play);
  expect(play.text(VIEW)).toMatch(/召唤补给.*心愿自选.*圣光石.*每日星光/s);
  // Nothing is paid for before everything has been chosen.
  await play.tap(`${VIEW}/￥12`, 0.5);
  // The tap on the price opened the choice. Both slots need something before the second tap on the
  // price can buy.
  for (const slot of [0, 1]) {
    await play.tap(play.find('select_props')!.getComponentsInChildren(SelectSlot)[slot]!.node, 0.3);
    await play.tap('select_props/choice_cell', 0.3);
  }
  await play.tap('select_props/确定', 0.5);
  await play.tap(`${VIEW}/￥12`, 0.5);
  await closeReward(play);
  // One purchase each, for the free goods and for the composed ones.
  expect(play.player.purchases.limit).toMatchObject({ 24101: 1, 24104: 1 });
  expectAgreement(play);
});
