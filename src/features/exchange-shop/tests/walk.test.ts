/*
 * Walks through the exchange shop as a player would: opening it, buying, and running into a limit.
 * It then places the same list inside another page, where goods not yet due must stay hidden. Both
 * parts use one running game, so the counts of earlier purchases carry over.
 */
import { expect, test, vi } from 'vitest';
import { resources } from '#engine/bundles';
import { instantiate, type Prefab } from '#engine/prefab';
import { ActivityChongbanShop1 } from '#features/exchange-shop/exchange-shop';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { UNMET } from '#state/testing/stage';
import { startPlay } from '#tests/play/bench';

const { ItemChongbanId } = ItemIdStatic;

const loaded = async (path: string) => (await resources.load('prefab', path)) as Prefab;

test('an exchange shop follows each purchase, and says what is sold out', async () => {
  const play = await startPlay();
  play.unlock(Functions.RANK_SPRINT_SHOP);
  await play.reload();
  await play.run(1);
  await play.give(ItemChongbanId, 500);
  // The shop's second currency, the exchange ticket.
  await play.give(1046, 20);
  sysData.sysFuncOpen.goHome(Functions.RANK_SPRINT_SHOP);
  const shop = 'activityChongbanShopView';
  await play.until(() => !!play.find(shop), 'it opens');
  await play.run(0.3);
  // Missing until the purchase for 3 below, after which the list must show it without being opened
  // again.
  expect(play.text(shop)).not.toContain('宠物大礼');
  const buy = async (price: number, times: number) => {
    await play.tap(`${shop}/${price}`);
    await play.until(() => play.views().includes('common_AddShop'), 'the number is asked');
    // The window begins at one, so the loop presses add once less than `times`. The button to
    // confirm is then found by the total price.
    for (let i = 1; i < times; i++) await play.tap('common_AddShop/add');
    await play.tap(`common_AddShop/${price * times}`);
    await play.until(() => play.views().includes('rewardView'), 'the goods show');
    await play.tap('rewardView/确定');
    await play.run(0.3);
  };
  await buy(3, 1);
  expect(play.text(shop)).toContain('宠物大礼');
  await buy(30, 1);
  expect(play.text(shop)).toContain('每日限购：1/10');
  // One was bought above, so nine more reach the limit of 10.
  playerData.shop.onShopBuyAll(14_003, 9);
  // The count was changed directly, not through the shop's window, so the test sends the event
  // that makes the list redraw.
  overallEventTarget.emit('PraticeGoldChange');
  await play.run(0.1);
  await play.tap(`${shop}/已售罄`);
  expect(play.find('加速券购买次数已达到上限')).toBeDefined();

  // As a part of another page it keeps back what the player has not got to.
  const panel = instantiate(await play.wait(loaded('view/activity/exchange_shop/panel')));
  // Type and table have to be in place before the panel joins the page, since it reads both when
  // it starts. `isScreen` stays false, which turns on the check of what is due.
  panel.getComponent(ActivityChongbanShop1)!.shopType = _ShopType.SPRINT;
  const rows = sysData.sysShop.findByTypeShopRef(_ShopType.SPRINT);
  // Only one row gets a condition that isn't met, and as a copy, so the real table keeps its
  // values.
  const closed = rows.map(row => (row.id === 14_004 ? { ...row, limitation: [UNMET] } : row));
  vi.spyOn(sysData.sysShop, 'findByTypeShopRef').mockReturnValue(closed);
  play.find(shop)!.addChild(panel);
  await play.run(0.1);
  // One row shows and the other doesn't, which rules out a list that is merely empty.
  expect([play.text(panel).includes('加速券'), play.text(panel).includes('圣光石')]).toEqual([true, false]);
});
