/*
 * Plays the activity with two players. Bob takes the limited gift 11 first, which the client must
 * learn through the shared count; then the player taps his way to the same gift, gets it once and
 * gets nothing on asking again.
 */
import { expect, test } from 'vitest';
import { contextOf } from '#server/context';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const { ItemIdGold } = ItemIdStatic;
const SAIL = 1_100_001;

const held = ({ player }: Play, itemId: number) => player.items[itemId] ?? 0;

test('places of the first gifts are shared by all, and each player gets a gift once', async () => {
  const play = await startPlay();
  const { player } = play;
  const reach = contextOf(player).reach;
  reach(TaskConditionType.value_stagePass, 10_030);
  await play.reload();
  await play.until(() => playerData.actSailData.endTime > 0, 'it runs');
  await play.run(1);
  const bob = new Friend(play, 'bob');
  // Bob reaches the same stage as the player before he asks for the gift.
  contextOf(bob.player).reach(TaskConditionType.value_stagePass, 10_030);
  const take = (index: number) => ({ actId: SAIL, requestContent: JSON.stringify({ index }) });
  bob.ask('connector.gActivityHandler.onActivityOption', take(11));
  await play.run(0.2);
  expect(playerData.actSailData.areadyGetDic[11]).toBe(1);

  await play.tap('启航馈赠');
  await play.until(() => !!play.find('activitySailView'), 'the page shows');
  await play.tap('限量好礼');
  await play.run(0.3);
  // Bob's claim leaves 99 of 100 places; the player's own makes it 98 below.
  expect(play.text('activitySailView')).toContain('>99<');
  // Read before the tap, so that the difference is what the claim brought.
  const before = held(play, ItemIdGold);
  await play.tap('activitySailView/领取');
  await play.run(0.3);
  expect([held(play, ItemIdGold) - before, playerData.actSailData.rewardRecord]).toEqual([188, [11]]);
  expect(play.text('activitySailView')).toContain('>98<');
  // 11 is already in the player's record; 14 and 99 must bring nothing either.
  for (const index of [11, 14, 99])
    expect(
      await play.wait(gameApi.activityApi.requestActivityOption(SAIL, JSON.stringify({ index }))),
    ).toBeUndefined();
  expectAgreement(play);
});
