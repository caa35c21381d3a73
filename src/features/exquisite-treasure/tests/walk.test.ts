/*
 * Plays through the treasure page as a player would: chooses prizes, loses the answer to a draw of
 * ten, draws again, and then forces the guaranteed prize. After each stage the page is compared
 * with the record.
 */
import { expect, test } from 'vitest';
import type { PrizeDrawRecord } from '#features/prize-draws/rows';
import { expectRecord, OPTION, recordOf, startAt } from '#features/prize-draws/tests/day-page';
import { playerData } from '#state/player-data';

const TREASURE = 1_400_001;
const COIN = 112_003;

test('the treasure: a lost answer leaves the page in order, and the greatest one comes when it is due', async () => {
  const play = await startAt('玲珑宝藏', { [COIN]: 20 });
  expect(play.text('prize_big')).toContain('80抽后必出');
  // Both prizes that are left to the player are chosen before the first draw.
  for (const prize of ['prize_big', 'prize_middle']) {
    await play.tap(prize);
    await play.run(0.5);
    await play.tap('activity_select_props/choice_cell');
    await play.tap('activity_select_props/确定');
    await play.run(0.5);
  }
  // Planned before the tap, so that it hits the answer to this very draw.
  play.server.faults.plan(OPTION, 'cut');
  await play.tap('activity_exquisite_treasure/寻宝10次');
  await play.until(() => playerData.bag.getAmount(COIN) === 10, 'the new login tells of the draw', 60);
  // The button stays closed until nobody waits for the answer any more.
  await play.run(10);
  expectRecord(play, TREASURE);
  await play.tap('activity_exquisite_treasure/寻宝1次');
  await play.until(() => !!play.find('rewardView'), 'prizes show');
  const record = recordOf<PrizeDrawRecord>(play, TREASURE);
  // Ten draws whose answer was lost and one more: the ten count once.
  expect(record.totalNum).toBe(11);
  expectRecord(play, TREASURE);

  // What the player has chosen is presented by itself.
  await play.run(0.5);
  await play.tap('rewardView/确定', 0.5);
  // One short of the 80 that the page promises, so the next draw must bring the great prize. The
  // count then starts again at 0.
  record.times = 79;
  await play.tap('activity_exquisite_treasure/寻宝1次');
  await play.until(() => !!play.find('commonGetAdvTop'), 'the great treasure shows');
  expect([record.times, play.find('rewardView')]).toEqual([0, undefined]);
  expectRecord(play, TREASURE);
});
