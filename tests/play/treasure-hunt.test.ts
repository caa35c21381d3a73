/*
 * Plays one floor of a treasure hunt by its page, from the choice of a reward to the opening of
 * floor 2. The record is the server's own object: the test reads from it what the server knows,
 * and writes into it to skip most of the digging. At the end, the client's copy of the record has
 * to equal it.
 */
import { expect, test } from 'vitest';
import type { HuntRecord } from '#features/treasure-hunt/rows';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { expectAgreement } from './agreement';
import { startPlay } from './bench';

const HUNT = 3_100_001;
const { ItemTreasureHuntCoin: COIN } = ItemIdStatic;
const PAGE = 'activity_search_view';

test('a floor: great rewards are chosen, dug for, also with a lost answer, and the next floor opens', async () => {
  const play = await startPlay();
  play.player.info.level = 20;
  play.player.items[COIN] = 42;
  await play.reload();
  await play.run(0.5);
  await play.tap('activity_list_2000001');
  await play.run(0.3);
  // The last tab stands far to the right.
  for (const tab of ['每日累充', '炼金台']) {
    await play.drag(`activityEveryday/${tab}`, -400, 0);
    await play.run(1);
  }
  await play.tap('activityEveryday/秘境寻宝');
  await play.run(0.5);
  const record = play.player.activities[HUNT]!.record as HuntRecord;

  // No reward is chosen yet, so this tap brings only the notice. It costs nothing: after the real
  // dig on the same cell, 41 of the 42 coins are left.
  await play.tap(`${PAGE}/0,0`);
  expect(play.find('尚有奖励未选择')).toBeDefined();
  await play.run(0.5);
  await play.tap('activity_search_choose_rewards/choice_cell');
  await play.tap('activity_search_choose_rewards/确定');
  await play.run(0.5);
  expect(Object.keys(record.rewardInfo[1]!.selectRewards)).toEqual(['0']);

  await play.tap(`${PAGE}/0,0`);
  await play.run(0.5);
  await play.tap('rewardView/确定');
  expect([playerData.bag.getAmount(COIN), record.clickInfo[0]![0]]).toEqual([41, 1]);
  // The next dig loses its answer. The client still shows 41 coins until a new login tells it of
  // 40, hence the long wait.
  play.server.faults.plan('connector.gActivityHandler.onActivityOption', 'cut');
  await play.tap(`${PAGE}/0,1`);
  await play.until(() => playerData.bag.getAmount(COIN) === 40, 'the new login tells of the dig', 60);
  expect(playerData.actAlchemyData[HUNT]).toEqual(record);
  expectAgreement(play);
  await play.run(30);

  // All but one cell of the blocks.
  for (let i = 0; i < 6; i++) record.clickInfo[i]!.fill(1);
  // With this cell as the only one left closed, a single tap finishes the floor.
  record.clickInfo[5]![5] = 0;
  await play.tap(`${PAGE}/5,5`);
  await play.run(0.5);
  expect(record.getReward[1]).toHaveLength(1);
  // There may be more than one reward window, and each is closed before the button for the next
  // floor is tapped.
  while (play.find('rewardView')) await play.tap('rewardView/确定', 0.5);
  await play.tap(`${PAGE}/下一层`);
  await play.run(0.5);
  expect(record.floor).toBe(2);
  expect(play.text(PAGE)).toContain('第2层');
  expect(playerData.actAlchemyData[HUNT]).toEqual(record);
  expectAgreement(play);
});
