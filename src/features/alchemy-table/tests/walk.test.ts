/*
 * Plays through the alchemy table as a player would, by tapping buttons and watching views. It
 * covers a draw of five, a draw whose answer is cut off, leaving the page in mid-draw, and the
 * last ring without chosen grand prizes. The steps share one session, so the coins and open places
 * of one step carry over to the next.
 */
import { expect, test } from 'vitest';
import { AlchemyPlace } from '#features/alchemy-table/activity-alchemy-table';
import type { AlchemyRecord } from '#features/alchemy-table/rows';
import { expectRecord, OPTION, openPage, recordOf, startAt } from '#features/prize-draws/tests/day-page';
import { playerData } from '#state/player-data';

const ALCHEMY = 2_100_001;
const ALCHEMY_COIN = 112_002;

test('the alchemy table: places open one after the other, the last ring asks for grand prizes', async () => {
  const play = await startAt('炼金台', { [ALCHEMY_COIN]: 100 });
  await play.tap('activity_alchemy_table/探索5次');
  await play.run(0.3);
  // Checked soon after the tap, before the wait for the light to come to rest.
  expectRecord(play, ALCHEMY);
  await play.until(() => play.views().includes('rewardView'), 'the light comes to rest');
  await play.run(0.5);
  await play.tap('rewardView/确定', 0.5);
  expect(recordOf<AlchemyRecord>(play, ALCHEMY).round_ids).toHaveLength(5);

  play.server.faults.plan(OPTION, 'cut');
  await play.tap('activity_alchemy_table/探索1次');
  // Of 100 coins, 5 went on the first five draws and 1 on this one, at 1 coin each in the first
  // ring.
  await play.until(
    () => playerData.bag.getAmount(ALCHEMY_COIN) === 94,
    'the new login tells of the draw',
    60,
  );
  await play.run(10);
  const places = play.find('activity_alchemy_table')!.getComponentsInChildren(AlchemyPlace);
  // Five places from the first draw and the one whose answer was cut off.
  expect(places.filter(({ got }) => got.active)).toHaveLength(6);

  // Who leaves while the light is running sees at once what he has won.
  await play.tap('activity_alchemy_table/探索1次', 0.3);
  expect(play.views()).not.toContain('rewardView');
  await play.tap('activityEveryday/back', 0.5);
  expect(play.views()).toContain('rewardView');
  expectRecord(play, ALCHEMY);

  // Jumps to the last ring with one of its 3 places open, hence the 探索2次 below. No grand prize is
  // chosen or won, so both lists have length 0 and `needsChoice` holds. The 93 coins left cover
  // the price of 5, so the tap gets past the check for money.
  Object.assign(recordOf<AlchemyRecord>(play, ALCHEMY), { round: 3, round_ids: [0] });
  await openPage(play, '炼金台');
  expect(play.text('activity_alchemy_table')).toContain('探索2次');
  await play.tap('activity_alchemy_table/探索1次');
  await play.until(() => play.views().includes('activity_choose_rewards'), 'a choice is asked for');
});
