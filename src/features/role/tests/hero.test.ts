/*
 * Plays whole scenes on the hero's pages against a test server. A test sets up play.player, the
 * server's side, and reloads so that the client takes it over; after that it taps buttons by their
 * visible text. Results are read from playerData, and expectAgreement checks that both sides still
 * match. Planned faults spoil an answer: "refuse" rejects the request, while "cut" loses the
 * answer although the server has acted.
 */
import { expect, test } from 'vitest';
import { guideMask } from '#features/guide/guide-mask';
import { CareerAwaken } from '#features/role/career/career-awaken';
import { gameApi } from '#startup/game-api';
import { PlayerData, playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, type PlayOptions, startPlay } from '#tests/play/bench';
import { battle } from '#tests/play/fighting';

const [TALENT_DROP, STONE, DUST, GOLD] = [10_001, 10_002, 10_003, 1006];
const [KNIGHT, MAGE] = [7, 11];

/** A player of some level and career, with whatever opens the pages of the hero. */
async function startWithHero(level: number, roleType = 1, options: PlayOptions = {}): Promise<Play> {
  const play = await startPlay(options);
  // Unlocking and editing the player touch the server alone, so the reload must follow them before
  // the page is opened.
  for (const id of [Functions.CAREER, Functions.TALENTS, Functions.AWAKENING]) play.unlock(id);
  Object.assign(play.player.info, { level, roleType });
  await play.reload();
  await play.tap('角色', 0.5);
  return play;
}

/**
 * Builds the look from career and worn skins together, so it shows whether both were updated.
 */
const model = () => playerData.getNewModel(playerData.getRoleId(), playerData.role._roleData.equipSkinSet);
/**
 * Empty slots hold 0 and are dropped, which leaves the ids of the skills in use.
 */
const deployed = () => playerData.skill.getSkillGroup(0).filter(Boolean);

test('at a branch the player chooses his career; a way back gives him all but the career', async () => {
  // The pattern names the error that the lost answer further down will report.
  const play = await startWithHero(20, 1, { errors: /重置职业失败/ });
  await play.give(TALENT_DROP, 50);
  const [first] = Object.keys(playerData.skill.skilldata.skillIdLvs).map(Number);
  const group = { groupId: 0, idList: JSON.stringify([first, 0, 0, 0, 0]) };
  // The skill group is set on the server and then in the client, since the bare request doesn't go
  // through the client's own code for it.
  await play.wait(gameApi.ask('connector.skillHandler.setSkillGroup', group));
  playerData.skill.usedSkill(0, [first!, 0, 0, 0, 0]);

  await play.tap('hero_view/天赋', 0.5);
  await play.tap('hero_view/升级', 0.5);
  // The first level takes 2 of the 50 drops and counts as one spent point.
  expect([playerData.talant.spentPoints, playerData.bag.getAmount(TALENT_DROP)]).toEqual([1, 48]);

  await play.tap('hero_view/职业', 0.5);
  await play.tap('hero_view/前往转职', 0.5);
  await play.tap('careerEvolve/法师', 0.5);
  await play.tap('careerEvolve/确定进阶', 5);
  expect(play.text('evolve_success')).toContain('法师');
  await play.tap('evolve_success/太棒了', 0.5);
  expect([playerData.getRoleId(), model()]).toMatchObject([MAGE, { model: 'fashi', weapon: 'staff_2' }]);
  // What he has trained goes on as the like of his new family.
  expect(deployed().map(id => Math.floor(id / 1000))).toEqual([2]);
  expectAgreement(play);
  // After a reload the look comes from the server's data, which proves that it was stored and not
  // merely shown.
  await play.reload();
  expect(model()).toMatchObject({ model: 'fashi', weapon: 'staff_2' });

  await play.tap('角色', 0.5);
  await play.tap('hero_view/重置', 0.5);
  expect(play.text('confirmwindow')).toContain('免费');
  await play.tap('confirmwindow/重置', 0.5);
  // The 2 drops come back to the 48, and the career is the one from before the branch.
  expect([playerData.getRoleId(), playerData.bag.getAmount(TALENT_DROP)]).toEqual([1, 50]);
  // The skin and the skill in use return to those of the first career as well.
  expect([playerData.role._roleData.equipSkinSet?.[SkinType.role], deployed()]).toEqual([1, [first]]);
  expectAgreement(play);

  // From now on it costs something.
  play.player.info.roleType = KNIGHT;
  // One learnt talent gives this reset something to hand back.
  play.player.talents = { 1: 1 };
  await play.reload();
  await play.tap('角色', 0.5);
  await play.tap('hero_view/重置', 0.5);
  // Without gold no window opens, so the hero's page is still on top.
  expect(play.views().at(-1)).toBe('hero_view');
  await play.give(GOLD, 600);
  await play.tap('hero_view/重置', 0.5);
  // A lost answer leaves none of it half done.
  play.server.faults.plan('connector.roleHandler.onCareerReset', 'cut');
  // The long wait leaves the client time to recover from the lost answer. The reset took 500 of
  // the 600 gold, once.
  await play.tap('confirmwindow/重置', 10);
  expect([playerData.getRoleId(), playerData.bag.getAmount(GOLD)]).toEqual([1, 100]);
  expect(playerData.talant.spentPoints).toBe(0);
  expectAgreement(play);

  // Who has learnt nothing has nothing to forget.
  play.player.info.roleType = KNIGHT;
  await play.reload();
  // The 100 left over and these 500 pay for another reset, this time with no talents learnt.
  await play.give(GOLD, 500);
  await play.tap('角色', 0.5);
  await play.tap('hero_view/重置', 0.5);
  await play.tap('confirmwindow/重置', 0.5);
  // Looks for the notice of success and also for the absence of the one for failure, since both
  // could appear.
  expect([play.find('重置职业成功') !== undefined, play.find('操作失败，请稍后再试')]).toEqual([
    true,
    undefined,
  ]);
});

test('careers to choose from look different, and keep their looks when the player wears them', async () => {
  await startPlay();
  const { role } = SkinType;
  const lookOf = (id: number, skins = {}) => PlayerData.getOtherPlayerModel(id, skins);
  // Goes through the careers beyond the first stage, where roleId lists those to choose from.
  for (const { roleId, showCareer } of sysData.sysHero.list.filter(row => row.stage > 1)) {
    const choice = roleId.flatMap(id => sysData.sysHero.findByIdList(id) ?? []);
    // A set drops duplicates, so equal sizes mean that no two choices share a model or a weapon.
    for (const part of ['model', 'weapon'] as const)
      expect(new Set(choice.map(({ id }) => lookOf(id)[part])).size).toBe(choice.length);
    // The last career wearing skin i + 1 must look like the career at index i; skin 1, for
    // example, gives the look of the first.
    for (const [i, id] of showCareer.entries())
      expect(lookOf(showCareer.at(-1)!, { [role]: i + 1 })).toEqual(lookOf(id));
  }
});

test('an advance that is refused changes nothing; one whose answer is lost shows all the same', async () => {
  const play = await startWithHero(35, 2, { errors: /转职失败/ });
  const { faults } = play.server;
  await play.tap('hero_view/前往转职', 0.5);
  // A refusal must leave the career at 2. The lost answer after it comes too late to stop the
  // advance, so the client has to end up at 3.
  faults.plan('connector.roleHandler.onCareerAdvance', { refuse: 500 });
  await play.tap('careerEvolve/确定进阶', 0.5);
  expect(playerData.getRoleId()).toBe(2);
  faults.plan('connector.roleHandler.onCareerAdvance', 'cut');
  await play.tap('careerEvolve/确定进阶', 10);
  expect([playerData.getRoleId(), model().weapon]).toEqual([3, 'sword_3']);
  // The hero of the home screen has it in his hand.
  expect(battle().upkeep.modeldata?.weapon).toBe('sword_3');
  expectAgreement(play);
});

test('talents open one after the other, and come back with a reset', async () => {
  const play = await startWithHero(20, 2, { errors: /天赋升级失败/ });
  await play.tap('hero_view/天赋', 0.5);
  await play.tap('hero_view/冒险', 0.5);
  // With no drops in the bag the tap ends at the notice, and no point is spent.
  await play.tap('hero_view/升级', 0.5);
  expect(playerData.talant.spentPoints).toBe(0);
  await play.give(TALENT_DROP, 300);
  const { faults } = play.server;
  faults.plan('connector.roleHandler.onTalantAllot', 'cut');
  // The server has raised the talent although its answer was lost; after the wait the client shows
  // the same single point.
  await play.tap('hero_view/升级', 8);
  expect(playerData.talant.spentPoints).toBe(1);
  expectAgreement(play);
  // Two more levels after the recovered one make 3 of 10, so the lost answer was counted once.
  for (let i = 0; i < 2; i++) await play.tap('hero_view/升级', 0.5);
  expect(play.text('hero_view')).toContain('强健体魄(3/10)');
  expectAgreement(play);
  await play.tap('hero_view/重置', 0.5);
  await play.tap('confirmwindow/重置', 0.5);
  // The whole 300 come back, whatever the three levels took.
  expect([playerData.talant.spentPoints, playerData.bag.getAmount(TALENT_DROP)]).toEqual([0, 300]);
  expectAgreement(play);
});

test('with all stamps the hero awakens', async () => {
  const play = await startWithHero(80, 9);
  await play.tap('hero_view/前往转职', 0.5);
  expect(play.text('hero_view')).toContain('激活全部8个印记');
  await play.tap('hero_view/back', 0.5);
  sysData.sysFuncOpen.goHome(Functions.AWAKENING);
  await play.run(0.5);
  // Once turned, the hero stays so, whatever comes meanwhile.
  const { hero_node: hero, touch_node } = play.find('hero_view')!.getComponentInChildren(CareerAwaken)!;
  const { scaleX } = hero;
  await play.drag(touch_node, 60, 0);
  // The drag turns the hero by changing scaleX. The gifts that follow make the page redraw, which
  // must not undo it.
  const turned = hero.scaleX;
  await play.give(STONE, 85);
  await play.give(DUST, 10);
  expect([turned < scaleX, hero.scaleX]).toEqual([true, turned]);
  // Eight stamps at 10 stones take 80 of the 85.
  for (let i = 0; i < 8; i++) await play.tap('hero_view/随机觉醒', 0.5);
  expect([playerData.awakenData.isAllStampActive(), playerData.bag.getAmount(STONE)]).toEqual([true, 5]);
  // Quick fingers pay once.
  await play.tap('hero_view/升1级');
  await play.tap('hero_view/升1级', 0.5);
  expect(playerData.bag.getAmount(DUST)).toBe(6);
  expectAgreement(play);
  await play.tap('hero_view/前往觉醒', 0.5);
  await play.tap('careerEvolve/确定进阶', 5);
  await play.tap('evolve_success/太棒了', 0.5);
  expect(playerData.getRoleId()).toBe(10);
  await play.tap('hero_view/转换觉醒道具', 0.5);
  expect(play.views().at(-1)).toBe('commonTransformItem');
  expectAgreement(play);
});

test('who is led to the talents learns one and sees what it opens', async () => {
  const play = await startWithHero(20, 2);
  await play.tap('hero_view/back', 0.5);
  await play.give(TALENT_DROP, 300);
  // The guide has to be allowed again and put at step 2, the state in which the talent page takes
  // over.
  play.memory.delete('skip_new_player_guide');
  playerData.guideData[8] = 2;
  await play.tap('角色', 1);
  const mask = guideMask()!;
  expect([mask.isGuide, mask.force]).toEqual([true, true]);
  // The pause is longer than the half second that the page waits before it explains the tree.
  await play.tap('hero_view/升级', 1);
  // Raising moves the guide to step 4, and the mask now stands on the tree until it is tapped.
  expect([playerData.talant.spentPoints, playerData.guideData[8]]).toEqual([1, 4]);
  expect([mask.isGuide, mask.rectId]).toEqual([true, 1]);
  await play.tap(mask.node_hit, 0.5);
  expect(mask.isGuide).toBe(false);
});
