/*
 * Builds the star, skill and tip cells from their scenes and checks what they show. The components
 * are registered first, and each test gets a fresh stage. Several tests feed one cell a row of
 * values out of order, so that anything left over from the value before would be noticed.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { registerComponents } from '#engine/registry';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { putTables } from '#state/testing/stage';
import { builtNode } from '#tests/ui-scene';
import { startUiStage, type UiStage } from '#tests/ui-stage';
import '#tests/player-stage';
import { PetStarItem } from '#ui/widgets/pet-star-item';
import { SkillStarItem } from '../../skills/cells/skill-star-item';
import { PetSkillTips } from '../details/pet-skill-tips';
import { PetSkillItem } from './pet-skill-item';

registerComponents({ SkillStarItem, PetStarItem, PetSkillItem, PetSkillTips });

let stage: UiStage;
beforeEach(async () => {
  stage = await startUiStage();
});

test('stars of a skill change their look with every fifth, then become a number', async () => {
  const item = (await builtNode('view/skill/skill_star')).getComponent(SkillStarItem)!;
  // Sums up the cell as "group: stars lit". The sixth group has no list of stars, so there the
  // text of its last child is read instead.
  const shown = (star: number) => {
    item.setData(star);
    const nodes = [
      item.starNode1,
      item.starNode2,
      item.starNode3,
      item.starNode4,
      item.starNode5,
      item.starNode6,
    ];
    // Gives the numbers of the visible groups from 1; if two were visible at once, both would
    // appear in the text.
    const tiers = nodes.flatMap((node, i) => (node.active ? [i + 1] : []));
    const lists = [item.star1_list, item.star2_list, item.star3_list, item.star4_list];
    const lit = lists[tiers[0]! - 1]?.filter(({ active }) => active).length;
    return `${tiers}: ${lit ?? nodes[tiers[0]! - 1]!.children.at(-1)!.components.map(c => 'text' in c && c.text)}`;
  };
  // Each group covers five stars: 6 is the first of group 2, 20 the fifth of group 4. Above 25 the
  // sixth group shows the rest as a number, so 31 gives 6.
  expect([26, 0, 5, 6, 10, 11, 20, 21, 25, 31].map(shown)).toEqual([
    ...['6: 1', '1: 1', '1: 5', '2: 1', '2: 5', '3: 1', '4: 5', '5: 1', '5: 5', '6: 6'],
  ]);
});

test('a pet has up to ten stars', async () => {
  const item = (await builtNode('view/pet/pet_star')).getComponent(PetStarItem)!;
  // For each layout, false if it is hidden, otherwise how many of its stars are lit.
  const shown = (star: number) => {
    item.init(star);
    const layouts = [item.starLayout, item.starLayout1, item.starLayout2];
    return layouts.map(({ active, children }) => active && children.filter(each => each.active).length);
  };
  // From 6 on the second layout counts from one again, so 6 lights one star and 10 lights five.
  // Values outside 0 to 10 hide all three.
  expect([10, 0, 3, 6, 11, -1].map(shown)).toEqual([
    [false, 5, false],
    [0, false, false],
    [3, false, false],
    [false, 1, false],
    [false, false, false],
    [false, false, false],
  ]);
});

test('a cell without a skill opens nothing, and explains the one it has', async () => {
  const cell = (await builtNode('view/pet/pet_skill')).getComponent(PetSkillItem)!;
  // Stands in for the loading of views, so the taps can be counted without opening anything.
  const open = vi.spyOn(stage.manager, 'shortLoad').mockResolvedValue(undefined);
  cell.init(0, 1);
  cell.onclickSkillDetail();
  expect([cell.skillName.node.active, open.mock.calls.length]).toEqual([false, 0]);
  cell.init(101, 3, false);
  expect([cell.skillName.node.active, cell.lv.text, cell.lockBg.active]).toEqual([false, 'Lv.3', false]);
  // The name appears only once it is given; `init` alone leaves it hidden.
  cell.setPetSkillName('传说3星解锁');
  expect([cell.skillName.node.active, cell.skillName.text]).toEqual([true, '传说3星解锁']);
  cell.onclickSkillDetail();
  expect(open.mock.calls[0]![0]).toBe(DRD.viewObject.petSkillTips);
});

test('tips tell the share that a skill has at its level', async () => {
  const { sysSkill } = sysData;
  // A real row with fixed effect and text, so the expected share does not move with the tables.
  const row = { ...sysSkill.findById(1101)!, effect: [1, 150_000], lvEffect: 10_000, txt: '造成#{1}伤害' };
  putTables({ sysSkill: { findById: () => row } });
  const tips = await stage.open<PetSkillTips>(DRD.viewObject.petSkillTips, view => view.setData2(1, 5));
  expect([tips.txt_desc.text, tips.icon.node.scaleX]).toEqual(['造成225%伤害', 1.3]);
  tips.setData2(1, 5, 1005);
  expect(tips.icon.node.scaleX).toBe(1.37);
  // Puts the real skill table back, which was taken aside before the stub replaced it.
  putTables({ sysSkill });
});
