/*
 * Plays through the halo screen by tapping it, against a test server whose luck and faults can be
 * steered. Each test starts with chosen items, taps its way through levelling, refining,
 * unlocking, wearing or enhancing, and reads the results from the client's player data. The
 * closing check of agreement then compares client and server, so a value foretold wrongly by the
 * client shows up even if no line asks for it.
 */
import { expect, test, vi } from 'vitest';
import { ModelView } from '#engine/motion/model';
import { OwnLooksPage } from '#features/advanced-looks/own-looks-page';
import { EquipView } from '#features/equipment/screen/equip-view';
import { guideMask } from '#features/guide/guide-mask';
import { Friend } from '#server/testing/friend';
import { ModelObject } from '#state/model-object';
import { playerData } from '#state/player-data';
import { EquipButton, Functions, GuideType } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import { HALO_CHARM, HALO_DUST, HALO_SCROLL, HALO_STONE } from '#state/public-def/materials';
import { heroBuffs } from '#state/slots/hero-buffs';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { battle } from '#tests/play/fighting';
import { GUIDES_OFF } from '#ui/home/info/weak-guides';

/** The first advanced look, its item, and its skill at two stars. */
const ICE = 201;
const ICE_ITEM = 186_101;
const ICE_SKILL = 72_011;

/** Somebody with these things stands on the screen of halos. */
async function start(items: Record<number, number>): Promise<Play> {
  const play = await startPlay();
  play.unlock(Functions.HALOS);
  play.unlock(Functions.ENHANCEMENT);
  // Written into the player's record before the reload, so that the client starts with these
  // things and no message about them is needed.
  Object.assign(play.player.items, items);
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.HALOS);
  await play.run(1);
  return play;
}

/** Of the halo on the hero, as the home screen shows him. */
const look = () => EquipView.instance!.hero.getComponentInChildren(ModelView)!.wornAt('halo')?.name ?? '';

/**
 * Buffs without a table row give undefined here, which does no harm to the checks for a certain
 * key.
 */
const keys = () => heroBuffs().map(({ __skillbuffRef }) => __skillbuffRef?.key);

test('the first halo is worn at once; a level costs what it says, and makes the hero stronger', async () => {
  const play = await start({ [HALO_STONE]: 8 });
  expect(playerData.haloData.sHaloData.use_m_id).toBe(101);
  const before = playerData.attr.getFightScore();
  await play.tap('halo_main/一键升级', 1);
  await play.tap('haloUpgradeSuccess/确定', 1);
  // Five of the eight stones pay for the step from level 1 to 2, and three stay in the bag.
  expect([playerData.haloData.getNormalLv(), playerData.bag.getAmount(HALO_STONE)]).toEqual([2, 3]);
  expect(playerData.attr.getFightScore()).toBeGreaterThan(before);
  // The next level needs more than there is.
  await play.tap('halo_main/一键升级', 1);
  // The three stones left are still spent: they become 3 experience, and the level stays at 2.
  expect(playerData.haloData.sHaloData).toMatchObject({ n_lv: 2, n_exp: 3 });
  await play.tap('halo_main/升级', 0.5);
  // With no stones left, the tap opens the window that tells where to get more, on top of the
  // other views.
  expect(play.views().at(-1)).toMatch(/common_Access_methods/);
  expectAgreement(play);
});

test('refining costs its charms also when it fails, and a lost answer heals', async () => {
  const play = await start({ [HALO_CHARM]: 8 });
  await play.tap('halo_main/炼化', 0.3);
  // Decides the server's rolls, so that failure and success do not depend on chance.
  const luck = vi.spyOn(play.server.random, 'hits').mockReturnValue(false);
  await play.tap('btn_oneLev', 1);
  // The failed try takes two of the eight charms and leaves the first line at level 0.
  expect([playerData.haloData.sHaloData.lh_1_lv ?? 0, playerData.bag.getAmount(HALO_CHARM)]).toEqual([0, 6]);
  luck.mockReturnValue(true);
  // The request is carried out but its answer gets lost, so the client has to find out by itself
  // that the charms were spent.
  play.server.faults.plan('connector.mountHandler.onMountRefineAll', 'cut');
  await play.tap('btn_multiLev', 1);
  await play.until(() => playerData.bag.getAmount(HALO_CHARM) === 0, 'the charms are gone all the same', 60);
  expectAgreement(play);
});

test('an advanced halo is unlocked, used, raised and worn, for fights and for others', async () => {
  const play = await start({ [ICE_ITEM]: 1, [HALO_DUST]: 20, [HALO_SCROLL]: 5 });
  await play.tap('halo_main/化形', 0.5);
  await play.tap('halo_main/解锁', 1);
  expect(playerData.haloData.getAdvanceLvById(ICE)).toBe(1);
  // Unlocking alone does not bring the skill into fights; the look must also be chosen for it,
  // which the next tap does.
  expect(keys()).not.toContain(ICE_SKILL);
  await play.tap('halo_main/使用', 1);
  expect(keys()).toContain(ICE_SKILL);
  // The hero who is fighting has it at once.
  const inField = battle()
    .ff.main!.getAllBuff()
    .map(({ __skillBuff }) => __skillBuff.key);
  expect(inField).toContain(ICE_SKILL);
  // The guide has not run here. The test below gets it only after deleting GUIDES_OFF from the
  // memory.
  expect(playerData.guideData[GuideType.gjzf] ?? 0).toBe(0);
  await play.tap('btn_uplv', 1);
  await play.tap('rewardView/确定', 1);
  // The look has two stars now, so the key has moved from 72_011 to 72_012.
  expect(keys()).toContain(ICE_SKILL + 1);
  await play.tap('halo_main/幻化', 1);
  const entrance = EquipView.instance!.entrances.find(({ button }) => button === EquipButton.Halo);
  // Wearing the look also changes the picture on the entrance of the home screen.
  expect(entrance!.data).toContain(sysData.sysHalo.getHaloAppearanceById(ICE)!.icon);
  play.server.faults.plan('connector.mountHandler.onMountDisboard', 'cut');
  await play.tap('halo_main/脱下', 1);
  // With the answer cut off, the change arrives late, hence the wait for the data before looking
  // at the model.
  await play.until(() => !playerData.haloData.sHaloData.use_m_id, 'the halo is known to be off', 60);
  await play.run(4);
  expect(look()).toBe('');
  // Put on again because the other player below must see this look among the skins.
  await play.tap('halo_main/幻化', 1);
  await play.tap('skillItem', 0.5);
  await play.tap('illusionSkillView/激活', 1);
  expect(playerData.haloData.getIllusionSkillLv()).toBe(1);
  expectAgreement(play);

  const bob = new Friend(play, 'bob');
  const shown = bob.ask('area.areaHandler.getPlayerDetailShow', { targetId: play.player.id, serverId: 1 });
  // What the other player sees sums up the steps above: the look worn, raised to two stars and
  // used for its skill, and the shared skill at level 1.
  expect(shown).toMatchObject({
    showInfo: { skins: { [SkinType.mount]: ICE } },
    mount: { adv_info: [{ id: ICE, iLv: 2 }], use_id_skill: ICE, skill_lv: 1 },
  });
  expect(play.find('halo_main')!.getComponentsInChildren(ModelObject).length).toBeGreaterThan(0);
});

test.each([
  { what: 'an advanced halo', id: ICE, item: ICE_ITEM },
  { what: 'one that comes with a gift', id: 205, item: 186_105 },
])('with the first of all, $what, the player learns how to use its skill', async ({ id, item }) => {
  const play = await start({ [item]: 1 });
  await play.tap('halo_main/化形', 0.5);
  const page = play.find('halo_main')!.getComponentInChildren(OwnLooksPage)!;
  // The page selects by position in the list, not by id, so the id is turned into its index first.
  page.select(sysData.sysHalo.getAdvancedHaloList().findIndex(row => row.id === id));
  // Must go before the unlocking, which is what sets off the guide.
  play.memory.delete(GUIDES_OFF);
  await play.tap('halo_main/解锁', 1);
  if (id !== ICE) {
    // Look 205 shows its reward first, and the guide waits until that window is closed.
    expect(guideMask()?.isGuide).toBeFalsy();
    await play.tap('rewardView/确定', 1);
  }
  await play.tap('guideMask/node_hit', 1);
  // The second step is tapped on whatever node the guide points at, so the test proves that it
  // points at the button that puts the skill to use.
  await play.tap(guideMask()!.pTargetNode!, 1);
  expect(playerData.haloData.sHaloData.use_id_skill).toBe(id);
  // The guide has ended and its progress is kept as 2.
  expect([guideMask()!.isGuide, playerData.guideData[GuideType.gjzf]]).toEqual([false, 2]);
  expectAgreement(play);
});

test('a halo is enhanced up to its next level, by one item at a time if there are too few', async () => {
  const play = await start({ [ItemIdStatic.ItemIdMountExp]: 7 });
  await play.tap('halo_main/强化', 0.5);
  await play.tap('halo_main/升1级', 1);
  expect(playerData.haloData.getEnhanceLvAndExpById(101)).toEqual({ lv: 1, exp: 0 });
  // Level 1 takes five of the seven items, with no experience left over.
  expect(playerData.bag.getAmount(ItemIdStatic.ItemIdMountExp)).toBe(2);
  await play.tap('halo_main/升1级', 1);
  await play.tap('common_Access_methods_small/close', 0.5);
  // Two items are too few for a whole level, so the tap only opens the small window of sources and
  // spends nothing.
  expect(playerData.bag.getAmount(ItemIdStatic.ItemIdMountExp)).toBe(2);
  await play.tap('halo_main/btn_oneLev', 1);
  // The other button spends a single item even though it does not fill the level.
  expect(playerData.bag.getAmount(ItemIdStatic.ItemIdMountExp)).toBe(1);
  expectAgreement(play);
});
