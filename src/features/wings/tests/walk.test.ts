/*
 * Drives the wing screens mostly by taps and looks at three things: the server's player, the
 * client's state and the nodes on the screen. Each test goes through start, which stocks the
 * server's player, reloads the client and opens the screen. Two tests cut off an answer on
 * purpose, so that the server has acted while the client must learn of it in another way. The
 * helpers screen and cells look things up at the moment of the call.
 */
import { expect, test } from 'vitest';
import { WingEquipItem } from '#features/wings/cells/wing-equip-item';
import { FuseSlot } from '#features/wings/fuse/wing-fuse-view';
import { GREAT_WING_CHOICE, WING_DUST } from '#features/wings/items';
import { WingOtherMainView } from '#features/wings/others/wing-other-main-view';
import { WingMainView } from '#features/wings/screen/wing-main-view';
import { showPiece } from '#features/wings/tips/open-tips';
import { WingEquipCard } from '#features/wings/tips/wing-equip-card';
import { plainPiece } from '#features/wings/values';
import { giveAll } from '#server/items';
import { townsfolkOf } from '#server/people/townsfolk';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

/**
 * Builds the row id of a piece: suit 2, position 1 and quality 8 give 192_108.
 */
const pieceId = (suit: number, position: number, quality: number) =>
  190_000 + suit * 1000 + position * 100 + quality;

/** Somebody with these things stands on the screen of wings. */
async function start(items: Record<number, number>, pieces: number[] = []) {
  const play = await startPlay();
  play.unlock(Functions.WINGS);
  Object.assign(play.player.items, items);
  // Given one at a time, so an id that is listed twice becomes two pieces.
  for (const itemId of pieces) giveAll(play.player, [[itemId, 1]]);
  // The client learns of the things only by this reload, so it comes before the screen is opened.
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.WINGS);
  await play.run(1);
  return play;
}

const screen = (play: Play) => play.find('wing_main_view')!.getComponent(WingMainView)!;
/**
 * Looked up anew at each call, because wearing, fusing and filtering change which cells there are.
 */
const cells = (play: Play) => screen(play).bag.node.getComponentsInChildren(WingEquipItem);

test('out of a gift onto the hero, stronger by one key, and replaced with its levels', async () => {
  const play = await start({ [GREAT_WING_CHOICE]: 2, [WING_DUST]: 30 });
  const before = playerData.attr.getFightScore();
  // The hero has no pieces yet, so the first cell is the gift.
  await play.tap(cells(play)[0]!.node, 0.5);
  const gift = play.find('wingEquipChoose')!;
  await play.tap(gift.getComponentsInChildren(WingEquipItem)[0]!.node, 0.2);
  // Takes the largest amount, which is both gifts, so two pieces of the same kind are expected
  // below.
  await play.tap('wingEquipChoose/最大', 0.2);
  await play.tap('wingEquipChoose/打开', 1);
  await play.tap('rewardView/确定', 2.5);
  expect(play.player.wings.pieces).toHaveLength(2);
  await play.tap(cells(play)[0]!.node, 0.5);
  await play.tap('wingEquipTips/穿戴', 2);
  expect(playerData.attr.getFightScore()).toBeGreaterThan(before);
  expectAgreement(play);

  await play.tap(screen(play).wingItems[0]!.node, 0.5);
  await play.tap('wingEquipTips/升级', 0.5);
  await play.tap('wingUpgradeView/一键升级', 1);
  const [worn, other] = play.player.wings.pieces;
  // Copied now, because worn is the server's live record and its level falls to 0 in the
  // replacement below.
  const level = worn!.level;
  expect(level).toBeGreaterThan(1);
  await play.tap('wingUpgradeView/close', 1);
  expectAgreement(play);

  await play.tap(cells(play).find(({ sData }) => sData?.id === other!.id)!.node, 0.5);
  // The server carries out the request, but its answer does not arrive. The client has to get the
  // new state after the connection is restored, hence the long wait below.
  play.server.faults.plan('connector.wingHandler.onWingWearAndUpgrade', 'cut');
  await play.tap('compareWingTips/替换', 0.5);
  // The question comes up because the worn piece has levels. One at level 0 would be replaced
  // without asking.
  await play.tap('confirmwindow/替换', 1);
  await play.until(() => playerData.wingData.wornAt(1, 1)?.id === other!.id, 'the player hears of it', 40);
  // Both pieces are of the same kind, so the whole level goes over.
  expect([worn!.level, other!.level]).toEqual([0, level]);
  await play.run(1);
  expectAgreement(play);
});

test('fusing takes the partner and counts for good; decomposing leaves what is worn', async () => {
  const [main, partner] = [pieceId(1, 1, 8), pieceId(2, 1, 8)];
  // Main and partner differ in suit but share position and quality. The second partner is left
  // over for decomposing, and the piece of quality 6 is there for the first round of it.
  const play = await start({}, [main, partner, partner, pieceId(1, 2, 6)]);
  await play.tap('wing_main_view/融合', 0.5);
  const choose = async (slot: string, equipId: number) => {
    await play.tap(`wing_main_view/${slot}`, 0.8);
    const list = play.find('fuse_choose')!.getComponentsInChildren(WingEquipItem);
    await play.tap(list.find(({ sData }) => sData?.equip_id === equipId)!.node, 0.5);
  };
  await choose('主晶', main);
  await choose('副晶', partner);
  await play.tap('fusePage/融合', 1);
  await play.tap('wingUpgradeSuccess/确定', 1);
  expect(play.player.wings.pieces).toHaveLength(3);
  // Counted under the quality of the fused pieces: one fuse at quality 8. The main piece keeps its
  // equip_id, by which it is found again below.
  expect(playerData.wingData.fuseCount).toEqual({ 8: 1 });
  expectAgreement(play);

  await play.tap('wing_main_view/强化', 0.5);
  await play.tap(cells(play).find(({ sData }) => sData?.equip_id === main)!.node, 0.5);
  await play.tap('wingEquipTips/穿戴', 1.5);
  await play.tap('wing_main_view/分解', 0.5);
  // Held, a piece is explained and not chosen.
  const listed = () => play.find('wingEquipResolve')!.getComponentsInChildren(WingEquipItem);
  await play.drag(listed()[0]!.node, 0, 0, 1.5);
  expect(play.find('wingEquipTips/穿戴')?.activeInScene).toBeFalsy();
  await play.tap('wingEquipTips/close', 0.5);
  expect(listed().some(({ select }) => select.active)).toBe(false);
  // Choosing all takes only the piece of quality 6 in the first round, and the left-over partner
  // of quality 8 in the second. The worn main piece stays both times.
  for (const left of [[{ equip_id: main }, { equip_id: partner }], [{ equip_id: main }]]) {
    await play.tap('wingEquipResolve/全选', 0.5);
    await play.tap('wingEquipResolve/分解', 1);
    await play.tap('rewardView/确定', 2.5);
    expect(playerData.wingData.getAllWingBagList()).toMatchObject(left);
  }
  // Both rounds together, as no dust was given at the start.
  expect(playerData.bag.getAmount(WING_DUST)).toBe(20);
  expectAgreement(play);
});

test('a fuse whose answer is lost empties the page', async () => {
  const [main, partner] = [pieceId(1, 1, 8), pieceId(2, 1, 8)];
  const play = await start({}, [main, partner]);
  await play.tap('wing_main_view/融合', 0.5);
  const { fusePage } = screen(play);
  const [first, second] = playerData.wingData.getMainWingAllList();
  // Fills the slots directly, since choosing by taps is covered by the test above.
  fusePage.updateView(FuseSlot.main, first!);
  fusePage.updateView(FuseSlot.partner, second!);
  await play.run(0.1);
  play.server.faults.plan('connector.wingHandler.onWingFuse', 'cut');
  await play.tap('fusePage/融合', 1);
  await play.until(() => playerData.wingData.fuseCount[8] === 1, 'the player hears of it', 40);
  // The server has used up the partner. A page that kept its slots would still offer a piece that
  // no longer exists.
  expect([fusePage.main_data, fusePage.sub_data]).toEqual([null, null]);
  expectAgreement(play);
});

test('four pieces of a suit bring a look, and the book pays for new pieces once', async () => {
  const play = await start(
    {},
    [1, 2, 3, 4].map(position => pieceId(1, position, 6)),
  );
  const shown = () => screen(play).model_node.children.map(({ name }) => name);
  const first = sysData.sysWing.getWingSkinById(201)!.modle;
  // Without the suit the first look is shown as a preview, with the lock over it.
  expect([shown(), screen(play).lock_state.active]).toEqual([[first], true]);
  for (const position of [1, 2, 3, 4]) {
    const cell = cells(play).find(({ sData }) => sData?.equip_id === pieceId(1, position, 6));
    await play.tap(cell!.node, 0.5);
    await play.tap('wingEquipTips/穿戴', 1.5);
  }
  // The look is his, but he does not wear it.
  expect([shown(), screen(play).lock_state.active]).toEqual([[], false]);
  await play.tap('wing_main_view/外观', 1);
  await play.tap('wingOutLookView/穿戴', 1);
  expect(shown()).toEqual([first]);
  // The client's look and the server's record of it must both have changed.
  expect([playerData.wingData.useNormalId, play.player.gearLooks?.[15]]).toEqual([201, 201]);
  await play.tap('wingOutLookView/back', 1);
  await play.tap('wing_main_view/图鉴', 1);
  await play.tap('book/领取奖励', 1);
  await play.tap('rewardView/确定', 2.5);
  // The page has nothing more to collect, so the reward cannot be taken a second time.
  expect(playerData.wingData.getCollectPageRed(1)).toBe(false);
  expectAgreement(play);
});

test('pieces are narrowed down by suit, position and attribute, each list for itself', async () => {
  const play = await start({}, [pieceId(1, 1, 6), pieceId(1, 2, 7), pieceId(3, 2, 6)]);
  const listed = () => cells(play).map(({ sData }) => sData!.equip_id);
  await play.tap('wing_main_view/套装', 0.3);
  await play.tap('filterViews/晨曦', 0.5);
  // Suit 3 is hidden, and the higher quality comes first.
  expect(listed()).toEqual([pieceId(1, 2, 7), pieceId(1, 1, 6)]);
  await play.tap('filterViews/完成', 0.2);
  // Index 1 is position 2. Tapping the empty position narrows the list further, on top of the
  // suit.
  await play.tap(screen(play).wingItems[1]!.node, 0.5);
  expect(listed()).toEqual([pieceId(1, 2, 7)]);
  await play.tap(cells(play)[0]!.node, 0.5);
  await play.tap('wingEquipTips/穿戴', 1.5);
  // The position is filled, and the others are there again.
  expect(listed()).toEqual([pieceId(1, 2, 7), pieceId(1, 1, 6)]);
  await play.tap('wing_main_view/分解', 0.5);
  const list = play.find('wingEquipResolve')!.getComponentsInChildren(WingEquipItem);
  // The list for decomposing leaves out the worn piece but shows suit 3, so the suit chosen on the
  // main screen does not reach it. The ids all have six digits, so the plain sort by text puts
  // them in numeric order.
  expect(list.map(({ sData }) => sData!.equip_id).sort()).toEqual([pieceId(1, 1, 6), pieceId(3, 2, 6)]);
  // What is chosen stays so when it is out of sight.
  await play.tap(list.find(({ sData }) => sData!.equip_id === pieceId(3, 2, 6))!.node, 0.2);
  await play.tap('wingEquipResolve/套装', 0.3);
  await play.tap('wingEquipResolve/晨曦', 0.5);
  await play.tap('wingEquipResolve/完成', 0.2);
  // Only suit 1 is in sight now, yet the chosen piece of suit 3 is the one that goes, and the
  // visible one stays.
  await play.tap('wingEquipResolve/分解', 1);
  const left = playerData.wingData.getAllWingBagList().map(({ equip_id }) => equip_id);
  expect(left.sort()).toEqual([pieceId(1, 1, 6), pieceId(1, 2, 7)]);
  expectAgreement(play);
});

test('the list stays where the player has scrolled it while he looks at new pieces', async () => {
  const positions = [1, 2, 3, 4, 5, 6];
  const play = await start(
    {},
    [1, 2, 3, 4].flatMap(suit => positions.flatMap(p => [pieceId(suit, p, 6), pieceId(suit, p, 7)])),
  );
  const { bag } = screen(play);
  // Four suits, six positions and two qualities make 48 pieces. The list must be complete before
  // it is scrolled, or its bottom would still move.
  await play.until(() => bag.addNum === 48, 'all pieces have their places');
  bag.bag_scr.scrollToBottom();
  await play.run(0.2);
  const before = bag.bag_scr.offset.y;
  // Makes sure that the list has really been scrolled, as an offset of 0 would prove nothing
  // below.
  expect(before).toBeGreaterThan(0);
  await play.tap(cells(play).at(-1)!.node, 0.5);
  await play.tap('wingEquipTips/穿戴', 1.5);
  expect(playerData.wingData.wornIn(1)).toMatchObject([{ state: 0 }]);
  expect(bag.bag_scr.offset.y).toBe(before);
});

test('others show their wings', async () => {
  const play = await start({});
  // Tomorrow the others have it, too.
  play.clock.advance(DAY * 1000);
  // Searched only after the clock has moved on, since the others have no wings before that.
  const rival = townsfolkOf(play.server, play.player).find(({ wings }) => wings.pieces.length > 0)!;
  gameApi.setApi.getPlayerDetailInfo(rival.id, rival.serverId);
  await play.run(1);
  await play.tap('playerDetailInfo/翅膀', 1);
  const view = play.find('wingOtherMainView')!.getComponent(WingOtherMainView)!;
  expect(view.data?.schemeList?.[0]?.detail).toHaveLength(6);
  // No row of the table has the id 1, so the window opens but the card in it hides itself.
  showPiece(plainPiece(1));
  await play.run(0.5);
  expect(play.find('wingEquipTips')!.getComponentInChildren(WingEquipCard)!.node.active).toBe(false);
});
