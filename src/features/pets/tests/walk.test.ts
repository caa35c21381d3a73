/*
 * Plays through the pets page by taps and drags, with a test server that answers them. A test
 * begins with startWithPets, or with startAtStars, which builds on it. After that, lineUp reads
 * the line-up from the client's state and position finds its places in the scene, the bag tells
 * what was used up, and expectAgreement is called once changes have settled. Answers that are to
 * come late, be refused or get lost are planned on the server's faults before the tap they
 * concern, since the plan must be there when the request arrives.
 */
import { expect, test } from 'vitest';
import { game } from '#engine/game';
import { PetItem } from '#features/pets/cells/pet-item';
import { PetListRow } from '#features/pets/cells/pet-list-row';
import { PetPosNode } from '#features/pets/cells/pet-pos-node';
import { PetDetails } from '#features/pets/details/pet-details';
import { deployPet } from '#features/pets/line-up';
import { _OptionItemPetBtn, PetOptionItem } from '#features/pets/line-ups/pet-option';
import { PetSuggestLineupSkillItem } from '#features/pets/line-ups/pet-suggest-lineup-view';
import { PetUsedItem } from '#features/pets/line-ups/pet-usedbg';
import { PetAllPreviewItem } from '#features/pets/pet-all-preview';
import { PetStarUpRow } from '#features/pets/stars/pet-upgrade-preview';
import { contextOf } from '#server/context';
import { fighterOf } from '#server/fight-records';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { AttrNames } from '#state/public-def/attributes';
import { Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, type PlayOptions, startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';

/** Foxes, owls and turtles of the lowest quality; the player begins with some of each. */
const [FOX, OWL, TURTLE] = [11_101, 11_201, 11_301];

/**
 * Ids of the current scheme in the order of their places. An empty place gives 0, so
 * filter(Boolean) counts the filled ones.
 */
const lineUp = () => playerData.pet.getIScheme().map(({ id }) => id);
/**
 * Places count from 1 while lineUp counts from 0: position(1) shows lineUp()[0]. The node is
 * looked up anew on each call.
 */
const position = (place: number) =>
  game.scene.getComponentsInChildren(PetPosNode).find(({ entry }) => entry.iPos === place)!;

/** The fox without stars, and what it becomes with the first one and with all. */
const [LEGEND, STAR_1, ALL_STARS] = [11_107, 11_108, 11_117];

/** A player who has come so far that his pets are open, with all positions but the last. */
async function startWithPets(options: PlayOptions = {}): Promise<Play> {
  const play = await startPlay(options);
  const { info } = play.player;
  play.unlock(Functions.PETS);
  info.taskConditions = { ...info.taskConditions, [TaskConditionType.value_stagePass]: 10_007 };
  // The unlocking and the stage condition are set on the player's record, so the reload comes
  // after both and before the tap that opens the page.
  await play.reload();
  await play.tap('宠物', 0.5);
  return play;
}

test('pets are deployed from the list, change places and are taken down', async () => {
  const play = await startWithPets();
  const before = playerData.attr.getFightScore();
  await play.tap('petMainView/上阵', 0.5);
  await play.tap('petMainView/上阵', 0.5);
  expect(lineUp().filter(Boolean).length).toBe(2);
  // Three are expected although two already stand in the line-up: being deployed does not take the
  // mark away.
  const marked = game.scene.getComponentsInChildren(PetItem).filter(({ newTag }) => newTag.activeInScene);
  expect(marked, 'they are new until the player leaves the page').toHaveLength(3);
  await play.run(2);
  expect(playerData.attr.getFightScore()).toBeGreaterThan(before);
  const [first, second] = lineUp();
  // The pet in the first place is the one that goes with the hero, so the swap below changes that
  // too.
  expect(playerData.getHeroPet()?.id).toBe(first);

  // Both world positions are read before the drag; their difference is the way from place 1 to
  // place 2.
  const [from, to] = [1, 2].map(place => position(place).moveItem.node.worldPosition);
  await play.drag(position(1).moveItem, to!.x - from!.x, to!.y - from!.y);
  await play.run(0.5);
  expect(lineUp().slice(0, 2)).toEqual([second, first]);
  expect(play.player.gearLooks?.[SkinType.companion], 'whom others see beside him').toBe(second);
  expectAgreement(play);

  // All positions are taken: the third pet waits for one.
  await play.tap('petMainView/上阵', 0.5);
  // The hint asks the player to tap the pet that is to be replaced.
  expect(play.find('请点击要替换的宠物')).toBeDefined();
  await play.tap(position(2).moveItem, 0.5);
  // After the swap the first pet stood in place 2, where the third has now replaced it. The
  // line-up and the replaced pet together must therefore be the three kinds, each once; sorting
  // makes the test independent of which was deployed first.
  expect([...lineUp().slice(0, 2), first].sort()).toEqual([FOX, OWL, TURTLE]);

  await play.tap(position(1).reduce, 0.5);
  expect([lineUp()[0], position(1).addnode.active]).toEqual([0, true]);
  // This button fills all open places at once, so the place just emptied is taken again and two
  // pets stand there.
  await play.tap('petMainView/一键上阵', 0.5);
  expect(lineUp().filter(Boolean).length).toBe(2);
  expectAgreement(play);
});

test('of quick taps each pet gets a place of its own, and a waiting one takes what becomes free', async () => {
  const play = await startWithPets();
  // Late answers keep the first deployment under way while the next taps come in.
  play.server.faults.plan('connector.companionHandler.onCompanionShangZhen', { delay: 500 }, 2);
  const [turtle, owl, fox] = game.scene.getComponentsInChildren(PetListRow);
  // The turtle is tapped twice. Were the second tap to count as a new deployment, the turtle could
  // take place 2 as well and leave none for the owl.
  for (const { deploy } of [turtle!, turtle!, owl!]) await play.tap(deploy);
  await play.run(1);
  expect(lineUp().slice(0, 2)).toEqual([TURTLE, OWL]);
  // Both places are taken, so the fox has to wait. Emptying place 1 does not put it there yet; the
  // tap on the free place does.
  await play.tap(fox!.deploy, 0.5);
  await play.tap(position(1).reduce, 0.5);
  await play.tap(position(1).free, 0.5);
  expect(lineUp().slice(0, 2)).toEqual([FOX, OWL]);
  expectAgreement(play);
});

test('joined pets come back as a better one, which takes the place of those that are gone', async () => {
  const play = await startWithPets();
  // The foxes at the start do not suffice for joining, so the window says that items are lacking.
  await play.tap('petMainView/一键合成', 0.5);
  expect(play.text('confirmwindow')).toContain('道具不足');
  await play.tap('confirmwindow/取消', 0.5);
  await play.give(FOX, 2);
  // One with all stars can rise no further, whatever is joined.
  await play.give(ALL_STARS, 1);
  // The fox has the last row, after the turtle and the owl, and is the only one with enough copies
  // to rise.
  const canRise = game.scene.getComponentsInChildren(PetListRow).map(({ upgrade }) => upgrade.active);
  expect(canRise).toEqual([false, false, false, true]);
  await play.give(ALL_STARS, -1);
  // Deploys the fox in place 1 of scheme 1 without the page; the callback enters it in the
  // client's line-up as well.
  gameApi.petApi.setPetId(FOX, 1, 1, () => playerData.pet.usedPet([{ iPos: 1, id: FOX, iSId: 1 }]));
  await play.run(0.3);
  await play.tap('petMainView/一键合成', 0.5);
  expect(play.views().at(-1)).toBe('petOneKeySynView');
  await play.tap('petOneKeySynView/button', 0.5);
  // The window warns that the fox stands in the line-up, so joining it away needs a second
  // consent.
  expect(play.text('confirmwindow')).toContain('赤尾灵狐在阵容中');
  await play.tap('confirmwindow/继续', 1);
  // The two foxes given above made the number complete: none is left over, and there is one of the
  // next quality.
  expect([playerData.bag.getAmount(FOX), playerData.bag.getAmount(FOX + 1)]).toEqual([0, 1]);
  expect(lineUp()[0]).toBe(FOX + 1);
  expectAgreement(play);
});

test('a pet that was joined away is replaced also when the answer is lost', async () => {
  const play = await startWithPets({ errors: /合成失败/ });
  await play.give(FOX, 2);
  gameApi.petApi.setPetId(FOX, 1, 1, () => playerData.pet.usedPet([{ iPos: 1, id: FOX, iSId: 1 }]));
  await play.run(0.3);
  // The request is carried out but its answer never comes, so the client has to find out by itself
  // that the fox is gone.
  play.server.faults.plan('connector.companionHandler.onCompanionCompoundAll', 'cut');
  await play.tap('petMainView/一键合成', 0.5);
  await play.tap('petOneKeySynView/button', 0.5);
  // The pause is 8 here, against 1 where the answer arrives, so that the client can notice the
  // loss and catch up before bag and line-up are read.
  await play.tap('confirmwindow/继续', 8);
  expect([playerData.bag.getAmount(FOX), lineUp()[0]]).toEqual([0, FOX + 1]);
  expectAgreement(play);
});

test('the details deploy, turn to the next pet and take down', async () => {
  const play = await startWithPets();
  await play.tap('petMainView/赤尾灵狐', 0.5);
  expect(play.text('petDetails')).toContain('传说5星解锁');
  // The fox is the last of the list, so there is a way back but none forward.
  expect([play.find('petDetails/nextbtn'), play.find('petDetails/beforebtn')?.active]).toEqual([
    undefined,
    true,
  ]);
  await play.tap('petDetails/上阵', 0.5);
  // Deploying from the details closes them, which is why the main view is on top again.
  expect([play.views().at(-1), lineUp()[0]]).toEqual(['petMainView', FOX]);
  await play.tap('petMainView/详情', 0.5);
  await play.tap('petDetails/下阵', 0.5);
  // Taking down leaves the details open, and they offer to deploy the same pet again.
  expect([lineUp()[0], play.find('petDetails/上阵') !== undefined]).toEqual([0, true]);
  await play.tap('petDetails/beforebtn', 0.5);
  // One step back from the fox is the owl, in the same order as the rows of the list.
  expect(play.text('petDetails')).toContain('夜巡枭');
  expectAgreement(play);

  // A pet of others stays one when the view is drawn anew.
  viewManage.getTopView()!.close();
  viewManage.open(DRD.viewObject.petDetails, view => view.initOtherView(sysData.sysPet.findById(FOX)!, 0));
  await play.run(0.5);
  // The redraw is forced by hand. The missing deploy button shows that the view has not turned
  // into one of an own pet.
  viewManage.getTopView()!.refresh?.();
  expect([play.text('petDetails').includes('赤尾灵狐'), play.find('petDetails/上阵')]).toEqual([
    true,
    undefined,
  ]);
});

test('the details of a pet that has been joined away can no longer deploy it', async () => {
  const play = await startWithPets();
  await play.give(FOX, 2);
  await play.tap('petMainView/赤尾灵狐', 0.5);
  await play.tap('petDetails/合成', 0.5);
  await play.tap('petOneKeySynView/button', 1);
  expect(playerData.bag.getAmount(FOX)).toBe(0);
  // In order: deploy, take down, the previous pet, and where to get it. With no fox left, only the
  // last of them still makes sense.
  const buttons = ['上阵', '下阵', 'beforebtn', '获取'].map(name => play.find(`petDetails/${name}`));
  expect(buttons.map(Boolean)).toEqual([false, false, false, true]);
});

test('before two pets of one type stand together, the player is asked', async () => {
  const play = await startWithPets();
  await play.give(FOX + 1, 1);
  const rows = game.scene.getComponentsInChildren(PetListRow);
  await play.tap(rows[0]!.deploy, 0.5);
  // The list is moved before its last row is tapped; the better fox has the first row and the
  // plain one the last.
  await play.drag(rows[1]!, 0, 200);
  await play.tap(rows.at(-1)!.deploy, 0.5);
  // The window says that a better fox is already deployed. Confirming still puts the plain one
  // beside it, in place 2.
  expect(play.text('confirmwindow')).toContain('高级赤尾灵狐已上阵');
  await play.tap('confirmwindow/上阵', 0.5);
  expect(lineUp().slice(0, 2)).toEqual([FOX + 1, FOX]);
  expectAgreement(play);
});

test('a refused or unanswered change leaves the line-up as the server has it', async () => {
  const play = await startWithPets({ errors: /上阵失败/ });
  const { faults } = play.server;
  // A refusal must leave the place empty, with no trace of the deployment that was tried.
  faults.plan('connector.companionHandler.onCompanionShangZhen', { refuse: 500 });
  await play.tap('petMainView/上阵', 0.5);
  expect(lineUp()[0]).toBe(0);
  faults.plan('connector.companionHandler.onCompanionShangZhen', 'cut');
  await play.tap('petMainView/上阵', 8);
  // The server has deployed the fox before the answer was cut, so both the state and the place on
  // the screen must show it in the end.
  expect([lineUp()[0], position(1).entry.id]).toEqual([FOX, FOX]);
  expectAgreement(play);
});

/** At the stars of a deployed fox, with one more to pay for the first. */
async function startAtStars(options: PlayOptions = {}): Promise<Play> {
  const play = await startWithPets(options);
  // One of the two is raised and the other pays for it: after the star, the bag has no LEGEND and
  // one STAR_1.
  await play.give(LEGEND, 2);
  await play.tap('petMainView/一键上阵', 0.5);
  // This label belongs to a pet in the line-up, so the deployment has to come before it.
  await play.tap('petMainView/出战中', 0.5);
  await play.tap('petDetails/升星', 0.5);
  return play;
}

/**
 * Amounts without a star and with one, in this order: [2, 0] before the first star, [0, 1] after
 * it.
 */
const foxes = () => [LEGEND, STAR_1].map(id => playerData.bag.getAmount(id));

test('a pet wins a star, keeps its place, and gives back what it has cost', async () => {
  const play = await startAtStars();
  play.server.faults.plan('connector.companionHandler.onCompanionUpgradeOne', { delay: 300 });
  const button = play.find('petDetails/upgradeBtn')!;
  await play.tap(button);
  // The second tap falls into the delay of the first answer. One star is won and only one fox
  // paid, and no complaint about lacking items may cover the result.
  await play.tap(button, 1);
  expect([foxes(), lineUp()[0]]).toEqual([[0, 1], STAR_1]);
  expect(play.text('petUpAll')).toContain('伤害系数');
  await play.tap('petUpAll/太棒了', 0.5);
  // There is nothing left to pay for the next one.
  await play.tap('petDetails/upgradeBtn', 0.5);
  expect(play.text('confirmwindow')).toContain('道具不足');
  await play.tap('confirmwindow/取消', 0.5);
  // One that comes meanwhile counts at once.
  await play.give(LEGEND, 1);
  // The amount stands in coloured text, so the closing tag is part of the match; without it, any 1
  // in the text would do.
  expect(play.text('petDetails/costNum')).toContain('>1</color>');
  await play.give(LEGEND, -1);

  await play.tap('petDetails/重置', 0.5);
  await play.tap('confirmwindow/重置', 1);
  // The reset gives back the fox and the one it was paid with, and the line-up goes back to the
  // pet without a star.
  expect([foxes(), lineUp()[0]]).toEqual([[2, 0], LEGEND]);
  expectAgreement(play);
});

test('the raised pet fights also where copies of the old one are left, and in all line-ups', async () => {
  const play = await startAtStars();
  // Three foxes now: one is raised, one pays and one is left. That copy could still fill both
  // line-ups, yet the raised pet must be in them.
  await play.give(LEGEND, 1);
  expect(await play.wait(deployPet(LEGEND, 2, 2))).toBe(true);
  await play.tap('petDetails/upgradeBtn', 1);
  expect([foxes(), lineUp()[0], playerData.pet.getSchemeInfo(2, 2).id]).toEqual([[1, 1], STAR_1, STAR_1]);
  expectAgreement(play);
});

test('a star is won also when the answer is lost', async () => {
  const play = await startAtStars();
  expect(await play.wait(deployPet(LEGEND, 2, 2))).toBe(true);
  play.server.faults.plan('connector.companionHandler.onCompanionUpgradeOne', 'cut');
  await play.tap('petDetails/upgradeBtn', 8);
  expect([foxes(), lineUp()[0], playerData.pet.getSchemeInfo(2, 2).id]).toEqual([[0, 1], STAR_1, STAR_1]);
  expectAgreement(play);
  // The page shows what the pet has become, here and after a lost reset.
  const shown = () => game.scene.getComponentsInChildren(PetDetails)[0]!.petData?.id;
  expect(shown()).toBe(STAR_1);
  play.server.faults.plan('connector.companionNewHandler.onCompanionReset', 'cut');
  await play.tap('petDetails/重置', 0.5);
  await play.tap('confirmwindow/重置', 8);
  expect([foxes(), shown()]).toEqual([[2, 0], LEGEND]);
});

test('pets of other kinds become one that the player lacks', async () => {
  const play = await startWithPets();
  const { reward, cost = [] } = sysData.sysPet.petFustionConfigs[0]!;
  // The reward comes first, then each cost, so [1, 0, 0] would mean one pet won and two kinds used
  // up.
  const amounts = () => [reward, ...cost.map(([id]) => id)].map(id => playerData.bag.getAmount(id));
  await play.tap('petMainView/融合', 0.5);
  await play.tap('petMainView/fustionBtn', 0.5);
  expect(play.text('confirmwindow')).toContain('道具不足');
  await play.tap('confirmwindow/取消', 0.5);
  for (const [id, amount] of cost) await play.give(id, amount);
  // The last one of a kind that stands in a line-up is not used up by a careless tap.
  const [[used]] = cost as [[number, number]];
  // With exactly the cost in the bag, fusing would take the last copy of a pet that is now
  // deployed; that is what brings up the question.
  expect(await play.wait(deployPet(used, 1))).toBe(true);
  await play.tap('petMainView/fustionBtn', 0.5);
  await play.tap('confirmwindow/取消', 0.5);
  expect(playerData.bag.getAmount(used)).toBeGreaterThan(0);
  await play.tap('petMainView/fustionBtn', 0.5);
  // The second button of the window agrees to the fusion that was called off just before.
  await play.tap('confirmwindow/btnTxt2', 1);
  expect(amounts()).toEqual([1, ...cost.map(() => 0)]);

  // Two quick taps on a slow line are one fusion.
  await play.tap('rewardView/确定', 0.5);
  for (const [id, amount] of cost) await play.give(id, 2 * amount);
  play.server.faults.plan('connector.companionNewHandler.onCompanionFuse', { delay: 500 }, 2);
  // The second tap comes after 0.1, while the first answer is still delayed. Twice the cost was
  // given, so a second fusion could be paid for and would leave 3 of the reward and nothing of the
  // cost.
  for (const pause of [0.1, 2]) await play.tap('petMainView/fustionBtn', pause);
  expect(amounts()).toEqual([2, ...cost.map(([, amount]) => amount)]);
  expectAgreement(play);
});

test('a player prepares several line-ups and changes between them', async () => {
  const play = await startWithPets();
  await play.tap('petMainView/方案', 0.5);
  const [, second] = game.scene.getComponentsInChildren(PetOptionItem);
  await play.tap(second!.changebtn, 0.5);
  // The share handler is called directly. Scheme 2 is still empty, and the message says that an
  // empty one cannot be shared.
  second!.onclickButton(null, String(_OptionItemPetBtn.share));
  await play.run(0.1);
  expect(play.text('Canvas')).toContain('无法分享空方案');
  expect(playerData.pet.petdata.iCurScheme).toBe(2);
  await play.tap('petMainView/返回', 0.5);
  await play.tap('petMainView/一键上阵', 0.5);
  // The deployment must go into scheme 2, which is now the current one, and leave place 1 of
  // scheme 1 empty.
  expect([lineUp()[0], playerData.pet.getSchemeInfo(1, 1).id]).toEqual([TURTLE, 0]);
  expectAgreement(play);
});

test('of two pets of a type only the better one uses its skills, but both add to the values', async () => {
  const play = await startWithPets();
  await play.give(FOX + 1, 1);
  for (const [i, id] of [FOX, FOX + 1].entries()) {
    // Going past the page avoids the question it asks before two pets of one type stand together.
    gameApi.petApi.setPetId(id, i + 1, 1, () => playerData.pet.usedPet([{ iPos: i + 1, id, iSId: 1 }]));
  }
  await play.run(0.5);
  await play.tap('petMainView/属性', 0.5);
  const blocks = game.scene.getComponentsInChildren(PetUsedItem).filter(({ node }) => node.active);
  // A single block in the colour of quality 2 means that the better fox is listed and the other is
  // not.
  expect(blocks.map(({ petname }) => petname.color)).toEqual([sysData.sysPet.getPetQualityColor(2)]);
  // The first attribute of both foxes is added up, as the page must show the sum and not the
  // better pet's value alone.
  const sum = [FOX, FOX + 1].map(id => sysData.sysPet.getPetUpgradeStarInfo(0, id)!.attr[0]![1]);
  expect(play.text('petMainView/usedtype')).toContain(`+${revealNum(AttrNames.hp_bonus, sum[0]! + sum[1]!)}`);
  const { player } = play;
  expect(fighterOf(player.id, contextOf(player))!.buffs, 'also where the server decides').toHaveLength(1);
});

test('the previews tell how pets grow, which there are and which go together', async () => {
  const play = await startWithPets();
  await play.tap('petMainView/升星预览', 0.5);
  await play.tap('petUpgratePreview/升星', 0.5);
  expect(play.text('petUpgratePreview')).toContain('传说以上品质异兽才能升星');
  const costs = game.scene
    .getComponentsInChildren(PetStarUpRow)
    .map(({ layout }) => layout.filter(({ node }) => node.active).length);
  // Ten stars, one row each: the first five cost one kind of thing, the last five two.
  expect(costs).toEqual([1, 1, 1, 1, 1, 2, 2, 2, 2, 2]);
  await play.tap('petUpgratePreview/close', 0.5);

  // The last star of the fox is paid for with foxes that have none.
  await play.give(LEGEND, 1);
  await play.tap('petMainView/宠物预览', 0.5);
  const [best, next] = game.scene.getComponentsInChildren(PetAllPreviewItem);
  const greys = ({ previewContent }: PetAllPreviewItem) =>
    previewContent.getComponentsInChildren(PetItem).map(({ gray }) => gray.active);
  expect([greys(best!), greys(next!)]).toEqual([[false, ...Array(9).fill(true)], Array(10).fill(false)]);
  await play.tap('petAllPreview/close', 0.5);

  // A fox with a star knows all that one without knows.
  await play.give(LEGEND, -1);
  await play.give(STAR_1, 1);
  await play.tap('petMainView/推荐阵容', 0.5);
  const [own, other] = game.scene.getComponentsInChildren(PetSuggestLineupSkillItem);
  // Only the fox with a star is owned now, so the first skill can be open just because that fox
  // counts as the plain one too; the second stays locked.
  expect([own!, other!].map(({ skillItem }) => skillItem.lockBg.active)).toEqual([false, true]);
});
