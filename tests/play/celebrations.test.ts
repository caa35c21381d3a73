/*
 * Opens the windows that celebrate a new pet or skill directly through `viewManage` and checks how
 * they are stacked, when they close and what they say.
 */
import { expect, test } from 'vitest';
import { game } from '#engine/game';
import { PetGetRewardView } from '#features/pets/pet-get-reward-view';
import { SkillGetRewardView } from '#features/skills/skill-get-reward-view';
import { DRD } from '#state/drd';
import { viewManage } from '#ui/views/view-manage';
import { type Play, startPlay } from './bench';

/**
 * A count, not a yes or no: two windows of the same name can be open at once.
 */
const isOpen = (play: Play, view: string) => play.views().filter(name => name === view).length;

test('new pets lie over each other, and each stays for two seconds whatever the player taps', async () => {
  const play = await startPlay();
  // One of them flies.
  for (const [index, id] of [11_107, 11_907].entries()) {
    viewManage.open(DRD.viewObject.petGetRewardView, view => view.init(id, index));
  }
  await play.run(1);
  const models = game.scene.getComponentsInChildren(PetGetRewardView).map(({ petModel }) => petModel);
  expect(models.map(({ z, parent }) => [z, parent?.y])).toEqual([
    [0, 183],
    [100, 150],
  ]);
  // Little more than a second has passed, so this tap closes nothing. After another 1.5 seconds
  // both windows are past their two seconds, and the next tap closes just the upper one.
  await play.tap('petGetRewardView/点击空白处关闭', 0.1);
  expect(isOpen(play, 'petGetRewardView')).toBe(2);
  await play.run(1.5);
  await play.tap('petGetRewardView/点击空白处关闭', 0.5);
  expect(isOpen(play, 'petGetRewardView')).toBe(1);
});

test('a new skill tells of all that share its place, and is marked while the player has none', async () => {
  const play = await startPlay();
  // Changed on the server only; the reload brings it to the client.
  play.player.info.roleType = 2;
  await play.reload();
  const show = async () => {
    viewManage.open(DRD.viewObject.skillGetRewardView, view => view.init(21_113));
    await play.run(3);
    const [view] = game.scene.getComponentsInChildren(SkillGetRewardView);
    const text = play.text('skillGetRewardView');
    // Text and mark are read before the tap, which closes the window.
    const isNew = view!.skillItem.newNode.active;
    await play.tap('skillGetRewardView/点击空白处关闭', 0.5);
    return { text, isNew };
  };
  const first = await show();
  expect(first.isNew).toBe(true);
  for (const words of ['万剑归宗/圣剑裁决', '剑客解锁', '骑士解锁']) expect(first.text).toContain(words);
  await play.give(21_113, 1);
  expect((await show()).isNew).toBe(false);

  // A copy of a skill that he knows becomes pieces at once.
  await play.give(21_113, -1);
  // The item itself has just been taken away again, so only the known skill can keep the mark off.
  play.player.skills.levels[1113] = 1;
  await play.reload();
  expect((await show()).isNew).toBe(false);
});
