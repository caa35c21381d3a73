/*
 * Deploys, swaps, joins and takes down pets through the pet page and checks that client and server
 * hold the same line-up, also when answers are late, refused or lost. startWithPets opens the
 * page; after that lineUp reads the ids from the client's state, while position finds the node on
 * screen for a place. Tests that join pets first add foxes to the bag, since the pets at the start
 * are not enough.
 */
import { expect, test } from 'vitest';
import { game } from '#engine/game';
import { PetListRow } from '#features/pets/pet-list-row';
import { PetPosNode } from '#features/pets/pet-pos-node';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';
import { expectAgreement } from './agreement';
import { type Play, type PlayOptions, startPlay } from './bench';

/** Foxes, owls and turtles of the lowest quality; the player begins with some of each. */
const [FOX, OWL, TURTLE] = [11_101, 11_201, 11_301];

/**
 * Gives one id for each place, with 0 for an empty one, so filter(Boolean) leaves the places that
 * are taken.
 */
const lineUp = () => playerData.pet.getIScheme().map(({ id }) => id);
/**
 * Places count from 1 while lineUp counts from 0: position(1) shows what lineUp()[0] holds.
 */
const position = (place: number) =>
  game.scene.getComponentsInChildren(PetPosNode).find(({ entry }) => entry.iPos === place)!;

/** A player who has come so far that his pets are open, with all positions but the last. */
async function startWithPets(options: PlayOptions = {}): Promise<Play> {
  const play = await startPlay(options);
  const { info } = play.player;
  play.unlock(FunctionOpenId.openid_10050);
  // The spread keeps the player's other conditions and replaces just this one. It has to be set
  // before the reload, with which the client starts anew.
  info.taskConditions = { ...info.taskConditions, [TaskConditionType.value_stagePass]: 10_007 };
  await play.reload();
  await play.tap('宠物', 0.5);
  return play;
}

test('pets are deployed from the list, change places and are taken down', async () => {
  const play = await startWithPets();
  const before = playerData.attr.getFightScore();
  // The same label is tapped twice, and each tap deploys another pet.
  await play.tap('petMainView/上阵', 0.5);
  await play.tap('petMainView/上阵', 0.5);
  expect(lineUp().filter(Boolean).length).toBe(2);
  await play.run(2);
  expect(playerData.attr.getFightScore()).toBeGreaterThan(before);
  const [first, second] = lineUp();
  expect(playerData.getHeroPet()?.id).toBe(first);

  // Moving the first pet 134 to the right drops it on the second place, and the two change places.
  await play.drag(position(1).moveItem, 134, 0);
  await play.run(0.5);
  expect(lineUp().slice(0, 2)).toEqual([second, first]);
  expectAgreement(play);

  // All positions are taken: the third pet waits for one.
  await play.tap('petMainView/上阵', 0.5);
  expect(play.find('请点击要替换的宠物')).toBeDefined();
  // After the swap, first stands in place 2 and is the one replaced. The line-up is then second
  // and the third pet, so adding first must give all three kinds.
  await play.tap(position(2).moveItem, 0.5);
  expect([...lineUp().slice(0, 2), first].sort()).toEqual([FOX, OWL, TURTLE]);

  await play.tap(position(1).reduce, 0.5);
  // An emptied place holds the id 0 and shows its node for adding a pet.
  expect([lineUp()[0], position(1).addnode.active]).toEqual([0, true]);
  await play.tap('petMainView/一键上阵', 0.5);
  expect(lineUp().filter(Boolean).length).toBe(2);
  expectAgreement(play);
});

test('of quick taps each pet gets a place of its own, and a waiting one takes what becomes free', async () => {
  const play = await startWithPets();
  // The answers are held back for half a second, so the quick taps come before the client knows
  // the result. The second tap on the turtle must not take a second place.
  play.server.faults.plan('connector.companionHandler.onCompanionShangZhen', { delay: 500 }, 2);
  const [turtle, owl, fox] = game.scene.getComponentsInChildren(PetListRow);
  for (const { deploy } of [turtle!, turtle!, owl!]) await play.tap(deploy);
  await play.run(1);
  expect(lineUp().slice(0, 2)).toEqual([TURTLE, OWL]);
  // Both places are taken, so the fox waits. Place 1 is then emptied and tapped, and the fox moves
  // in while the owl keeps place 2.
  await play.tap(fox!.deploy, 0.5);
  await play.tap(position(1).reduce, 0.5);
  await play.tap(position(1).free, 0.5);
  expect(lineUp().slice(0, 2)).toEqual([FOX, OWL]);
  expectAgreement(play);
});

test('joined pets come back as a better one, which takes the place of those that are gone', async () => {
  const play = await startWithPets();
  await play.tap('petMainView/一键合成', 0.5);
  expect(play.text('confirmwindow')).toContain('道具不足');
  await play.tap('confirmwindow/取消', 0.5);
  await play.give(FOX, 2);
  // Deploys the fox without the page. The callback enters it in the client's own line-up, so some
  // time has to pass before the joining starts.
  gameApi.petApi.setPetId(FOX, 1, 1, () => playerData.pet.usedPet([{ iPos: 1, id: FOX, iSId: 1 }]));
  await play.run(0.3);
  await play.tap('petMainView/一键合成', 0.5);
  expect(play.views().at(-1)).toBe('petOneKeySynView');
  await play.tap('petOneKeySynView/button', 1);
  // The deployed fox is used up with the others: no 11101 is left, and there is one 11102, which
  // also takes over the place.
  expect([playerData.bag.getAmount(FOX), playerData.bag.getAmount(FOX + 1)]).toEqual([0, 1]);
  expect(lineUp()[0]).toBe(FOX + 1);
  expectAgreement(play);
});

test('a pet that was joined away is replaced also when the answer is lost', async () => {
  const play = await startWithPets({ errors: /合成失败/ });
  await play.give(FOX, 2);
  gameApi.petApi.setPetId(FOX, 1, 1, () => playerData.pet.usedPet([{ iPos: 1, id: FOX, iSId: 1 }]));
  await play.run(0.3);
  play.server.faults.plan('connector.companionHandler.onCompanionCompoundAll', 'cut');
  await play.tap('petMainView/一键合成', 0.5);
  // Eight seconds give the client time to connect again and learn what became of the pets, as the
  // answer itself is lost.
  await play.tap('petOneKeySynView/button', 8);
  expect([playerData.bag.getAmount(FOX), lineUp()[0]]).toEqual([0, FOX + 1]);
  expectAgreement(play);
});

test('the details deploy, turn to the next pet and take down', async () => {
  const play = await startWithPets();
  await play.tap('petMainView/赤尾灵狐', 0.5);
  expect(play.text('petDetails')).toContain('传说5星解锁');
  // The fox is at the end of the list, so there is a way back to the owl but none onward.
  expect([play.find('petDetails/nextbtn'), play.find('petDetails/beforebtn')?.active]).toEqual([
    undefined,
    true,
  ]);
  await play.tap('petDetails/上阵', 0.5);
  // Deploying closes the details and returns to the main page, whereas taking down, further below,
  // leaves them open with the deploy button back.
  expect([play.views().at(-1), lineUp()[0]]).toEqual(['petMainView', FOX]);
  await play.tap('petMainView/详情', 0.5);
  await play.tap('petDetails/下阵', 0.5);
  expect([lineUp()[0], play.find('petDetails/上阵') !== undefined]).toEqual([0, true]);
  await play.tap('petDetails/beforebtn', 0.5);
  expect(play.text('petDetails')).toContain('夜巡枭');
  expectAgreement(play);
});

test('the details of a pet that has been joined away can no longer deploy it', async () => {
  const play = await startWithPets();
  await play.give(FOX, 2);
  await play.tap('petMainView/赤尾灵狐', 0.5);
  await play.tap('petDetails/合成', 0.5);
  await play.tap('petOneKeySynView/button', 1);
  expect(playerData.bag.getAmount(FOX)).toBe(0);
  // With no fox left, the buttons to deploy, take down and turn back are gone, and only the one
  // for obtaining the pet remains.
  const buttons = ['上阵', '下阵', 'beforebtn', '获取'].map(name => play.find(`petDetails/${name}`));
  expect(buttons.map(Boolean)).toEqual([false, false, false, true]);
});

test('before two pets of one type stand together, the player is asked', async () => {
  const play = await startWithPets();
  await play.give(FOX + 1, 1);
  // The rows are looked up once, before the first tap: the better fox is in the first row and the
  // plain one in the last.
  const rows = game.scene.getComponentsInChildren(PetListRow);
  for (const { deploy } of [rows[0]!, rows.at(-1)!]) await play.tap(deploy, 0.5);
  expect(play.text('confirmwindow')).toContain('高级赤尾灵狐已上阵');
  await play.tap('confirmwindow/上阵', 0.5);
  expect(lineUp().slice(0, 2)).toEqual([FOX + 1, FOX]);
  expectAgreement(play);
});

test('a refused or unanswered change leaves the line-up as the server has it', async () => {
  const play = await startWithPets({ errors: /上阵失败/ });
  const { faults } = play.server;
  // A refusal leaves the place empty, at 0. With the broken connection further below, the fox ends
  // up deployed, and both the state and the node have to show it.
  faults.plan('connector.companionHandler.onCompanionShangZhen', { refuse: 500 });
  await play.tap('petMainView/上阵', 0.5);
  expect(lineUp()[0]).toBe(0);
  faults.plan('connector.companionHandler.onCompanionShangZhen', 'cut');
  await play.tap('petMainView/上阵', 8);
  expect([lineUp()[0], position(1).entry.id]).toEqual([FOX, FOX]);
  expectAgreement(play);
});
