/*
 * Taps through the home screen while the server's answers carry wild numbers, and then checks that
 * the player can go on as usual.
 */
import { expect, test } from 'vitest';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { expectAgreement } from './agreement';
import { startPlay } from './bench';

/** What the program says of things that its tables don't know; an exception says something else. */
const UNKNOWN = /错误|未找到|no prefab|no hero/;

const BUTTONS = ['关闭', '装备', '出售', '继续', '自动开箱', '背包', '宠物', '技能'];

test.each([1, 2, 3])('answers full of impossible numbers do no harm (seed %i)', async seed => {
  const play = await startPlay({ seed, faults: [['any request', 'wild', 1000]], errors: UNKNOWN });
  await play.run(1);
  // Going through the buttons twice lets the second round meet whatever the first has left open.
  for (const button of [...BUTTONS, ...BUTTONS]) {
    const node = play.find(button);
    if (node) await play.tap(node).catch(() => 'covered by another view');
    await play.run(0.5);
  }
  await play.run(10);

  // The faults end before the reload, so that the new login gets proper answers and both sides can
  // agree again.
  play.server.faults.clear();
  await play.reload();
  expectAgreement(play);
  const boxes = playerData.bag.getAmount(ItemIdStatic.ItemIdBox);
  await play.tap(`开箱 x${boxes}`);
  await play.until(() => play.views().includes('equipPop'), 'the drop shows');
  expect(play.player.equips).toHaveLength(1);
});
