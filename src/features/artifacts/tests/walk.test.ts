/*
 * Plays through the artifact and soul stone screens by taps, against a test server, and checks
 * what the client, the server and other players then see. Each test starts a game of its own,
 * while the steps inside one build on each other: the stones merged in one step are worn in the
 * next. The number after a tap or in run gives the game time to answer before the next check.
 * expectAgreement compares the client's data with the server's.
 */
import { expect, test } from 'vitest';
import { GodEnchantingBagItem } from '#features/artifacts/enchanting/god-enchanting-bag-item';
import { GodEnchantingItem } from '#features/artifacts/enchanting/god-enchanting-item';
import { GodEnchantingView } from '#features/artifacts/enchanting/god-enchanting-view';
import { ARTIFACT_DUST, soulItemOf } from '#features/artifacts/items';
import { GodEquipType } from '#features/artifacts/rows';
import { dotBesideHero } from '#features/equipment/screen/ways';
import { residentsOf } from '#server/people/residents';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { heroBuffs } from '#state/slots/hero-buffs';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';

const CROWN = 101;
const CROWN_CORE = 25_011;

async function start(items: Record<number, number> = {}) {
  const play = await startPlay();
  play.unlock(Functions.ARTIFACTS);
  play.unlock(Functions.SOUL_STONES);
  // The items are put straight into the player's record, so the client needs the reload to learn
  // of them.
  Object.assign(play.player.items, items);
  await play.reload();
  return play;
}

const buffs = () => heroBuffs().map(({ __skillbuffRef }) => __skillbuffRef?.name);
const look = () => playerData.getNewModel(playerData.getRoleId()).god;

test('an unlocked artifact helps in fights at once, and all see it when it is worn', async () => {
  // The 30 cores pay for the unlock and one star with nothing left, which is why the bag holds 0
  // further down and another star is refused.
  const play = await start({ [CROWN_CORE]: 30 });
  // At home, an event has invited him.
  await play.run(1);
  viewManage.getTopView()!.close();
  await play.run(0.5);
  await play.tap('extendButton', 0.5);
  await play.tap('神器', 1);
  await play.tap('god_equip_main/化形', 0.5);
  await play.tap('god_equip_main/解锁', 1);
  // Checked before the crown is put on, since unlocking alone has to bring its buff.
  expect(buffs()).toContain('王者之冠');
  await play.tap('rewardView/确定', 1);
  await play.tap('god_equip_main/幻化', 1);
  expect(look()).toBe('crown');
  // Another player asks the server, so this tests what others are told and not what the hero's own
  // client shows.
  const details = await new Friend(play, 'bob').ask('area.areaHandler.getPlayerDetailShow', {
    targetId: play.player.id,
    serverId: play.player.serverId,
  });
  expect(details.godEquip).toMatchObject({ c_id: CROWN, g_list: [{ id: CROWN, lv: 1 }] });
  expect(details.showInfo?.skins?.[SkinType.godEquip]).toBe(CROWN);

  // Only the answer is lost: the server still raises the star and takes the cores. The client has
  // to find that out later, so the test waits for the star itself and not for a fixed time.
  play.server.faults.plan('connector.godEquipHandler.onGodEquipUpStar', 'cut');
  await play.tap('god_equip_main/升星', 1);
  await play.until(() => playerData.godEquip.getAdvanceLvById(CROWN) === 2, 'the star is known', 40);
  expect(playerData.bag.getAmount(CROWN_CORE)).toBe(0);
  // The button waits for the lost answer a little longer.
  await play.run(4);
  await play.tap('god_equip_main/升星', 0.3);
  expect(play.find('材料不足，无法升星')).toBeDefined();
  expectAgreement(play);
});

test('the own artifact rises as far as the material lasts, and shows from then on', async () => {
  const play = await start({ [ARTIFACT_DUST]: 500 });
  const before = playerData.attr.getFightScore();
  sysData.sysFuncOpen.goHome(Functions.ARTIFACTS);
  await play.run(1);
  expect(look()).toBe('');
  await play.tap('god_equip_main/一键升级', 1);
  expect(playerData.godEquip.getNormalLv()).toBeGreaterThan(10);
  // Nothing was tapped to put the artifact on; the upgrade alone has to change the look.
  expect(look()).toBe(sysData.sysGodEquip.getGodEquipCfg(playerData.godEquip.curGodEquipId)?.prefab);
  await play.run(1);
  expect(playerData.attr.getFightScore()).toBeGreaterThan(before);
  // The upgrade before went as far as the dust lasted. What is left doesn't pay for another level,
  // so the single upgrade must change nothing.
  const level = playerData.godEquip.getNormalLv();
  await play.tap('god_equip_main/升级', 0.5);
  expect(playerData.godEquip.getNormalLv()).toBe(level);
  expectAgreement(play);
});

test('soul stones are worn, merged and raised, and a weaker one only after a question', async () => {
  const play = await start();
  await play.give(soulItemOf(2, 1), 6);
  sysData.sysFuncOpen.goHome(Functions.SOUL_STONES);
  await play.run(1);
  const page = () => play.find('god_equip_main')!.getComponentInChildren(GodEnchantingView)!;
  const rows = () => page().node.getComponentsInChildren(GodEnchantingBagItem);
  const levels = () => rows().map(({ data: { refLv, refNum } }) => [refLv, refNum]);
  // The page opens at type 2, the only one with stones.
  expect([page().curSlotType, dotBesideHero(Functions.ARTIFACTS)]).toEqual([2, true]);
  await play.tap(rows()[0]!.btnWear, 1);
  expect(dotBesideHero(Functions.ARTIFACTS)).toBe('up');
  // Six stones were given and one is worn; the rows count only the five to spare.
  expect(levels()).toEqual([[1, 5]]);
  // Of the five spare stones of level 1, four make two of level 2, and these make one of level 3.
  // One of level 1 remains, and level 2 has no row.
  await play.tap('god_equip_main/一键合成', 0.5);
  await play.tap('godEnchantingCompound/合成', 0.5);
  await play.tap('confirmwindow/合成', 1);
  expect(levels()).toEqual([[1, 1], [3, 1]]); // biome-ignore format: levels and counts
  await play.tap(page().toggles[0]!.node, 0.3);
  // Takes the worn stone of level 1 and the last spare one, and leaves one of level 2 in the slot.
  await play.tap(page().btnUpgrade, 1);
  await play.tap('godEnchantingUpgrade/确定', 0.5);
  expect(playerData.godEquip.isSoulWear(2, 2)).toBe(true);
  await play.tap(page().toggles[1]!.node, 0.3);
  await play.tap(rows()[0]!.btnWear, 1);
  expect(playerData.godEquip.isSoulWear(2, 3)).toBe(true);
  // With level 3 worn, the stone of level 2 is back among the spare ones. It is weaker than the
  // worn one, so a question comes first.
  await play.tap(rows().at(-1)!.btnWear, 0.5);
  await play.tap('confirmwindow/替换', 1);
  expect(playerData.godEquip.isSoulWear(2, 2)).toBe(true);
  expectAgreement(play);
  // After the reload the client builds its data from the server's record, so the second comparison
  // tests loading, where the first tested the replies.
  await play.reload();
  expectAgreement(play);

  sysData.sysFuncOpen.goHome(Functions.BAG);
  await play.run(1);
  await play.tap('bag_view/魂石', 0.3);
  const cells = play.find('bag_view/svSoul')!.getComponentsInChildren(GodEnchantingItem);
  // The bag lists the worn stone too: level 2 is in the slot and level 3 is spare.
  expect(cells.map(({ lv }) => lv)).toEqual([2, 3]);
  await play.tap(cells[1]!.node, 0.5);
  await play.tap('godEnchantingAttrTips/前往穿戴', 1);
  expect(play.views()).toContain('god_equip_main');
});

test('others show their artifacts and stones', async () => {
  const play = await start();
  // Looks for a resident who has won at least one artifact; the test can't go on without one.
  const rival = residentsOf(play.server, play.player.serverId)
    .map(({ id }) => play.server.players.find(id)!)
    .find(({ artifacts }) => artifacts.g_list.length > 0)!;
  gameApi.setApi.getPlayerDetailInfo(rival.id, rival.serverId);
  await play.run(1);
  await play.tap('playerDetailInfo/神器', 0.5);
  expect(play.text('godEquipMainTips')).toContain(`Lv.${rival.artifacts.n_lv}`);
  await play.tap('godEquipMainTips/化形', 0.5);
  const [first] = sysData.sysGodEquip.getGodEquipList(GodEquipType.advance);
  expect(play.text('godEquipMainTips/others_looks')).toContain(first!.name);
  await play.tap('godEquipMainTips/附魔', 0.5);
  expect(play.text('godEquipMainTips/godEnchantingViewTips')).toContain('攻击');
  await play.tap('godEquipMainTips/back', 0.5);
  expect(play.views()).toEqual(['homeView', 'playerDetailInfo']);
});

test('in the wardrobe an artifact is put on and off as on its own screen', async () => {
  const play = await start();
  // Set before the wardrobe opens, so that it shows the artifacts.
  sysData.sysSet.clickType = SkinType.godEquip;
  await play.tap('toxiang');
  await play.tap('设置', 0.5);
  await play.tap('set_main_view/外观', 1);
  // The server keeps the choice in two places, the artifact record and the gear looks. Both must
  // change together, to the same id or to 0.
  const worn = () => [play.player.artifacts.c_id, play.player.gearLooks?.[SkinType.godEquip]];
  await play.tap('changeimage/穿戴', 0.5);
  const [artifact] = worn();
  // Needed because the next line would also pass if both places still held 0.
  expect(artifact).toBeGreaterThan(0);
  expect(worn()).toEqual([artifact, artifact]);
  await play.tap('changeimage/卸下', 0.5);
  expect([worn(), play.find('changeimage/穿戴')]).toEqual([[0, 0], expect.anything()]);
  expectAgreement(play);
});
