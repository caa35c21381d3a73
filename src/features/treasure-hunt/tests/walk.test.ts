/*
 * Plays the hunt from the first choice of a reward to choices for a later floor, by tapping
 * through the views as a player would. After the main steps it compares the record on the play's
 * side with the client's copy in playerData. The steps build on each other: coins, dug cells and
 * choices carry over, so their order matters.
 */
import { expect, test } from 'vitest';
import { GreatSlot } from '#features/treasure-hunt/great-slots';
import { HuntFloorItem } from '#features/treasure-hunt/preview';
import type { HuntRecord } from '#features/treasure-hunt/rows';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { showPropSourceView } from '#state/utils/rewards';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { ChoiceCell } from '#ui/widgets/choice-cell';

const HUNT = 3_100_001;
const { ItemTreasureHuntCoin: COIN } = ItemIdStatic;
const BADGE = 112_007;
const PAGE = 'activity_search_view';
const PREVIEW = 'activity_secrettreasure_preview';

test('a floor: great rewards are chosen, dug for, also with a lost answer, and the next floor opens', async () => {
  const play = await startPlay();
  play.player.info.level = 20;
  play.player.items[COIN] = 42;
  // The level and coins are set before the reload, so that the client starts out from them.
  await play.reload();
  await play.run(0.5);
  // Who asks where its items come from is led to its tab, far to the right.
  showPropSourceView(BADGE);
  await play.run(0.5);
  await play.tap('common_Access_methods_small/获取途径');
  await play.run(1);
  // Kept by reference: later steps read the changes from this object and also write into it.
  const record = play.player.activities[HUNT]!.record as HuntRecord;

  // With nothing chosen yet, the tap digs no cell but brings up the reminder and then the choice.
  await play.tap(`${PAGE}/0,0`);
  expect(play.find('尚有奖励未选择')).toBeDefined();
  await play.run(0.5);
  await play.tap('activity_search_choose_rewards/choice_cell');
  await play.tap('activity_search_choose_rewards/确定');
  await play.run(0.5);
  expect(Object.keys(record.rewardInfo[1]!.selectRewards)).toEqual(['0']);

  await play.tap(`${PAGE}/0,0`);
  await play.run(0.5);
  await play.tap('rewardView/确定', 0.5);
  expect([playerData.bag.getAmount(COIN), record.clickInfo[0]![0]]).toEqual([41, 1]);
  // The next dig takes effect, but its answer never reaches the client.
  play.server.faults.plan('connector.gActivityHandler.onActivityOption', 'cut');
  await play.tap(`${PAGE}/0,1`);
  // 42 coins less two digs. A dig paid for twice would leave 39 and let the wait run out.
  await play.until(() => playerData.bag.getAmount(COIN) === 40, 'the new login tells of the dig', 60);
  expect(playerData.actAlchemyData[HUNT]).toEqual(record);
  expectAgreement(play);
  await play.run(30);

  // The great reward lies below the last block, of which one cell is left.
  for (const cells of record.clickInfo) cells.fill(1);
  // Cell 5,5 belongs to block 3 * 2 + 2 = 8. Its other three cells are already dug, so this one
  // dig uncovers the reward that the next line places there.
  record.clickInfo[5]![5] = 0;
  record.rewardInfo[1]!.maxRewardPos = [8];
  await play.tap(`${PAGE}/5,5`);
  await play.run(0.5);
  expect(record.getReward[1]).toHaveLength(1);
  // The number of reward windows is left open, so they are closed until none is found.
  while (play.find('rewardView')) await play.tap('rewardView/确定', 0.5);
  await play.tap(`${PAGE}/下一层`);
  await play.run(0.5);
  expect(record.floor).toBe(2);
  expect(play.text(PAGE)).toContain('第2层');
  expect(playerData.actAlchemyData[HUNT]).toEqual(record);
  expectAgreement(play);

  // Great rewards of later floors can be chosen before he gets there.
  await play.tap(`${PAGE}/预览`, 1);
  // A function, so that the items are looked up afresh each time.
  const floors = () => play.find(PREVIEW)!.getComponentsInChildren(HuntFloorItem);
  // Index 1 is floor 2, where the player now stands.
  expect([floors().length, floors().findIndex(({ current }) => current.active)]).toEqual([12, 1]);
  await play.tap(floors()[2]!.slots.node.getComponentInChildren(GreatSlot)!, 0.5);
  const choices = play.find('activity_search_choose_rewards')!.getComponentsInChildren(ChoiceCell);
  // Skips the first cell, so pool positions 1 and 2 land in slots 0 and 1.
  for (const choice of choices.slice(1, 3)) await play.tap(choice);
  await play.tap('activity_search_choose_rewards/确定', 0.5);
  expect(record.rewardInfo[3]!.selectRewards).toEqual({ 0: 1, 1: 2 });
  // Three slots match the one choice for floor 1 and the two for floor 3; nothing has been chosen
  // for floor 2.
  expect(
    play
      .find(PREVIEW)!
      .getComponentsInChildren(GreatSlot)
      .filter(({ add }) => !add.active),
  ).toHaveLength(3);
});
