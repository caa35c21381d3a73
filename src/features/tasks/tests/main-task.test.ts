/*
 * Plays the opening of the main line: opens a chest, puts on the drop, then taps the quest line
 * for each reward and reads which task follows.
 */
import { expect, test } from 'vitest';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';

test('the main line says what to do next, and pays for it', async () => {
  const play = await startPlay();
  await play.run(1);
  await play.tap(`开箱 x${playerData.bag.getAmount(ItemIdStatic.ItemIdBox)}`);
  await play.until(() => play.find('equipPop') !== undefined, 'the drop shows');
  await play.run(0.5);
  await play.tap('equipPop/装备', 1);
  expect(play.text('quest')).toMatch(/开启1个宝箱.*1\/1/);
  // Wearing one item is already at 1/1 when it appears, since the drop was put on before; level 2
  // is still open at 1/2.
  for (const next of [/穿戴1件装备.*1\/1/, /升到2级.*1\/2/]) {
    await play.tap('quest', 1);
    await closeTop(play);
    expect(play.text('quest')).toMatch(next);
    expectAgreement(play);
  }
});

/** Whatever lists rewards goes with a tap. */
async function closeTop(play: Play): Promise<void> {
  if (play.views().length > 1) viewManage.getTopView()?.close();
  await play.run(0.5);
}
