/*
 * Plays strengthening, gems and lucky bags by taps, with client and server in one test. The start
 * is written straight into the server's player, and a reload makes the client read it. From then
 * on taps drive the views, and the results are read from playerData for the client and from
 * play.player for the server. Faults and mocks have to be set before the tap they are meant for.
 * Most tests end by checking that both sides still agree.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { hitNodes } from '#engine/touch';
import { EquipItem } from '#features/equipment/equip-item';
import { LuckyBagItem } from '#features/equipment/lucky-bag/lucky-bag-item';
import { EquipPop } from '#features/equipment/popup/equip-pop';
import { EquipView } from '#features/equipment/screen/equip-view';
import { LuckyBox } from '#features/equipment/screen/lucky-box';
import { EquipStrengthView } from '#features/equipment/strengthening/equip-strength-view';
import { PROTECTIONS_FOR_ONE } from '#features/equipment/strengthening/protections';
import { pointAt } from '#features/guide/guide-mask';
import { middleOf } from '#features/guide/reach';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const { ItemIdBox, ItemIdEquipLuck, ItemIdEquipProtect, ItemIdEquipProtectEx, ItemIdEquipUpgrade } =
  ItemIdStatic;

const WEAPON = 1;
/** Gems for weapons, of the first and the second level. */
const GEM = 50_101;
const BETTER_GEM = 50_102;
const BEST_GEM = 50_103;

/** Somebody who wears a weapon goes from the home screen to what its part is by itself. */
async function openWeapon(items: Record<number, number>, level = 0): Promise<Play> {
  // The order matters: unlocking and the player's data come first, then the reload that brings
  // them to the client, and only then are nodes looked up and tapped.
  const play = await startPlay();
  play.unlock(Functions.STRENGTHENING);
  const { player } = play;
  player.equips = [{ id: 1, equip_id: 101, quality: 1, level: 1, slot: 1, skin_sort: 1, attr: { 1: 10 } }];
  // The first upgrade record is the weapon's.
  player.upgrades[0]!.lv = level;
  Object.assign(player.items, items);
  await play.reload();
  const places = play.find('homeView')!.getComponentsInChildren(EquipItem);
  await play.tap(places.find(({ part }) => part === WEAPON)!.node, 0.5);
  await play.tap('equipPopView/强化', 1);
  return play;
}

/**
 * Looked up at each call, so the view has to be open by then.
 */
const strengthView = (play: Play) => play.find('equip_strength')!.getComponent(EquipStrengthView)!;
/**
 * A part without a level counts as 0.
 */
const levelOf = () => playerData.equipUpgrades.getUpgradeLvByType(WEAPON) ?? 0;
const amount = (itemId: number) => playerData.bag.getAmount(itemId);

test('a part is strengthened with a charm, and the hero gets stronger', async () => {
  const play = await openWeapon({ [ItemIdEquipUpgrade]: 5, [ItemIdEquipLuck]: 1 });
  const before = playerData.attr.getFightScore();
  // Ticking the charm comes before the attempt, which takes it along.
  await play.tap(strengthView(play).strength.luckTick.node);
  await play.tap(strengthView(play).strength.strengthButton);
  await play.until(() => play.find('强化成功') !== undefined, 'the result shows');
  await play.run(1);
  // The attempt took the one charm and 2 of the 5 stones.
  expect([levelOf(), amount(ItemIdEquipLuck), amount(ItemIdEquipUpgrade)]).toEqual([1, 0, 3]);
  expect(playerData.attr.getFightScore()).toBeGreaterThan(before);
  expectAgreement(play);

  await play.tap('success/确定', 0.5);
  // The 3 stones that are left do not pay for the next level, so the tap leads to where stones are
  // found and the level stays at 1.
  await play.tap(strengthView(play).strength.strengthButton, 0.5);
  expect(play.find('获取途径')).toBeDefined();
  expect(levelOf()).toBe(1);
});

test('an attempt whose answer is lost costs once, and its protection holds', async () => {
  // At level 7 an attempt costs 16 stones, so 100 become 84 and then 68.
  const play = await openWeapon({ [ItemIdEquipUpgrade]: 100, [ItemIdEquipProtect]: 2 }, 7);
  // Every chance now fails, whatever the seed. The mock is taken back even if an expectation
  // throws.
  vi.spyOn(play.server.random, 'hits').mockReturnValue(false);
  onTestFinished(() => void vi.restoreAllMocks());
  const { strength } = strengthView(play);
  await play.tap(strength.protectTick.node);
  // Planned just before the tap, so that it is the answer to this attempt that gets cut off.
  play.server.faults.plan('connector.equipHandler.equipUpgrade', 'cut');
  await play.tap(strength.strengthButton, 0.5);
  await play.tap('confirmwindow/继续');
  // Two protections become one when the client learns the result. That takes a while after a lost
  // answer, hence the longer limit.
  await play.until(() => amount(ItemIdEquipProtect) === 1, 'the player hears of it', 40);
  await play.run(1);
  // 84 and not 68: trying again after the lost answer must not pay a second time. The level holds
  // because of the protection.
  expect([levelOf(), amount(ItemIdEquipUpgrade)]).toEqual([7, 84]);
  expectAgreement(play);

  // The button waits for the lost answer.
  await play.run(10);
  // Without protection a level goes. Whoever says no tries nothing.
  await play.tap(strength.protectTick.node);
  // The second tap on the tick took the protection off, so the question comes again. Saying no
  // must cost nothing, which the 68 below shows, as it is one payment of 16 less than 84.
  await play.tap(strength.strengthButton, 0.5);
  await play.tap('confirmwindow/取消', 0.5);
  await play.tap(strength.strengthButton, 0.5);
  await play.tap('confirmwindow/继续');
  await play.until(() => play.find('强化失败') !== undefined, 'the result shows');
  // The level falls from 7 to 6, and the protection that was not ticked is still there.
  expect([levelOf(), amount(ItemIdEquipUpgrade), amount(ItemIdEquipProtect)]).toEqual([6, 68, 1]);
  expectAgreement(play);
});

test('a tap makes one better protection and leaves the other ones', async () => {
  // Enough for three, so that a tap which used up everything would be noticed: it would leave 0
  // and 3 instead of two thirds and 1.
  const play = await openWeapon({ [ItemIdEquipProtect]: 3 * PROTECTIONS_FOR_ONE }, 12);
  await play.tap(strengthView(play).strength.composeButton, 0.5);
  expect([ItemIdEquipProtect, ItemIdEquipProtectEx].map(amount)).toEqual([2 * PROTECTIONS_FOR_ONE, 1]);
  expectAgreement(play);
});

test('entries are locked and drawn anew, and the score follows the choice', async () => {
  const play = await openWeapon({ [ItemIdEquipUpgrade]: 100 }, 3);
  await play.tap('equip_strength/洗练', 0.3);
  const { retrain } = strengthView(play);
  const [first, second, third] = retrain.entries.children;
  await play.tap(first!);
  await play.tap(third!);
  await play.tap(second!);
  // Locking the second entry as well would leave nothing to draw, so that tap only brings the
  // message. The list counts from 1 and keeps the first and the third.
  expect([retrain.locked_list, play.find('至少解锁一条稀有词条') !== undefined]).toEqual([[1, 3], true]);

  // Taken before the draw, to compare with what is offered afterwards.
  const [kept, changed, keptToo] = play.player.upgrades[0]!.rare;
  await play.tap(retrain.retrainButton, 0.5);
  // Drawing with two entries locked costs 40 stones of the 100.
  expect(amount(ItemIdEquipUpgrade)).toBe(60);
  // While a draw waits for the choice, a tap on an entry must not change the locks.
  await play.tap(first!);
  expect(retrain.locked_list).toEqual([1, 3]);
  // Taken after the draw, so the difference below comes from the replacement alone.
  const before = playerData.attr.getFightScore();
  const offered = play.player.upgrades[0]!.rareRefresh;
  // The locked entries return at their old places, and the one between them is another.
  expect([offered[0], offered[2]]).toEqual([kept, keptToo]);
  expect(offered[1]).not.toBe(changed);
  await play.tap('equip_strength/替换', 1);
  // The offer has become the entries in wear, and nothing is left to choose from.
  expect(play.player.upgrades[0]).toMatchObject({ rare: offered, rareRefresh: [] });
  expect(playerData.attr.getFightScore()).not.toBe(before);
  expectAgreement(play);
});

test('gems are combined and inlaid, and two of them resonate', async () => {
  // Three gems make one of the next level. The 7 of the first give 2 and leave 1; the 3 of the
  // second become 5, which give 1 and leave 2.
  const play = await openWeapon({ [GEM]: 7, [BETTER_GEM]: 3 }, 8);
  const { gems } = strengthView(play);
  expect(gems.node.active).toBe(true);
  await play.tap('equip_strength/合成宝石', 0.5);
  await play.tap('equipStoneCompose/一键合成', 0.5);
  await play.tap('confirmwindow/合成', 0.5);
  // What is made of one kind comes to what is used up of the next.
  expect([GEM, BETTER_GEM, BEST_GEM].map(amount)).toEqual([1, 2, 1]);
  await play.tap('rewardView/确定', 0.5);
  await play.tap('equipStoneCompose/close', 0.5);
  // No gem is picked by hand, so the view proposes one itself: the best for the first socket, and
  // the next best for the second.
  for (const socket of [0, 1]) {
    await play.tap(gems.sockets[socket]!.node, 0.5);
    await play.tap('equipStoneWearView/镶嵌', 0.5);
  }
  await play.run(1);
  expect(play.player.upgrades[0]!.gems).toEqual([BEST_GEM, BETTER_GEM, 0, 0, 0]);
  expect(gems.resonance.text).toMatch(/^共鸣属性：暴击\+/);
  expectAgreement(play);
  // The fifth socket is still closed at level 8, and a tap tells that it needs level 15.
  await play.tap(gems.sockets[4]!.node, 0.3);
  expect(play.find('装备强化+15解锁')).toBeDefined();
  await play.tap(gems.sockets[0]!.node, 0.5);
  await play.tap('equipStoneWearView/卸下', 1);
  // One of the two better gems is still inlaid and the other is in the bag. A single gem does not
  // resonate, so the text is empty.
  expect([amount(BETTER_GEM), gems.resonance.text]).toEqual([1, '']);
  expectAgreement(play);
});

/**
 * Needs the equipment screen to exist; looked up anew, as a reload may bring another one.
 */
const flying = () => EquipView.instance!.node.getComponentInChildren(LuckyBox)!;
const bagsIn = (play: Play) => play.find('luckyBagView')!.getComponentsInChildren(LuckyBagItem);

/** Somebody with 100 boxes, past whom a lucky bag flies. */
async function seeBag(): Promise<Play> {
  // So its drops are better than nothing.
  const play = await startPlay({ seed: 2 });
  // Set on the server, together with the boxes, before the reload that tells the client.
  play.player.info.boxLevel = 3;
  play.player.items[ItemIdBox] = 100;
  await play.reload();
  // Being active is not enough: the bag must have come near the middle, within 200 to either side.
  const isThere = () => flying().node.active && Math.abs(flying().node.x) < 200;
  await play.until(isThere, 'a bag comes', 30);
  return play;
}

test('a lucky bag that was closed early flies on, and what was opened stays so', async () => {
  const play = await seeBag();
  // With so few a new bag would offer less; this one keeps its word.
  play.player.items[ItemIdBox] = 99;
  // Changed on the client too, since there is no reload here that would bring the 99 from the
  // server.
  playerData.bag.setPopNum(ItemIdBox, 99);
  flying().onClickLuckyBox();
  await play.run(0.5);
  // Four bags are offered, as was promised with 100 boxes.
  expect(bagsIn(play).length).toBe(4);
  await play.tap(bagsIn(play)[1]!.button, 0.5);
  await play.tap('confirmwindow/开启', 1);
  // The second bag costs 5 boxes: 99 become 94.
  expect(play.player.items[ItemIdBox]).toBe(94);
  // The bag may hold several drops. Each is worn until no popup follows, and the question comes up
  // only for some of them.
  while (play.find('equipPop')) {
    await play.tap('equipPop/装备', 0.5);
    if (play.find('confirmwindow')) await play.tap('confirmwindow/继续', 0.5);
  }
  await play.tap('luckyBagView/返回', 0.5);
  expect(flying().node.active).toBe(true);
  flying().onClickLuckyBox();
  await play.run(0.5);
  // Opened anew, the same bag shows its second part as used and the other three as free.
  expect(bagsIn(play).map(({ opened }) => opened.active)).toEqual([false, true, false, false]);
  expectAgreement(play);
});

test('a lucky bag takes no taps while it crosses a button, or a guide allows only one', async () => {
  const play = await seeBag();
  // Asks what a touch in the middle of the bag would reach, without tapping it.
  const isHit = () => hitNodes(middleOf(flying().node)).includes(flying().node);
  play.memory.delete('skip_new_player_guide');
  // Points the guide at another button and looks a moment later whether the bag can still be hit.
  const takesTaps = async (force: boolean) => {
    expect(pointAt(play.find('toxiang')!, { force })).toBe(true);
    await play.run(0.1);
    return isHit();
  };
  // A guide that forces the tap shuts the bag out; one that only points leaves it free. The second
  // call also shows that the first block is lifted again.
  expect([await takesTaps(true), await takesTaps(false)]).toEqual([false, true]);
  const { worldBox: button } = play.find('speedUpBtn')!;
  // The bag comes from the left, so it begins to cover the button when its right edge passes the
  // button's left one.
  await play.until(() => flying().node.worldBox.x + flying().node.width > button.x, 'it has come so far');
  expect(isHit()).toBe(false);
});

test('a lucky bag whose answer was lost is open, and all others can still be opened', async () => {
  const play = await seeBag();
  flying().onClickLuckyBox();
  await play.run(0.5);
  play.server.faults.plan('connector.equipHandler.openBoxMulti', 'cut');
  await play.tap(bagsIn(play)[1]!.button, 0.5);
  await play.tap('confirmwindow/开启', 1);
  // The bag turns to opened only when the client has learned the result, which may take long after
  // the cut.
  await play.until(() => bagsIn(play)[1]!.opened.active, 'it shows as opened', 40);
  // Counted once on the server, however the client found out.
  expect(play.player.luckyBags.opened).toBe(1);
});

test('while boxes open by themselves, the drops of a lucky bag wait until the player looks', async () => {
  const play = await seeBag();
  // Two parts are still free: drops for all others are sold.
  const best = { quality: 6, level: 99, slot: 1, skin_sort: 6, attr: { 1: 9_000_000 } };
  // Eight strong pieces with equip_id 106 to 806, which leaves two of the ten parts without one.
  play.player.equips = Array.from({ length: 8 }, (_, i) => ({
    id: 900 + i,
    equip_id: i * 100 + 106,
    ...best,
  }));
  // Automatic opening counts as running from here on, which is what holds the popup back.
  playerData.role.getAutoData().autoType = true;
  flying().onClickLuckyBox();
  await play.run(0.5);
  await play.tap(bagsIn(play)[0]!.button, 0.5);
  await play.tap('confirmwindow/开启', 1);
  expect(play.find('equipPop')).toBeUndefined();
  await play.tap('luckyBagView/返回', 0.5);
  // This asks for the waiting drops, as when the player looks.
  EquipView.instance!.toequipPopAny();
  await play.run(0.5);
  const { descTips } = play.find('equipPop')!.getComponent(EquipPop)!;
  // The popup still knows where its drops come from, and names the 5 boxes that the bag cost.
  expect([descTips.node.active, descTips.text]).toEqual([
    true,
    expect.stringContaining('开启幸运福袋，消耗*5个'),
  ]);
});

test('gems call for nobody who cannot inlay them yet', async () => {
  const play = await startPlay();
  const { player } = play;
  player.equips = [{ id: 1, equip_id: 101, quality: 1, level: 1, slot: 1, skin_sort: 1, attr: { 1: 10 } }];
  player.items[GEM] = 3;
  await play.reload();
  // The gems are there and so is the weapon; only the function is still locked. The same amounts
  // call for the player once it is unlocked.
  expect(playerData.equipUpgrades.hasGemRed(WEAPON)).toBe(false);
  play.unlock(Functions.STRENGTHENING);
  await play.reload();
  expect(playerData.equipUpgrades.hasGemRed(WEAPON)).toBe(true);
});
