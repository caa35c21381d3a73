/*
 * Plays the growth of skills through the real screens: levels, stars, resets, groups, the guide
 * and the rewards for recommended sets. startWithSkills changes the server's player and reloads,
 * so that the client begins with the changed data. After that a test taps, lets game time run, and
 * reads the outcome from playerData or from the nodes on screen. expectAgreement then compares
 * both sides, so a change that reached only one of them fails the test.
 */
import { expect, test } from 'vitest';
import { game } from '#engine/game';
import { guideMask } from '#features/guide/guide-mask';
import { SkillCardItem } from '#features/skills/cells/skill-card-item';
import { OptionItem } from '#features/skills/grid/option';
import { SkillItem } from '#features/skills/grid/skill-item';
import { SkillView } from '#features/skills/grid/skill-view';
import { SkillRecommendItem } from '#features/skills/recommended/skill-recommend-view';
import { levelUp } from '#features/skills/upgrade/level-up';
import type { SkillUpgradeView } from '#features/skills/upgrade/skill-upgrade-view';
import { playerData } from '#state/player-data';
import { Functions, GuideType } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { lift, moveFinger, press } from '#tests/play/screen';
import { viewManage } from '#ui/views/view-manage';

/** Of the swordsman; he begins with the first three. */
const [SPIN, STAB, CUTS] = [1101, 1102, 1107];
const { ItemIdSkillLvExp: MATERIAL, ItemIdSkillPiece_4: ANY_RARE, ItemIdGold: GOLD } = ItemIdStatic;

async function startWithSkills(items: Record<number, number> = {}): Promise<Play> {
  const play = await startPlay();
  const { info } = play.player;
  play.unlock(Functions.SKILLS);
  // The stage passed decides how many slots are open: two at 10_004 and five at 10_015 in these
  // tests.
  info.taskConditions = { ...info.taskConditions, [TaskConditionType.value_stagePass]: 10_004 };
  Object.assign(play.player.items, items);
  // The client takes in the unlock, the stage and the items when it loads the player again.
  await play.reload();
  return play;
}

const upgradeView = () => viewManage.getViewByName<SkillUpgradeView>('SkillUpgradeView')!;

async function openUpgrade(play: Play, name: string): Promise<void> {
  await play.tap('技能', 1);
  const cards = game.scene.getComponentsInChildren(SkillCardItem);
  await play.tap(cards.find(({ sName }) => sName.text === name)!.node.child('click_node')!, 0.5);
}

/** Presses the level button for so many seconds, and moves the finger away before it leaves the screen. */
async function hold(play: Play, seconds: number, away = 0): Promise<void> {
  // The press point is kept because the finger must be lifted where it ended up; with away at 0
  // that is the button itself.
  const { x, y } = press(upgradeView().levelPanel.btnUpLv);
  await play.run(seconds);
  if (away) moveFinger(x, y + away);
  lift(x, y + away);
  await play.run(1);
}

const levelOf = (id: number) => playerData.skill.getSkillLV(id);

test('a tap raises a skill by a level, and a held button goes on by itself', async () => {
  const play = await startWithSkills({ [MATERIAL]: 200 });
  await openUpgrade(play, '回旋斩');
  await hold(play, 0.5);
  expect([levelOf(SPIN), play.find('长按可自动升级') !== undefined]).toEqual([2, true]);
  // One long press goes from level 2 to 6, for 23 + 37 + 53 + 69 of the material.
  await hold(play, 2.1);
  expect(levelOf(SPIN)).toBe(6);
  await hold(play, 0.5, 150);
  expect(levelOf(SPIN)).toBe(6);
  // What he has lasts for no more: he is told where it comes from, and the press is over.
  await hold(play, 3);
  // 200 less the five costs leaves 8, so holding on raises nothing more.
  expect([levelOf(SPIN), playerData.bag.getAmount(MATERIAL)]).toEqual([6, 200 - 10 - 23 - 37 - 53 - 69]);
  expectAgreement(play);
});

test('a star costs pieces of other skills as the player chooses, and a reset gives all back', async () => {
  const pieces = { 31101: 135, [ANY_RARE]: 4, 31107: 25 };
  const play = await startWithSkills({ ...pieces, [GOLD]: 60, [MATERIAL]: 10 });
  // The stars are set straight on the server without being paid for here, yet the reset below
  // refunds their price too.
  play.player.skills.stars[SPIN] = 3;
  await play.reload();
  await openUpgrade(play, '回旋斩');
  await play.tap('skillUpgradeView/升星', 0.5);
  // Pieces that come meanwhile count at once.
  await play.give(31_101, 1);
  expect(play.text('starPanel')).toContain('136/');
  // Back to 135, so that the sums below start from the amounts in pieces.
  await play.give(31_101, -1);
  await play.tap('starPanel/升星', 0.5);
  expect(play.find('请选择碎片！')).toBeDefined();
  await play.tap('starPanel/稀有碎片', 0.5);
  await play.tap('selectSkillPieceView/稀有碎片', 0.2);
  await play.tap('selectSkillPieceView/三连斩碎片', 0.2);
  // All 4 of ANY_RARE and 6 of the 25 pieces of 31107 make up the 10 that are asked for.
  expect(play.text('selectSkillPieceView')).toContain('已选择 10/10');
  await play.tap('selectSkillPieceView/确定', 0.5);
  // The choice outlasts a look at another skill.
  await play.tap('starPanel/btnRight', 0.5);
  await play.tap('starPanel/btnLeft', 0.5);
  await play.tap('starPanel/升星', 0.5);
  // Object.keys lists number keys in rising order, not as written: the amounts are those of
  // ANY_RARE, 31101 and 31107.
  const held = () => Object.keys(pieces).map(id => playerData.bag.getAmount(Number(id)));
  // Star 4 takes 100 of the skill's own pieces (135 to 35), besides the 4 and 6 chosen (4 to 0, 25
  // to 19).
  expect([playerData.skill.getSkillStar(SPIN), held()]).toEqual([4, [0, 35, 19]]);
  expectAgreement(play);

  await play.tap('starPanel/重置', 0.5);
  expect(play.text('confirmwindow')).toContain('免费重置1次');
  await play.tap('confirmwindow/重置', 0.5);
  // Back come the 100, 4 and 6 just paid, and 30 more of 31101 for the way from star 1 to 3: 35 +
  // 130 = 165.
  expect([playerData.skill.getSkillStar(SPIN), held()]).toEqual([1, [4, 165, 25]]);
  expectAgreement(play);

  // The next one of the day has a price.
  viewManage.getTopView()!.close();
  await play.run(0.5);
  await play.tap('skillUpgradeView/升级', 0.5);
  // Level 2 costs the 10 of the material that he has. The reset returns them and takes 50 of his
  // 60 gold.
  await hold(play, 0.1);
  await play.tap('levelPanel/重置', 0.5);
  expect(play.text('confirmwindow')).toContain('50勾玉');
  await play.tap('confirmwindow/重置', 0.5);
  expect([levelOf(SPIN), ...[GOLD, MATERIAL].map(id => playerData.bag.getAmount(id))]).toEqual([1, 10, 10]);
  expectAgreement(play);
});

test('one tap raises only what can be paid for together', async () => {
  const play = await startWithSkills({ [MATERIAL]: 25 });
  play.unlock(Functions.CAREER);
  await play.reload();
  await play.tap('角色', 0.5);
  await play.tap('hero_view/技能', 1);
  await play.tap('skill_page/一键升级', 0.5);
  // Each first raise costs 10, so 25 pays for two, and the 5 left over are too few for 1103.
  expect([SPIN, STAB, 1103].map(levelOf)).toEqual([2, 2, 1]);
  // The details of a skill follow what the player gets, and what he does there.
  await play.tap(game.scene.getComponentsInChildren(SkillItem)[0]!.moveItem, 0.5);
  // Level 3 costs 23 and he has 5, so there is no button. The gift must bring it while the view
  // stays open.
  expect(play.find('skillDetails/upbtn')).toBeUndefined();
  await play.give(MATERIAL, 100);
  await play.tap('skillDetails/upbtn', 0.5);
  const [card] = play.find('skillDetails')!.getComponentsInChildren(SkillCardItem);
  expect([levelOf(SPIN), card!.skillLv.text]).toEqual([3, '3']);
  viewManage.getTopView()!.close();
  await play.run(0.5);
  await play.tap('skill_page/一键上阵', 0.5);
  expect(playerData.skill.getSkillGroup(0).filter(Boolean)).toHaveLength(2);
  expectAgreement(play);

  // Another group is another start; the grid comes back when the list of groups has closed.
  await play.tap('skill_page/方案1', 0.5);
  const [first, second] = game.scene.getComponentsInChildren(OptionItem) as [OptionItem, OptionItem];
  const [slot] = first.optioncontent;
  // Raised from outside the list, the skill must still refresh the label of a slot that is already
  // shown.
  await play.wait(levelUp(slot!.skillid));
  expect(slot!.label.text).toBe(`lv.${levelOf(slot!.skillid)}`);
  await play.tap(second.changebtn, 0.5);
  await play.wait(second.changeGroupName('打首领'));
  await play.tap('skill_page/返回', 0.5);
  const page = game.scene.getComponentsInChildren(SkillView)[0]!;
  // The second group is the chosen one now and begins empty.
  expect([page.getAllGroup(), page.skillSV.node.activeInScene]).toEqual([[0, 0, 0, 0, 0], true]);
  expect(page.optionlabel.text).toBe('打首领');
  await play.tap(game.scene.getComponentsInChildren(SkillItem)[1]!.add, 0.5);
  // The skill lands in group 1, the one just chosen, not in group 0.
  expect(playerData.skill.getSkillGroup(1)).toEqual([STAB, 0, 0, 0, 0]);
  expectAgreement(play);
});

test('when all slots are taken, the player chooses which skill makes room', async () => {
  const play = await startWithSkills();
  const { info, skills } = play.player;
  play.unlock(Functions.CAREER);
  info.taskConditions = { ...info.taskConditions, [TaskConditionType.value_stagePass]: 10_015 };
  // SPIN is the one left out: the other five fill group 0, so adding it finds no free slot.
  const [last, ...others] = [SPIN, STAB, 1103, 1104, 1105, 1106];
  for (const id of [last!, ...others]) skills.levels[id] = 1;
  skills.groups[0] = others;
  await play.reload();
  await play.tap('角色', 0.5);
  await play.tap('hero_view/技能', 1);
  const { posNode } = game.scene.getComponentsInChildren(SkillView)[0]!;
  await play.tap(game.scene.getComponentsInChildren(SkillItem)[0]!.add, 0.5);
  // Index 1 is the second slot, so SPIN takes the place of 1103 and the other four stay where they
  // are.
  await play.tap(posNode[1]!.node, 0.5);
  expect(playerData.skill.getSkillGroup(0)).toEqual([others[0], last, ...others.slice(2)]);
  expectAgreement(play);
});

test('the guide leads from the first deployment to a level and a star, and nobody gets stuck', async () => {
  const play = await startWithSkills({ [MATERIAL]: 100, 31101: 20 });
  play.memory.delete('skip_new_player_guide');
  // Puts the guide at step 4, from which the taps below carry it on to 11.
  playerData.guideData[GuideType.Skill] = 4;
  await play.tap('技能', 1);
  const steps: (number | undefined)[] = [];
  // The limit of 12 ends the loop should the guide never finish, and the comparison of steps then
  // fails. A right run takes eight taps, the second of which leaves the step at 5.
  for (let i = 0; i < 12 && guideMask()!.isGuide; i++) {
    const { node_hit, pTargetNode } = guideMask()!;
    await play.tap(node_hit.active ? node_hit : pTargetNode!, 1);
    steps.push(playerData.guideData[GuideType.Skill]);
    const isDeployed = playerData.skill.getSkillGroup(0).some(Boolean);
    // The deployment view is closed directly, not by a guided tap, so this adds no entry to steps.
    if (isDeployed && viewManage.getTopView()!.getViewName() === 'SkillFightOnView') {
      viewManage.getTopView()!.close();
      await play.run(1);
    }
  }
  expect(steps).toEqual([5, 5, 6, 7, 8, 9, 10, 11]);
  expect([levelOf(SPIN), playerData.skill.getSkillStar(SPIN)]).toEqual([2, 2]);
  expectAgreement(play);
});

test('a recommended set is deployed with one tap, and pays for the skills that the player has', async () => {
  const play = await startWithSkills();
  // Adds two skills of the recommended set to those he starts with.
  for (const id of [1105, CUTS]) Object.assign(play.player.skills.levels, { [id]: 1 });
  // The set leaves a slot for what he uses already.
  play.player.info.taskConditions![TaskConditionType.value_stagePass] = 10_015;
  play.player.skills.groups[0] = [STAB, 0, 0, 0, 0];
  await play.reload();
  await play.tap('技能', 1);
  await play.tap('skill_main/上阵', 0.5);
  await play.tap('推荐阵容', 0.5);
  const [first] = game.scene.getComponentsInChildren(SkillRecommendItem);
  await play.tap(first!.claimButton, 0.5);
  expect([play.views().at(-1), playerData.bag.getAmount(MATERIAL)]).toEqual(['rewardView', 300]);
  viewManage.getTopView()!.close();
  await play.run(0.5);
  await play.tap(first!.deployButton, 0.5);
  // The four skills of the set come first, and STAB, deployed before, moves from the first slot to
  // the last.
  expect([play.views().at(-1), playerData.skill.getSkillGroup(0)]).toEqual([
    'skill_fight_on',
    [CUTS, 1105, 1103, SPIN, STAB],
  ]);
  expectAgreement(play);
  await play.reload();
  // Read after a fresh load, so the claim must have been kept by the server.
  expect(playerData.skill.getSkillCollectGets(11)).toBe(3);
});

test('who claims again while a lost answer is still unknown gets the next reward', async () => {
  const play = await startWithSkills();
  // With each skill of the set at level 1, more than one reward can be claimed.
  for (const id of sysData.sysSkill.getSkillRecommendList(1)[0]!.position) play.player.skills.levels[id] = 1;
  await play.reload();
  await play.tap('技能', 1);
  await play.tap('skill_main/上阵', 0.5);
  await play.tap('推荐阵容', 0.5);
  const [first] = game.scene.getComponentsInChildren(SkillRecommendItem);
  // Both faults are planned before the first claim: its exchange gets lost, and the new login that
  // follows is slow.
  play.server.faults.plan('connector.skillNewHandler.getCollectReward', 'drop');
  play.server.faults.plan('connector.loginHandler.login', { delay: 400 });
  // The second claim starts once the first has settled. A single claim ends at 3 in the test
  // above, so 5 shows that the next reward was reached.
  await play.wait(first!.onClickClaim().then(() => first!.onClickClaim()));
  expect(playerData.skill.getSkillCollectGets(11)).toBe(5);
  expectAgreement(play);
});
