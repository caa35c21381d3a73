/*
 * Plays the deployment of skills by tapping and dragging cards, also with a server that is slow,
 * refuses or loses the connection. The tests prepare the player, open the deployment view and work
 * it through tapCard, tapSlot and carry. Outcomes are read from two places, slots() from the view
 * and deployed() from playerData, so a view that differs from the stored group is noticed. The
 * stage given to startWithSkills decides which slots are open.
 */
import { expect, test } from 'vitest';
import { game } from '#engine/game';
import { guideMask } from '#features/guide/guide-mask';
import { SkillCardItem } from '#features/skills/cells/skill-card-item';
import type { SkillPosNode } from '#features/skills/deploy/skill-pos-node';
import type { Fault } from '#server/connection/faults';
import { playerData } from '#state/player-data';
import { Functions, GuideType } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, type PlayOptions, startPlay } from '#tests/play/bench';
import { lift, moveFinger, press } from '#tests/play/screen';
import { viewManage } from '#ui/views/view-manage';

/** Of the swordsman; he begins with the first three. */
const [SPIN, STAB, WAVE, WOLF] = [1101, 1102, 1103, 1112];
const SET_GROUP = 'connector.skillNewHandler.setSkillGroup';

/**
 * Drops the empty slots, so it tells the order of the skills but not their places: [0, 1103, 0, 0,
 * 0] becomes [1103].
 */
const deployed = () => playerData.skill.getSkillGroup(0).filter(Boolean);
const view = () => viewManage.getViewByName<{ fightItems: SkillPosNode[] } & object>('SkillFightOnView')!;
const slots = () => view().fightItems.map(({ skillid }) => skillid);

/** A player who has come so far that his skills are open. */
async function startWithSkills(stage = 10_004, options: PlayOptions = {}): Promise<Play> {
  const play = await startPlay(options);
  const { info } = play.player;
  play.unlock(Functions.SKILLS);
  // In these tests 10_004 leaves two slots open; at 10_010 the fourth is open and the fifth is
  // not.
  info.taskConditions = { ...info.taskConditions, [TaskConditionType.value_stagePass]: stage };
  await play.reload();
  return play;
}

async function openSkills(play: Play): Promise<void> {
  await play.tap('技能', 1);
  await play.tap('skill_main/上阵', 0.5);
}

/**
 * Only a card active in the scene counts, so a hidden one with the same name is passed over.
 */
const cardOf = (name: string) =>
  game.scene
    .getComponentsInChildren(SkillCardItem)
    .find(({ sName, node }) => sName.text === name && node.activeInScene)!;

async function tapCard(play: Play, name: string): Promise<void> {
  // Where moveItem, the part that can be dragged, is inactive, the tap goes to click_node instead.
  const { moveItem, node } = cardOf(name);
  await play.tap(moveItem.node.active ? moveItem : node.child('click_node')!, 0.5);
}

async function tapSlot(play: Play, slot: number): Promise<void> {
  // Slots are counted from 1 here, fightItems from 0.
  await play.tap(view().fightItems[slot - 1]!, 0.5);
}

test('skills are deployed by taps, and taken down', async () => {
  const play = await startWithSkills();
  await openSkills(play);
  await tapCard(play, '回旋斩');
  await tapCard(play, '剑气');
  expect([slots(), deployed()]).toEqual([
    [SPIN, WAVE, 0, 0, 0],
    [SPIN, WAVE],
  ]);
  await tapCard(play, '剑气');
  expect(play.find('该技能已上阵')).toBeDefined();
  // Both open slots are taken, so a third skill is turned away with the hint to pass more stages.
  await tapCard(play, '突刺');
  expect(play.find('通关主线解锁更多技能')).toBeDefined();
  await tapCard(play, '铁壁');
  expect(play.find('该技能暂未获得！')).toBeDefined();
  expect(deployed()).toEqual([SPIN, WAVE]);
  const skills = playerData.getHeroSkill().map(({ skill }) => skill.Id);
  expect(skills).toEqual(expect.arrayContaining([SPIN, WAVE]));

  await tapSlot(play, 1);
  await play.tap('下阵', 0.5);
  // Emptying slot 1 does not make the skill in slot 2 move up.
  expect([play.views().at(-1), slots()]).toEqual(['skill_fight_on', [0, WAVE, 0, 0, 0]]);
  await play.tap('一键上阵', 0.5);
  expect(deployed()).toEqual([WAVE, STAB]);
  await play.tap('一键上阵');
  expect(play.find('已全部上阵')).toBeDefined();
  expectAgreement(play);
});

test('a skill that comes as an item or in pieces is learnt, and can take over the level of another', async () => {
  const play = await startWithSkills();
  play.player.skills.levels[SPIN] = 8;
  await play.reload();
  // 20_000 plus the id is the skill as an item, 30_000 plus the id its pieces.
  await play.give(20_000 + WOLF, 2);
  await play.give(31_108, 10);
  // Of two copies one becomes the skill, the other its pieces.
  expect([playerData.skill.getSkillLV(WOLF), playerData.bag.getAmount(30_000 + WOLF)]).toEqual([1, 10]);
  await play.give(20_000 + WOLF, 3);
  // He has the skill by now, so all three new copies turn into pieces: 10 + 3 * 10 = 40.
  expect([20_000 + WOLF, 30_000 + WOLF].map(id => playerData.bag.getAmount(id))).toEqual([0, 40]);
  await openSkills(play);
  // This skill is not owned yet, so the tap spends its 10 pieces to learn it and deploys nothing.
  await tapCard(play, '铁壁');
  expect([playerData.skill.getSkillLV(1108), playerData.bag.getAmount(31_108)]).toEqual([1, 0]);
  expect(play.text('skillGetRewardView')).toContain('铁壁');
  viewManage.getTopView()!.close();
  await play.run(0.5);
  // One of a career that is still to come can be learnt, but not yet be used.
  await play.give(31_113, 10);
  await tapCard(play, '万剑归宗');
  viewManage.getTopView()!.close();
  await play.run(0.5);
  // The first tap learnt the skill; this one tries to deploy it and is refused.
  await tapCard(play, '万剑归宗');
  expect([playerData.skill.getSkillLV(1113), deployed()]).toEqual([1, []]);
  expect(play.find('其他职业的技能无法上阵')).toBeDefined();

  await tapCard(play, '回旋斩');
  await tapSlot(play, 1);
  await play.tap('skillChangeView/替换', 0.5);
  await tapCard(play, '召唤战狼');
  await play.tap('skillChangeView/btnNode2/替换', 0.5);
  // The two levels have changed places: SPIN had 8 and WOLF had 1.
  expect([SPIN, WOLF].map(id => playerData.skill.getSkillLV(id))).toEqual([1, 8]);
  expect([slots()[0], cardOf('回旋斩').selectChange]).toEqual([WOLF, false]);
  expectAgreement(play);
});

test('a card can be carried to a slot', async () => {
  const play = await startWithSkills(10_010);
  await openSkills(play);
  const carry = async (name: string, slot: number) => {
    const to = view().fightItems[slot - 1]!.node.worldPosition;
    press(cardOf(name).moveItem);
    // Sooner, the list would follow the finger.
    await play.run(0.4);
    // The finger stops 20 short of the slot for a moment and then moves onto it, so the drag
    // arrives in two moves.
    moveFinger(to.x, to.y - 20);
    await play.run(0.1);
    moveFinger(to.x, to.y);
    lift(to.x, to.y);
    await play.run(0.5);
  };
  await carry('剑气', 4);
  expect(slots()).toEqual([0, 0, 0, WAVE, 0]);
  await carry('突刺', 5);
  expect([play.find('通关主线解锁更多技能') !== undefined, deployed()]).toEqual([true, [WAVE]]);
  // Slot 4 already holds WAVE, so the drop asks about an exchange instead of deploying at once.
  await carry('突刺', 4);
  expect(play.text('skillChangeView')).toContain('将技能剑气等级转换给技能突刺？');
  expectAgreement(play);
});

test('a change waits for the answer to the one before', async () => {
  const play = await startWithSkills();
  await openSkills(play);
  play.server.faults.plan(SET_GROUP, { delay: 1000 });
  await tapCard(play, '回旋斩');
  // tapCard lets only half a second pass, so the answer, a full second late, is still out and the
  // screen takes no tap.
  await expect(tapCard(play, '剑气')).rejects.toThrow('covered');
  await play.run(1);
  await tapCard(play, '剑气');
  expect(deployed()).toEqual([SPIN, WAVE]);
  expectAgreement(play);
});

test('the guide leads to the best card, also when that comes late', async () => {
  const play = await startWithSkills();
  play.memory.delete('skip_new_player_guide');
  playerData.guideData[GuideType.Skill] = 4;
  // It came before the skills were open.
  play.player.items[20_000 + WOLF] = 1;
  // The client's bag is set by hand too, as no reload follows to bring the item over.
  playerData.bag.setPopNum(20_000 + WOLF, 1);
  // The answer is held back so that the view opens before WOLF is learnt.
  play.server.faults.plan('connector.skillNewHandler.active', { delay: 300 });
  await openSkills(play);
  await play.until(() => playerData.skill.getSkillLV(WOLF) > 0, 'the skill is learnt');
  await play.run(0.5);
  // The target must be the card of WOLF by now, not one of the skills he began with.
  await play.tap(guideMask()!.pTargetNode!, 0.5);
  expect([deployed(), guideMask()!.isGuide, playerData.guideData[GuideType.Skill]]).toEqual([
    [WOLF],
    false,
    5,
  ]);
  expectAgreement(play);
});

test('the guide waits while a tap would only learn the first skill, and is over once another one fights', async () => {
  const play = await startWithSkills();
  const [pieces, count] = sysData.sysSkill.piecesOf(sysData.sysSkill.findById(WOLF)!)!;
  // Just enough pieces to learn WOLF, which he does not own yet.
  play.player.items[pieces] = count;
  await play.reload();
  play.memory.delete('skip_new_player_guide');
  playerData.guideData[GuideType.Skill] = 4;
  await play.tap('技能', 1);
  await play.tap(guideMask()!.pTargetNode!, 0.5);
  const step = () => [guideMask()!.isGuide, playerData.guideData[GuideType.Skill]];
  // The guide is hidden while its saved step stays at 4; deploying WAVE below moves it to 5.
  expect([play.views().at(-1), ...step()]).toEqual(['skill_fight_on', false, 4]);
  await tapCard(play, '剑气');
  expect([deployed(), ...step()]).toEqual([[WAVE], false, 5]);
});

// A refusal leaves the slots empty. In the other two cases SPIN must end up deployed, whether or
// not the server had carried out the first request.
test.each<[string, Fault, number[]]>([
  ['refuses', { refuse: 500 }, []],
  ['has done what it could not answer', 'cut', [SPIN]],
  ['never heard', 'drop', [SPIN]],
])('when the server %s, the slots show what is so', async (_, fault, expected) => {
  const play = await startWithSkills(10_004, { errors: /_skillitem\.add/ });
  await openSkills(play);
  play.server.faults.plan(SET_GROUP, fault);
  await tapCard(play, '回旋斩');
  // Leaves time to recover from a lost answer before the view and the stored group are compared.
  await play.run(8);
  expect([deployed(), slots().filter(Boolean)]).toEqual([expected, expected]);
  expectAgreement(play);
});
