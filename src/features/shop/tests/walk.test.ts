/*
 * Plays through the shop as a player would: each test starts a play with a server and a client,
 * taps labels by their text, and compares what the views show with what the server's player owns.
 * Most tests begin with startShopping, which fills the bag and opens one page. Purchases end in
 * the rewards window, which takeReward has to close before the next tap can reach the shop. Where
 * both sides hold purchases, expectAgreement checks that they still match. Time passes only as far
 * as the tests run it, so the seconds given to run and until matter.
 */
import { expect, test, vi } from 'vitest';
import { ShopSkillitem } from '#features/shop/draws/prize-cells';
import { DrawPanel } from '#features/shop/draws/summon-view';
import { CargoItem } from '#features/shop/goods/cargo-item';
import { PackRewardItem } from '#features/shop/goods/pack-reward-item';
import { SelectSlot } from '#features/shop/select/shop-select-props';
import { ShopView } from '#features/shop/shop-view';
import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showPropSourceView } from '#state/utils';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';
import { ChoiceCell } from '#ui/widgets/choice-cell';

const { ItemIdGold: GOLD, ItemIdGoldEx: VOUCHER, ItemIdExtractSkill: TICKET } = ItemIdStatic;
const HERO_PACK = 3002;

/** A player with all pages of the shop open and these things in his bag. */
async function startShopping(items: Record<number, number>, page: string): Promise<Play> {
  const play = await startPlay({ errors: /shopBuy/ });
  play.unlock(Functions.PET_DRAWS);
  // The things are put straight into the server's player, so the client has to load again before
  // it knows of them.
  Object.assign(play.player.items, items);
  await play.reload();
  await openShop(play, page);
  return play;
}

async function openShop(play: Play, page: string): Promise<void> {
  await play.tap('商店');
  await play.until(() => play.views().includes('shop_view'), 'the shop is open');
  await play.tap(`shop_view/${page}`);
  await play.run(0.3);
}

/** Closes the window of rewards. */
async function takeReward(play: Play): Promise<void> {
  await play.until(() => play.views().includes('rewardView'), 'the goods show');
  await play.tap('rewardView/确定');
  await play.run(0.3);
}

const showsNow = (play: Play, text: string) => play.find(`shop_view/${text}`) !== undefined;

test('goods for gold, until they are sold out; a lost answer is made good', async () => {
  const play = await startShopping({ [GOLD]: 2000 }, '道具');
  // The price 50 is tapped twice: first on the goods, then on the button of the window that asks
  // for the number.
  const buy = async () => {
    await play.tap('shop_view/50');
    await play.until(() => play.views().includes('common_AddShop'), 'the number is asked');
    await play.tap('common_AddShop/50');
  };
  await buy();
  await takeReward(play);
  // One pack for 50 gold: 2000 - 50 = 1950.
  expect([play.player.items[HERO_PACK], play.player.items[GOLD]]).toEqual([1, 1950]);

  // Only the answer is lost, the sale itself takes place. So the shop must come to show 2 of 3
  // without a second payment, and the window that asked for the number must go away by itself.
  play.server.faults.plan('connector.shopHandler.shopBuy', 'cut');
  await buy();
  await play.until(() => play.text('shop_view').includes('永久限购：2/3'), 'the shop knows of it', 30);
  expectAgreement(play);
  await play.until(() => !play.views().includes('common_AddShop'), 'nothing is left to confirm', 1);
  await buy();
  await takeReward(play);
  // The third purchase reaches the limit of 3, the one with the lost answer included.
  expect([play.player.items[HERO_PACK], showsNow(play, '已售罄')]).toEqual([3, true]);
  expectAgreement(play);
});

test('all goods show what they are', async () => {
  const play = await startShopping({}, '道具');
  const cells = play.find('shop_view')!.getComponentsInChildren(CargoItem);
  // Goods are plain if neither their icon nor their item node is active. Comparing names instead
  // of a count lets a failure tell which goods they are.
  const plain = cells.filter(({ itemicon, item }) => !itemicon.node.active && !item.active);
  // Without the check on the number of cells, an empty page would pass.
  expect([cells.length > 10, plain.map(({ data }) => data?.name)]).toEqual([true, []]);
});

test('gift packs: a free one, one for money, and the next in the chain for vouchers', async () => {
  const play = await startShopping({ [VOUCHER]: 30 }, '礼包');
  await play.tap('shop_view/免费');
  await takeReward(play);
  // The third pack of the chain must stay hidden until the second is bought, not just the first.
  expect([play.player.purchases.total[201], showsNow(play, '远行礼包')]).toEqual([1, false]);

  await play.tap('shop_view/￥6');
  await play.until(() => play.views().includes('confirmwindow'), 'vouchers are offered');
  await play.tap('confirmwindow/btnTxt2');
  await play.run(3);
  await takeReward(play);
  // The pack at 6 is paid with vouchers: 30 - 6 = 24.
  expect([play.player.purchases.total[202], play.player.items[VOUCHER]]).toEqual([1, 24]);
  expect([showsNow(play, '启程礼包'), showsNow(play, '远行礼包')]).toEqual([false, true]);

  // The 24 vouchers left can't cover a price of 30, so no question is awaited here, and their
  // number has to stay the same.
  await play.tap('shop_view/￥30');
  await play.run(3);
  await takeReward(play);
  expect([play.player.purchases.total[203], play.player.items[VOUCHER]]).toEqual([1, 24]);
  expectAgreement(play);
});

test('who lacks tickets is led to the pack that holds them; once it is sold out, to all packs', async () => {
  const play = await startShopping({}, '礼包');
  // Asks for the source of the tickets, takes the last way offered and returns the name of the
  // view that is then on top.
  const follow = async () => {
    showPropSourceView(TICKET);
    await play.run(0.5);
    // The last way.
    await play.tap('common_Access_methods/获取途径', 0.5);
    return play.views().at(-1);
  };
  // The pack can be bought twice. Each time its window has to close by itself after the purchase;
  // the third attempt finds it sold out and ends in the shop.
  for (let week = 0; week < 2; week++) {
    expect(await follow()).toBe('pack_offer');
    await play.tap('pack_offer/￥18', 1.5);
    await takeReward(play);
    expect(play.views()).not.toContain('pack_offer');
  }
  expect(await follow()).toBe('shop_view');
  // Following the way again while the shop is open must not put a second shop on top of the first.
  await follow();
  expect(play.views()).toEqual(['homeView', 'shop_view']);
  expectAgreement(play);
});

test('a gift that the player composes', async () => {
  const play = await startShopping({}, '礼包');
  // Cells are looked up anew for each tap, so no node is kept from a window that has been closed
  // since.
  const slot = (i: number) => play.find('select_props')!.getComponentsInChildren(SelectSlot)[i]!.node;
  const reward = (i: number) => play.find('select_props')!.getComponentsInChildren(ChoiceCell)[i]!.node;
  const compose = async (view: string, choices: readonly (readonly [place: number, choice: number])[]) => {
    await play.tap(`${view}/选择`, 0.5);
    for (const [place, choice] of choices) {
      await play.tap(slot(place));
      await play.tap(reward(choice));
    }
    await play.tap('select_props/确定', 0.5);
  };
  // Only two of the three places are filled and confirmed. The third is filled later from the
  // window of the single pack, which must keep the first two: the result is 1, 3 and 0 for places
  // 0, 1 and 2.
  await compose('shop_view', [
    [0, 1],
    [1, 3],
  ]);
  // The same pack can be offered alone.
  sysData.sysFuncOpen.goHome(Functions.GIFT_PACKS, 206);
  await play.run(0.5);
  await compose('pack_offer', [[2, 0]]);
  expect(play.find('pack_offer')!.getComponentsInChildren(PackRewardItem)).toHaveLength(3);
  expect(play.player.purchases.choices[206]).toEqual({ 0: 1, 1: 3, 2: 0 });
  viewManage.getTopView()!.close();
  await play.run(0.5);

  // What the player taps while the server answers has not been sent.
  await play.tap('shop_view/选择', 0.5);
  await play.tap(slot(0));
  play.server.faults.plan('connector.shopHandler.selectReward', { delay: 1000 });
  await play.tap('select_props/确定');
  // This tap falls between the request and its answer. The client must end up with the choice that
  // the server holds, not with the one tapped last.
  await play.tap(reward(2), 1.5);
  expect(playerData.shop.select_reward_id[206]).toEqual(play.player.purchases.choices[206]);

  // Only a choice that was sent can have been kept without an answer.
  await play.tap('shop_view/选择', 0.5);
  // A refresh of all views must not close the window while the player is choosing.
  viewManage.refreshViews();
  expect(play.views()).toContain('select_props');
  play.server.faults.plan('connector.shopHandler.selectReward', 'cut');
  await play.tap('select_props/确定');
  await play.until(() => !play.views().includes('select_props'), 'the choice is known to be kept', 40);
  // A copy, since the purchase changes the player's own items and the gain is the difference
  // between the two.
  const before = { ...play.player.items };
  await play.tap('shop_view/￥25');
  await play.run(3);
  await takeReward(play);
  const won = [1009, 1057, 1002].map(id => (play.player.items[id] ?? 0) - (before[id] ?? 0));
  expect(won).toEqual([20, 400, 10_000]);
  expectAgreement(play);
});

test('draws: missing tickets are bought after a question, ads bring one card more each time', async () => {
  const play = await startShopping({ [TICKET]: 5, [GOLD]: 1000 }, '召唤');
  const skills = () => Object.values(play.player.skills.levels).length;
  const before = skills();
  await play.tap('shop_view/small');
  await play.until(() => play.views().includes('confirmwindow'), 'the player is asked');
  await play.tap('confirmwindow/btnTxt2');
  await play.until(() => play.views().includes('shopReward'), 'the cards show');
  await play.run(4);
  // Fifteen cards take 15 tickets: the 5 in the bag are used up, and the 10 missing ones cost 20
  // gold each, so 1000 - 200 = 800 is left.
  expect([play.player.items[TICKET], play.player.items[GOLD]]).toEqual([0, 800]);
  expect([play.player.info.extractSkillExp, skills() > before]).toEqual([15, true]);
  expectAgreement(play);

  // The ad counts as watched at once, without a platform that could show one.
  vi.spyOn(cvSdk, 'showRewardedVideoAd').mockImplementation((_, ended) => ended(pe_adPlayState.success));
  for (const count of [15, 16]) {
    expect(play.text('shopReward/label_callNum')).toBe(`召唤${count}次`);
    await play.tap('shopReward/label_callNum');
    await play.until(() => play.views().includes('shop_isVideo'), 'an ad is offered');
    await play.tap('shop_isVideo/观看');
    await play.run(4);
  }
  // Each card brings one point: 15 from the paid draw, then 15 and 16 from the two ads make 46. No
  // ad is left for today.
  expect([play.player.info.extractSkillExp, play.text('shopReward/label_ads')]).toEqual([46, '(0/2)']);
  await play.tap('shopReward/label_callNum', 0.2);
  expect([play.views().at(-1), play.text('tipsNode')]).toEqual(['shopReward', '今日广告次数已用完']);
  await play.tap('shopReward/点击空白处关闭');
  expect(play.views()).toEqual(['homeView', 'shop_view']);
  expectAgreement(play);
  expect(sysData.sysShop.isDrawRed(1)).toBe(false);

  // Whoever wants no more questions today pays at once.
  const today = new Date(play.server.now * 1000);
  const [year, month, date] = [today.getFullYear(), today.getMonth(), today.getDate()];
  // With today's date in the record no window asks any more. All 15 tickets are bought at once for
  // 300 gold, and 800 - 300 = 500 is left.
  playerData.role.extractShop = { id: 1, year, month, date };
  await play.tap('shop_view/small');
  await play.until(() => play.views().includes('shopReward'), 'the cards show');
  expect(play.player.items[GOLD]).toBe(500);

  viewManage.closeAllView();
  sysData.sysFuncOpen.goHome(Functions.PET_DRAWS);
  await play.run(1);
  const shown = play.find('shop_view')!.getComponentsInChildren(DrawPanel);
  // The jump has to open the shop on the panel of the second type, and on no other.
  expect(shown.filter(({ node }) => node.activeInScene).map(({ type }) => type)).toEqual([2]);
  const { toggles, draws } = play.find('shop_view')!.getComponent(ShopView)!;
  // A toggle without a red_point node counts as one without a dot.
  const dots = () => [...toggles, ...draws.toggles].filter(({ node }) => node.child('red_point')?.active);
  const others = dots().length;
  await play.give(TICKET, 60);
  await play.run(0.3);
  // Counted against the dots that were there before, so that dots of other pages don't matter. The
  // tickets light two more.
  expect(dots().length).toBe(others + 2);
});

test('a special card shows at its time, and holds up the next one', async () => {
  const play = await startPlay();
  // The special card comes first: after 0.3 seconds it alone is visible, and the second card
  // follows by 0.8.
  const won = [21_112, 21_101].map(itemId => ({ itemId, amount: 1 }));
  const view = await play.wait(viewManage.open(DRD.viewObject.shopReward, view => view.init(1, won)));
  const shown = () => view!.node.getComponentsInChildren(ShopSkillitem).map(({ node }) => node.opacity > 0);
  await play.run(0.3);
  expect(shown()).toEqual([true, false]);
  await play.run(0.5);
  expect(shown()).toEqual([true, true]);
});

test('a new day brings new goods while the shop is open', async () => {
  const play = await startShopping({}, '限时');
  play.clock.setServerTime(Date.parse('2031-06-05T23:59:30+08:00'));
  // Loading again closes the shop, so it is opened a second time, now 30 seconds before midnight.
  await play.reload();
  await openShop(play, '限时');
  await play.tap('shop_view/免费');
  await takeReward(play);
  expect(showsNow(play, '已售罄')).toBe(true);
  // Midnight comes while the shop stays open. The goods must return without a tap, well within the
  // 60 seconds allowed.
  await play.until(() => !showsNow(play, '已售罄'), 'the free goods are back', 60);
  expectAgreement(play);
});
