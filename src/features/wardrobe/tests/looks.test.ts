/*
 * Plays the wardrobe as a player would and compares three things: what the window shows, what
 * `playerData` holds and what the record in `play.player` says. The first three tests each start
 * their own game, open the window by taps and end with `expectAgreement`. Choosing a cell and
 * wearing it are separate steps, so the record is read only after the second. The last test starts
 * no game and checks the career tables directly.
 */
import { expect, test } from 'vitest';
import { ImageItem1 } from '#features/wardrobe/image-item';
import { ImageView } from '#features/wardrobe/image-view';
import { getOtherPlayerModel } from '#state/player/looks';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

/** An item that turns into a weapon, and its look. */
const [SWORD, SWORD_LOOK] = [13_101, 107];

/**
 * Looks the view up anew at each call. The window has to be open, or the assertions let a null
 * through and the call throws.
 */
const wardrobe = (play: Play) => play.find('changeimage')!.getComponent(ImageView)!;

async function openWardrobe(play: Play): Promise<void> {
  await play.tap('toxiang');
  await play.tap('设置', 0.5);
  await play.tap('set_main_view/外观', 1);
}

/** The cell of a look in the list that is open. */
function cellOf(play: Play, id: number) {
  // A cell may hold no data, hence the `?.`. A look without a cell ends in a TypeError on the
  // return below.
  const cell = wardrobe(play)
    .node.getComponentsInChildren(ImageItem1)
    .find(({ data }) => data?.id === id);
  return cell!.node;
}

test('what the player has held once he can look like, and others see it', async () => {
  const play = await startPlay();
  await play.give(SWORD, 1);
  await play.until(() => playerData.role.getIsUnlock(SkinType.weapon, SWORD_LOOK), 'the look is known');
  await play.until(() => play.views().includes('equipPop'), 'the piece shows');
  await play.tap('equipPop/装备', 1);
  await openWardrobe(play);
  const view = wardrobe(play);
  // Nothing is worn yet, so the default look is in front and already counts as used.
  expect([view.name_label.text, view.used_btn.active]).toEqual(['默认装扮', true]);
  await play.tap(cellOf(play, SWORD_LOOK), 0.5);
  // The tap only tries the look on: name and model change here, while the record is checked after
  // the button for wearing.
  expect([view.name_label.text, view.modeldata.weapon]).toEqual(['圣主光剑', 'sword_6']);
  await play.tap('changeimage/穿戴', 0.5);
  // A function, so that each expectation reads the record as it is by then; the set may still be
  // missing.
  const worn = () => play.player.info.equipSkinSet?.[SkinType.weapon];
  expect([worn(), view.used_btn.active]).toEqual([SWORD_LOOK, true]);
  expectAgreement(play);

  // The answer is lost: the next login brings the truth.
  play.server.faults.plan('connector.equipHandler.skinSortSet', 'cut');
  // The first cell stands for wearing no look, which the record keeps as 0.
  await play.tap(view.content1.children[0]!, 0.3);
  await play.tap('changeimage/穿戴');
  await play.until(() => !playerData.role.getSkillIdByType(SkinType.weapon), 'it is off all the same', 40);
  expect([worn(), view.used_btn.active]).toEqual([0, true]);
  expectAgreement(play);
});

test('titles unlock themselves by their item, and are put on and off', async () => {
  const [TITLE, TITLE_ITEM] = [7001, 26_003];
  const play = await startPlay();
  await play.give(TITLE_ITEM, 1);
  await openWardrobe(play);
  await play.tap('changeimage/装扮', 1);
  // Nobody used the item by hand, yet its count is back to 0 and the title is unlocked.
  expect([play.player.items[TITLE_ITEM], playerData.role.getIsUnlock(SkinType.title, TITLE)]).toEqual([
    0,
    true,
  ]);
  // It says so on its cell, and leaves no red point behind.
  expect(playerData.role.isRedByType(SkinType.title)).toBe(false);
  await play.tap(cellOf(play, TITLE), 0.3);
  await play.tap('changeimage/穿戴', 0.5);
  expect(play.player.info.equipSkinSet?.[SkinType.title]).toBe(TITLE);
  await play.tap('changeimage/卸下', 0.5);
  // Taking a title off writes 0 and does not remove the entry, so `undefined` would fail here.
  expect(play.player.info.equipSkinSet?.[SkinType.title]).toBe(0);
  // The first bubble is everybody's; frames of a later title say how they come.
  await play.tap('changeimage/气泡', 1);
  expect([wardrobe(play).cliclindex, wardrobe(play).used_btn.active]).toEqual([9001, true]);
  await play.tap('changeimage/头像框', 1);
  await play.tap(cellOf(play, 8002), 0.3);
  expect(wardrobe(play).text_label.text).toBe('头衔晋升为守护者');
  expectAgreement(play);
});

test('the clothes of the career can be worn in place of equipment', async () => {
  const play = await startPlay();
  // Has to come before the window opens: this test taps no kind, and relies on the clothes being
  // the chosen one.
  sysData.sysSet.clickType = SkinType.role;
  await openWardrobe(play);
  // A missing set counts as nothing worn, the same as 0.
  const worn = () => play.player.info.equipSkinSet?.[SkinType.role] ?? 0;
  expect(worn()).toBe(0);
  await play.tap('changeimage/穿戴', 0.5);
  expect([worn(), wardrobe(play).used_btn.active]).toEqual([1, true]);
  expectAgreement(play);
});

test('whoever has come far can dress as in each career on his way', () => {
  const { sysHero } = sysData;
  for (const { id, showCareer } of sysHero.list)
    for (const earlier of showCareer) {
      const { stage } = sysHero.findByIdList(earlier)!;
      // For clothes the number worn is the stage of a career, not its id. A hero of `id` wearing
      // the stage of `earlier` must get the very model that `earlier` has with nothing worn.
      const worn = getOtherPlayerModel(id, { [SkinType.role]: stage });
      // The id and the stage stand on both sides only so that a failure shows which pair broke.
      expect([id, stage, worn]).toEqual([id, stage, getOtherPlayerModel(earlier)]);
    }
});
