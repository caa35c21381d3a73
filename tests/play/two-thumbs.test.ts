/*
 * Tests touches that overlap: what the first thumb holds must not spoil, when it is let go, what
 * the second thumb has done meanwhile. holdAndTap makes the touches for both tests, once with a
 * skill card and once with a button as the thing held.
 */
import { expect, test } from 'vitest';
import { touches } from '#engine/touch';
import { SkillCardItem } from '#features/skills/cells/skill-card-item';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { viewManage } from '#ui/views/view-manage';
import { middleOf } from '../../src/debug/shown';
import { expectAgreement } from './agreement';
import { type Play, startPlay } from './bench';
import { lift, nodeOf, press, type Target } from './screen';

/** One thumb rests on something while the other one taps; then both are lifted. */
async function holdAndTap(play: Play, held: Target, tapped: Target): Promise<void> {
  const first = press(held);
  await play.run(0.1);
  // The middle is taken only now, in case the node has moved since the first press.
  const second = middleOf(nodeOf(tapped))!;
  touches.start(1, second.x, second.y);
  await play.run(0.1);
  touches.end(1, second.x, second.y);
  lift(first.x, first.y);
  await play.run(1);
}

test('a held skill card is not deployed over the group that the other thumb has sent', async () => {
  const play = await startPlay();
  play.unlock(Functions.SKILLS);
  await play.reload();
  await play.tap('技能', 1);
  await play.tap('skill_main/上阵', 0.5);
  const card = nodeOf('skill_fight_on').getComponentInChildren(SkillCardItem)!;
  await holdAndTap(play, card.moveItem, '一键上阵');
  // A group of one could be the held card alone; more than one shows that the other thumb's group
  // has stayed.
  expect(playerData.skill.getSkillGroup(0).filter(Boolean).length).toBeGreaterThan(1);
  expectAgreement(play);
});

test('a held button does not close the view that a list of the other thumb hangs on', async () => {
  const play = await startPlay();
  await play.run(1);
  await play.tap('自动开箱', 0.5);
  await holdAndTap(play, '保存', nodeOf('【普通】或以上').parent!);
  // Letting go of 保存 has closed neither its own view nor the list above it.
  expect(play.views()).toEqual(['homeView', 'equip_auto', 'autoSelect_item']);
  viewManage.getTopView()!.close();
});
