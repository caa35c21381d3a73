/*
 * Plays holy equipment through its screens against a server that runs within the test, tapping
 * nodes by window and label. Most tests give the player things on the server's side, log in again
 * so that the client learns of them, open the screen and let time run; start does this for the
 * plain cases. Later changes made directly on the server need a reload or a push before the client
 * can show them. Many tests end by checking that client and server agree.
 */
import { expect, test, vi } from 'vitest';
import { BaseAttrItem } from '#features/equipment/stats/attr-items';
import { HolyEquipBagItem } from '#features/holy-equipment/cells/holy-equip-bag-item';
import { HolyEquipItem } from '#features/holy-equipment/cells/holy-equip-item';
import { HolyEquipChooseView } from '#features/holy-equipment/chests/holy-equip-choose-view';
import { HolyEquipPreview } from '#features/holy-equipment/holy-equip-preview';
import { GREAT_HOLY_STONE, HOLY_CHOICE } from '#features/holy-equipment/items';
import { HolyEquipView } from '#features/holy-equipment/screen/holy-equip-view';
import type { HolyStrengthPage } from '#features/holy-equipment/screen/strength-page';
import { HolyEquipCard } from '#features/holy-equipment/tips/holy-equip-card';
import { giveAll, pieceCame } from '#server/items';
import { townsfolkOf } from '#server/people/townsfolk';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { HOLY_CHEST, HOLY_STONE } from '#state/public-def/materials';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { ListViewItem } from '#ui/lists/list-view-item';

/**
 * Positions count from 1 and lists from 0, hence the - 1 wherever one of these picks from a list.
 */
const SHIELD = 1;
const ARMOUR = 2;
const GLOVES = 5;
/**
 * The hundreds digit of a piece's id is its position: 180130 belongs to 1, 180230 to 2.
 */
const OLD_SHIELD = 180_130;
const OLD_ARMOUR = 180_230;
const FINE_ARMOUR = 180_260;
const BEST_SHIELD = 180_191;

/** Somebody with these things stands on the screen of holy equipment. */
async function start(items: Record<number, number>, pieces: [itemId: number, amount: number][] = []) {
  const play = await startPlay();
  play.unlock(Functions.HOLY_EQUIPMENT);
  play.unlock(Functions.REFINING);
  Object.assign(play.player.items, items);
  giveAll(play.player, pieces);
  // Everything above was changed on the server alone. Without a new login the screen would open on
  // the old state.
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.HOLY_EQUIPMENT);
  await play.run(1);
  return play;
}

/**
 * Looked up on each call, since a reload builds the screen anew and a refresh may change the rows.
 */
const screen = (play: Play) => play.find('holy_equip_view')!.getComponent(HolyEquipView)!;
const rows = (play: Play) => screen(play).node.getComponentsInChildren(HolyEquipBagItem);
/**
 * Index 0 holds position 1.
 */
const levels = () => [1, 2, 3, 4, 5, 6].map(pos => playerData.holyEquipData.getHolyStrengthLvByPos(pos));

test('out of a chest onto the hero, and stronger by one key', async () => {
  const play = await start({ [HOLY_CHEST]: 2, [HOLY_STONE]: 7 });
  // Taken before anything is worn, to have something to compare with.
  const before = playerData.attr.getFightScore();
  await play.tap(rows(play)[0]!.node, 0.5);
  await play.tap('holyEquipChoose/打开', 1);
  expect(play.views()).toContain('rewardView');
  await play.tap('rewardView/确定', 2.5);
  expect(play.player.holy.pieces).toHaveLength(1);
  // One of the two chests is left and keeps row 0, so the new piece is in row 1.
  await play.tap(rows(play)[1]!.node, 0.5);
  await play.tap('holyEquipTips/穿戴', 1);
  await play.run(1);
  expect(playerData.attr.getFightScore()).toBeGreaterThan(before);
  expectAgreement(play);

  await play.tap('holy_equip_view/强化', 0.3);
  await play.tap('holy_equip_view/一键强化', 1);
  expect(levels()[0]).toBe(1);
  await play.tap('holyUpgradeSuccess/确定', 1);
  expectAgreement(play);
});

test('one key shows what it has gained, and one strong stone is enough where experience is left', async () => {
  const play = await start(
    { [HOLY_STONE]: 5 },
    [OLD_SHIELD, OLD_ARMOUR].map(id => [id, 1]),
  );
  const { holy } = play.player;
  // Put on directly on the server, so the client knows of it only after comeBack.
  for (const { id, pos } of holy.pieces) holy.worn[pos] = id;
  const comeBack = async () => {
    await play.reload();
    sysData.sysFuncOpen.goHome(Functions.HOLY_EQUIPMENT);
    await play.run(1);
  };
  await comeBack();
  await play.tap('holy_equip_view/强化', 0.3);
  await play.tap('holy_equip_view/一键强化', 1);
  // The stones have lifted the first position, and were too few for the second.
  expect([levels().slice(0, 2), play.views().at(-1)]).toEqual([[1, 0], 'holyUpgradeSuccess']);
  expectAgreement(play);

  // Experience left at the position counts together with the stone. That is why a single stone
  // must lift the armour from 0 to more than level 1.
  holy.exps[ARMOUR] = 1000;
  play.player.items[GREAT_HOLY_STONE] = 1;
  await comeBack();
  await play.tap(screen(play).holyItems[ARMOUR - 1]!, 0.3);
  await play.tap('holy_equip_view/升一级', 1);
  expect(levels()[ARMOUR - 1]).toBeGreaterThan(1);
  expectAgreement(play);
});

test('refining fails once and succeeds once, and what was fed in is gone', async () => {
  // Of the four, one is worn and each attempt uses up one, whether it succeeds or not, so two
  // remain at the end.
  const play = await start({ [HOLY_STONE]: 5 }, [[BEST_SHIELD, 4]]);
  await play.tap(rows(play)[0]!.node, 0.5);
  await play.tap('holyEquipTips/穿戴', 1.5);
  // Decides the outcome in place of chance; the same spy is turned to success for the second
  // attempt.
  const luck = vi.spyOn(play.server.random, 'hits').mockReturnValue(false);
  const attempt = async () => {
    await play.tap('holy_equip_view/精炼', 0.3);
    const { node } = screen(play).pages[2]!;
    // Searched again in each attempt, because the first one has used up a piece. A cell with a
    // count of 1 and a position in its record stands for a piece that can be fed in.
    const piece = node
      .getComponentsInChildren(HolyEquipItem)
      .find(({ own_num, sData }) => own_num === 1 && sData!.pos);
    await play.tap(piece!.node, 0.2);
    await play.tap('normalNode/精炼', 0.5);
    await play.tap('confirmwindow/精炼', 1);
  };
  await attempt();
  await play.tap('refine_fail/确定', 0.5);
  expect(playerData.holyEquipData.getHolyRefineLvByPos(SHIELD)).toBe(0);
  expectAgreement(play);
  luck.mockReturnValue(true);
  await attempt();
  // A master has been reached too; whichever window had more to load lies on top.
  expect(play.views().slice(-2).sort()).toEqual(['holyUpgradeSuccess', 'refine_success']);
  // The last view lies on top, so the windows are closed from the end; otherwise the upper one
  // would cover the button of the lower. The slice is a copy, which closing does not disturb.
  for (const window of play.views().slice(-2).reverse()) await play.tap(`${window}/确定`, 1);
  expect(playerData.holyEquipData.getHolyRefineLvByPos(SHIELD)).toBe(1);
  expect(playerData.holyEquipData.getAllHolyBagList()).toHaveLength(2);
  expectAgreement(play);
});

test('a locked piece stays when all others are decomposed, also after a lost answer', async () => {
  const play = await start({}, [[OLD_SHIELD, 3]]);
  await play.tap(rows(play)[0]!.node, 0.5);
  await play.tap('holyEquipTips/lock', 1);
  await play.tap('holy_equip_view/分解', 0.5);
  const inList = () => play.find('holyEquipDecompose')!.getComponentsInChildren(HolyEquipBagItem);
  // All rows are tapped, the locked one too, so it must be the lock that saves it.
  for (const { node } of inList()) await play.tap(node, 0.1);
  // The server does its work but the answer is lost, so the client has to find out in another way
  // what became of the pieces.
  play.server.faults.plan('connector.holyEquipHandler.onHolyEquipRecover', 'cut');
  await play.tap('holyEquipDecompose/分解', 1);
  await play.until(() => inList().length === 1, 'the player hears of it', 40);
  expect(playerData.holyEquipData.getAllHolyBagList()).toMatchObject([{ lock_status: 1 }]);
  // Two pieces are gone, for 2 stones each.
  expect(playerData.bag.getAmount(HOLY_STONE)).toBe(4);
  expectAgreement(play);
});

test('a chest to choose from asks once more, and chosen material stays until the player turns to other work', async () => {
  const play = await start({ [HOLY_CHOICE]: 1, [GREAT_HOLY_STONE]: 3 });
  await play.tap(rows(play)[0]!.node, 0.5);
  // The last list of the window is the one that offers the positions.
  const positions = play.find('holyEquipChoose')!.getComponent(HolyEquipChooseView)!.lists.at(-1)!;
  await play.tap(positions, 0.3);
  await play.tap(positions.node.getComponentsInChildren(ListViewItem)[GLOVES - 1]!, 0.3);
  await play.tap('holyEquipChoose/选择', 0.5);
  await play.tap('custom_choose_tips/确定', 1);
  await play.tap('rewardView/确定', 2.5);
  await play.tap(screen(play).holyItems[GLOVES - 1]!, 0.3);
  await play.tap(rows(play)[0]!.node, 0.5);
  await play.tap('holyEquipTips/穿戴', 1.5);
  await play.tap('holy_equip_view/强化', 0.3);
  await play.tap('btnLayout/自动填充', 0.3);
  // Filling in takes all three stones, kept as item id and amount.
  expect([...playerData.holyEquipData.strengthCost]).toEqual([[GREAT_HOLY_STONE, 3]]);
  // The same cell is used to the end of the test, across changes of tab.
  const stones = screen(play).pages[1]!.node.getComponentInChildren(HolyEquipItem)!;
  // The minus takes one off, and a tap on the cell itself puts one back: 3, 2, 3.
  await play.tap(stones.btnReduce, 0.2);
  expect(stones.add_num).toBe(2);
  await play.tap(stones.node, 0.2);
  expect(stones.add_num).toBe(3);
  // What comes meanwhile leaves the choice alone.
  overallEventTarget.emit('HolyEquipBagUpdate');
  await play.run(0.1);
  expect(playerData.holyEquipData.strengthCost.size).toBe(1);
  // A visit to the tab for wearing keeps the choice. Turning to refining clears it, and so does
  // turning to another position, as the next steps show.
  await play.tap('holy_equip_view/穿戴', 0.3);
  await play.tap('holy_equip_view/强化', 0.3);
  expect(stones.add_num).toBe(3);
  await play.tap('holy_equip_view/精炼', 0.3);
  expect(playerData.holyEquipData.strengthCost.size).toBe(0);
  await play.tap('holy_equip_view/强化', 0.3);
  await play.tap('btnLayout/自动填充', 0.3);
  await play.tap(screen(play).holyItems[SHIELD - 1]!, 0.3);
  expect(playerData.holyEquipData.strengthCost.size).toBe(0);
  await play.tap(screen(play).holyItems[GLOVES - 1]!, 0.3);
  await play.tap('btnLayout/自动填充', 0.3);
  await play.tap('btnLayout/强化', 1);
  // All three stones are spent at once and carry the gloves from 0 to level 5.
  expect([playerData.bag.getAmount(GREAT_HOLY_STONE), levels()[GLOVES - 1]]).toEqual([0, 5]);
  expectAgreement(play);
});

test('held, a material is explained and not chosen, and the minus takes off many', async () => {
  // One shield gets worn, so the other shield and the armour are left as material beside the
  // stones.
  const play = await start({ [HOLY_STONE]: 30 }, [
    [OLD_SHIELD, 2],
    [FINE_ARMOUR, 1],
  ]);
  await play.tap(rows(play)[0]!.node, 0.5);
  await play.tap('holyEquipTips/穿戴', 1.5);
  await play.tap('holy_equip_view/强化', 0.3);
  const cells = () => screen(play).pages[1]!.node.getComponentsInChildren(HolyEquipItem);
  // A drag that goes nowhere is a long press. It opens the tips, and letting go must not count as
  // a tap that chooses the piece.
  await play.drag(cells()[1]!.node, 0, 0, 0.8);
  expect(cells()[1]!.add_num).toBe(0);
  await play.tap('holyEquipTips/close', 0.3);
  await play.tap('btnLayout/自动填充', 0.3);
  expect(cells()[0]!.add_num).toBe(30);
  // Held down, the minus goes on taking off, from 30 to 0, where a tap would stop at 29.
  await play.drag(cells()[0]!.btnReduce, 0, 30, 3);
  expect(cells()[0]!.add_num).toBe(0);
  // After the long press a plain tap still adds exactly one.
  await play.tap(cells()[0]!.node, 0.5);
  expect(cells()[0]!.add_num).toBe(1);

  // What the player then leaves out of the list is not spent unseen.
  expect(playerData.holyEquipData.holyEquipIds.size).toBe(2);
  const { quality } = screen(play).pages[1] as HolyStrengthPage;
  await play.tap(quality, 0.3);
  await play.tap(quality.node.getComponentsInChildren(ListViewItem)[0]!, 0.3);
  // The narrower quality takes one of the two pieces out of the choice. The stone is not subject
  // to it and stays at 1.
  expect([playerData.holyEquipData.holyEquipIds.size, cells()[0]!.add_num]).toEqual([1, 1]);
});

test('pieces come after each login, to who opens the screen if not before, and unasked', async () => {
  // The refusals planned below are expected, so errors that name this request must not fail the
  // test.
  const play = await startPlay({ errors: /onGetHolyEquipBag/ });
  play.unlock(Functions.HOLY_EQUIPMENT);
  giveAll(play.player, [[OLD_SHIELD, 2]]);
  const count = () => playerData.holyEquipData.getAllHolyBagList().length;
  // Enough refusals for the requests at login to fail: the bag stays empty until the screen is
  // opened, and then the pieces must arrive.
  play.server.faults.plan('connector.holyEquipHandler.onGetHolyEquipBag', { refuse: 500 }, 6);
  await play.reload();
  await play.run(2);
  expect(count()).toBe(0);
  sysData.sysFuncOpen.goHome(Functions.HOLY_EQUIPMENT);
  await play.run(1);
  expect(rows(play)).toHaveLength(2);
  play.server.faults.plan('connector.holyEquipHandler.onHolyEquipWear', 'cut');
  await play.tap(rows(play)[0]!.node, 0.5);
  await play.tap('holyEquipTips/穿戴', 1);
  await play.until(() => playerData.holyEquipData.isEquiped(SHIELD), 'the player hears of it', 40);
  // A worn piece still counts in the full list, so wearing leaves it at 2.
  expect(count()).toBe(2);
  // Changes the server alone; the client hears of the piece through the push below.
  giveAll(play.player, [[OLD_SHIELD, 1]]);
  const piece = play.player.holy.pieces.at(-1)!;
  const news = pieceCame(OLD_SHIELD, piece);
  // Keys of 64 bits may be texts in JSON.
  const context = JSON.stringify({ ...piece, id: String(piece.id) });
  play.server.sessionOf(play.player)!.push('onHolyEquipBag', { list: [{ ...news, context }] });
  await play.run(0.5);
  expect(count()).toBe(3);
  // The id went out as text and the server holds a number, so the two agree only if the client has
  // turned it back.
  expectAgreement(play);
});

test('of a level that the worn piece cannot take, the page shows what counts', async () => {
  const play = await start({}, [[OLD_SHIELD, 1]]);
  const { holy } = play.player;
  holy.worn[SHIELD] = holy.pieces[0]!.id;
  // Higher than the worn piece can make use of, while the position itself keeps the level.
  holy.levels[SHIELD] = 60;
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.HOLY_EQUIPMENT);
  await play.run(1);
  await play.tap('holy_equip_view/强化', 0.3);
  const lines = screen(play).pages[1]!.node.getComponentsInChildren(BaseAttrItem);
  const { attr } = playerData.holyEquipData.getHolyStrengthAttrsAndFightByPos(SHIELD);
  // The page must show the values that take effect with this piece, and leave the next value
  // blank, as a further level would add nothing.
  expect(lines.map(({ value, nextValue }) => [value.text, nextValue.text])).toEqual(
    attr.map(([, value]) => [String(value), '']),
  );
});

test('what the player does not want comes as stones unless he has chosen it, and he is told', async () => {
  const play = await start({ [HOLY_CHEST]: 2 });
  await play.tap('holy_equip_view/分解', 0.5);
  await play.tap('holyEquipDecompose/自动分解', 0.5);
  // From here on, pieces of this quality are to be decomposed as they come.
  await play.tap('decompose_set/精良', 0.2);
  await play.tap('decompose_set/close', 0.5);
  await play.tap('holyEquipDecompose/close', 0.5);
  await play.tap(rows(play)[0]!.node, 0.5);
  await play.tap('holyEquipChoose/打开', 2);
  // The piece from a chest that the player opened himself is kept in spite of the setting.
  expect(play.player.holy.pieces).toHaveLength(1);
  // These come without his doing, so the setting applies to them.
  giveAll(play.player, [[OLD_SHIELD, 5]]);
  await play.reload();
  await play.until(() => play.views().includes('auto_decompose'), 'the notice', 10);
  // Five shields at 2 stones each make 10, and the piece from the chest is still the only one.
  expect([playerData.bag.getAmount(HOLY_STONE), play.player.holy.pieces.length]).toEqual([10, 1]);
  expectAgreement(play);
});

test('others show what they wear', async () => {
  const play = await start({});
  // Tomorrow the others have it, too.
  play.clock.advance(DAY * 1000);
  // A missing level counts as 0, so such a person is passed over.
  const rival = townsfolkOf(play.server, play.player).find(({ info }) => (info.level ?? 0) > 30)!;
  gameApi.setApi.getPlayerDetailInfo(rival.id, rival.serverId);
  await play.run(1);
  await play.tap('playerDetailInfo/神装', 0.5);
  const preview = play.find('holyEquipPreview')!.getComponent(HolyEquipPreview)!;
  expect(preview.equipDetail).toEqual(rival.holy.pieces);
  await play.tap(preview.holyItems[0]!.node, 0.5);
  // The name of position 1, so the first item shown is the shield.
  expect(play.text('holyEquipTips')).toContain('圣盾');
  await play.tap('holyEquipTips/close', 0.5);
  // No piece is expected under equip_id 1. The window may open, but its card must stay hidden.
  preview.clickSelectHolyItem({ ...preview.equipDetail[0]!, equip_id: 1 }, SHIELD);
  await play.run(0.5);
  expect(play.find('holyEquipTips')!.getComponentInChildren(HolyEquipCard)!.node.active).toBe(false);
});
