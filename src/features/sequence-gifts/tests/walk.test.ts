/*
 * Plays the gifts through with a client and a server. The first walk takes a free gift and pays
 * for the next while the hand-over is disturbed; the second empties one group so that the next can
 * begin. Both reach into the server's record as well as the client's, since the client works on
 * its own copy.
 */
import { expect, test } from 'vitest';
import { DAY } from '#startup/game-calendar';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils/server-time';
import { expectAgreement } from '#tests/play/agreement';
import { closeReward, startWith } from '#tests/play/paying';

test('gifts open one after the other, for nothing and for money, also when the game was closed', async () => {
  const play = await startWith(Functions.SEQUENCE_GIFTS);
  await play.until(() => hasDot(Functions.SEQUENCE_GIFTS), 'a gift waits');
  // 102 comes after 101 on the way, so it stays shut until 101 has been taken.
  expect(playerData.sequenceGiftData.isOpenGiftById(102)).toBe(false);
  sysData.sysFuncOpen.goHome(Functions.SEQUENCE_GIFTS);
  await play.until(() => play.views().includes('activitySequenceView'), 'they show');
  await play.run(0.5);
  await play.tap('activitySequenceView/btn_unlock', 0.5);
  await closeReward(play);
  // 102 is open by now, but it costs money, and paid gifts light no dot.
  expect(hasDot(Functions.SEQUENCE_GIFTS)).toBe(false);
  // The hand-over of the purchase is disturbed and the game loaded anew, so the gift has to arrive
  // after the restart.
  play.server.faults.plan('connector.shopHandler.rechargeGet', 'drop');
  await play.tap('activitySequenceView/￥6', 1.5);
  await play.reload();
  await play.until(() => playerData.sequenceGiftData.isGetGift(102), 'the gift is there', 60);
  expect(play.player.sequenceGifts?.[1]?.taken).toEqual([101, 102]);
  await play.run(1);
  expectAgreement(play);
});

test('a new group waits until the older one has ended, and then has all of its time', async () => {
  const play = await startWith(Functions.SEQUENCE_GIFTS);
  play.player.info.level = 30;
  await play.reload();
  const { sequenceGiftData: gifts } = playerData;
  await play.until(() => gifts.getMaxGiftGroup(1) !== undefined, 'the first runs');
  expect(gifts.getMaxGiftGroup(1)?.groupId).toBe(1);
  // This changes the client's copy and tells the listeners; the server's record is written by hand
  // below.
  gifts.take(101);
  expect(gifts.getAllGroupGiftRedPoint()).toBe(false);
  const others = [102, 103, 104, 105, 106];
  // The server's record has to be full before the client takes its last gift: that take finds
  // nothing left and asks for the groups again, and the reply replaces the client's copy.
  play.player.sequenceGifts![1]!.taken = [101, ...others];
  for (const id of others) gifts.take(id);
  await play.until(() => gifts.getMaxGiftGroup(1)?.groupId === 2, 'the next one begins');
  // More than four days are left, so the time of group 2 did not run down while group 1 was still
  // going.
  expect(gifts.getMaxGiftGroup(1)!.endTime).toBeGreaterThan(getSecond() + 4 * DAY);
});
