/*
 * Opens both shop views over a fake table and a fake purchase record, and checks order, looks and
 * buying. `rows` is what the table lists and `bought` what the player has had; the fakes read both
 * variables at each call, so a test can replace them before or after a view opens. Direct
 * purchases end in the mock `shopBuy`, those from the number dialog in a `shopApi` that the last
 * test puts in.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { gameApi, MsgCode } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { pe_adPlayState } from '#startup/platform/definitions';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { put, putTables, UNMET } from '#state/testing/stage';
import { frames, tapButton } from '#tests/ui-scene';
import { startUiStage, type UiStage } from '#tests/ui-stage';
import type { RowList } from '../../kit/row-list';
import type { CommonAddShop } from './common-add-shop';
import { CommonExchangeShopItem } from './common-exchange-shop-item';
import type { CommonExchangeShopView } from './common-exchange-shop-view';
import { CommonShopItem } from './common-shop-item';
import type { CommonShopView } from './common-shop-view';
import type { GoodsCell } from './goods-cell';
import type { ShopRow } from './shop-row';

const GOLD = 1006;
const FAIL = [UNMET];

/**
 * By default a row costs 10 of `GOLD` and is limited to 5. `position` falls as the id rises, so
 * sorting by position turns the order of ids around.
 */
const row = (id: number, more: Partial<ShopRow>): ShopRow => ({
  id,
  type: 27,
  name: `货${id}`,
  rewards: [[1002, 5]],
  itemId: GOLD,
  amount: 10,
  quota: 1,
  quotaNumber: 5,
  position: 20 - id,
  ...more,
});

let rows: ShopRow[] = [];
/** Purchases by row. */
let bought: Record<number, number> = {};
/**
 * It calls `done` at once, so the redraw has happened by the time the click returns.
 */
const shopBuy = vi.fn((row: ShopRow, done: () => void) => {
  bought[row.id] = (bought[row.id] ?? 0) + 1;
  done();
});
let stage: UiStage;

beforeEach(async () => {
  stage = await startUiStage();
  vi.clearAllMocks();
  bought = {};
  // One count serves both as the purchases in the current period and as the total, so a `quota` of
  // 4 and a `prevId` read the same numbers.
  const countOf = (id: number) => bought[id] ?? 0;
  const onShopBuyAll = (id: number, times: number) => {
    bought[id] = countOf(id) + times;
  };
  put({ shop: { getBuyLimit: countOf, getNumBuyTotal: countOf, shopBuy, onShopBuyAll } });
  putTables({
    sysShop: {
      findByTypeShopRef: () => rows,
      findByIdShopRef: (id: number) => rows.find(row => row.id === id),
      findById: () => ({ price: 30 }),
      // The 0 must not get a bar, which is why a test below counts two.
      getShopRefCostItem: () => [0, GOLD, 1002],
    },
  });
});

const openShop = (hideLimit?: boolean) =>
  stage.open<CommonShopView>(DRD.viewObject.commonShop, view => view.init(27, hideLimit));

const openExchange = (magaRed = false) =>
  stage.open<CommonExchangeShopView>('view/home/common/common_exchange_shop', view =>
    view.init(
      rows.map(({ id }) => id),
      magaRed,
    ),
  );

const cellsOf = ({ content }: { content: RowList }) =>
  content.content.children.filter(({ active }) => active);

const namesOf = (view: CommonShopView) =>
  cellsOf(view)
    .map(node => node.getComponent(CommonShopItem)!.titleTxt.text)
    .join(' ');

test('what can still be had comes first, what is sold out last', async () => {
  rows = [
    row(1, { quotaNumber: 1 }),
    row(2, { quota: 0, quotaNumber: 0 }),
    row(3, {}),
    row(4, { quota: 0, quotaNumber: -1 }),
    row(5, { quota: 4 }),
    row(6, { quotaNumber: 1 }),
    row(7, { limitation: FAIL }),
    row(8, { prevId: [3] }),
  ];
  bought = { 1: 1, 6: 1 };
  // Rows 3 and 5 are limited and left, in table order. Rows 4 and 2 are unlimited, at positions 16
  // and 18, and rows 6 and 1 are sold out, at 14 and 19. Row 7 fails its condition and row 8 waits
  // for a purchase of row 3.
  expect(namesOf(await openShop())).toBe('货3 货5 货4 货2 货6 货1');
  bought = { 3: 1 };
  // Without hiding, row 7 appears despite its condition. Row 8 appears because row 3 has now been
  // bought.
  expect(namesOf(await openShop(false))).toBe('货1 货3 货5 货6 货7 货8 货4 货2');
});

test('an open shop begins a new day with all that it sells', async () => {
  rows = [row(1, { quotaNumber: 1 }), row(2, {})];
  bought = { 1: 1 };
  const view = await openShop();
  expect(namesOf(view)).toBe('货2 货1');
  bought = {};
  // With its count gone, row 1 is no longer sold out and returns to its place in the table.
  overallEventTarget.emit('ShopInfoUpdate');
  expect(namesOf(view)).toBe('货1 货2');
});

test('a shop follows what is chosen and bought', async () => {
  rows = [row(1, {}), row(2, { canMoney: 1, amount: 9, itemId: 0 })];
  const view = await openShop();
  view.callback = vi.fn();
  const bars = view.costItemLayout.children.filter(({ active }) => active);
  expect([view._selectId, bars.length]).toEqual([1, 2]);
  // The cells are fetched anew each time, because every choice draws the list again.
  const goods = () => cellsOf(view).map(node => node.getComponent(CommonShopItem)!);
  goods()[1]!.onClick();
  expect([view._selectId, goods().map(({ select }) => select.active)]).toEqual([2, [false, true]]);
  // Row 2 costs money, so the click buys it directly without the number dialog. The callback then
  // stands at two calls, one for the choice and one for the purchase.
  goods()[1]!.onBuyBtnClickCB();
  expect([shopBuy.mock.calls.length, goods()[1]!.tipsTxt.text]).toEqual([1, '每日限购：1/5']);
  expect(view.callback).toHaveBeenCalledTimes(2);
  const closed = vi.fn();
  overallEventTarget.on('CommonShopClose', closed);
  view.close();
  await frames(1);
  expect(closed).toHaveBeenCalledTimes(1);
});

/**
 * Sums a cell up in one string: the names of the active nodes, then the limit if it shows, and the
 * price only beside an active buy button.
 */
const look = (cell: GoodsCell) => {
  const { promptNode, freeBtn, buyBtn, buyRed, tipsTxt, priceTxt } = cell;
  const shown = { out: promptNode, free: freeBtn, buy: buyBtn, red: buyRed };
  const marks = Object.entries(shown).flatMap(([name, { active }]) => (active ? [name] : []));
  return [...marks, tipsTxt.node.active && tipsTxt.text, buyBtn.active && priceTxt.text]
    .filter(Boolean)
    .join(' ');
};

test('goods say how they can be had', async () => {
  // A negative `quotaNumber` lifts the limit even with a `quota`. The money rows show 30, the
  // price found in the table, and not their `amount` of 9. The last free row is out after one
  // purchase although its limit is 5.
  const cases: [goods: Partial<ShopRow>, bought: number, look: string][] = [
    [{ quota: 2 }, 2, 'buy red 每周限购：2/5 10'],
    [{ quota: 2 }, 5, 'out red'],
    [{ quotaNumber: -1 }, 9, 'buy red 10'],
    [{ quota: 0, quotaNumber: 0 }, 9, 'buy red 10'],
    [{ quota: 4, quotaNumber: 2 }, 0, 'buy red 永久限购：0/2 10'],
    [{ canMoney: 1, amount: 9, itemId: 0, quota: 3 }, 1, 'buy 每月限购：1/5 ￥30'],
    [{ canMoney: 1, amount: 9, itemId: 0 }, 5, 'out'],
    [{ amount: 0, itemId: 0 }, 0, 'free'],
    [{ amount: 0, itemId: 0 }, 1, 'out'],
  ];
  for (const [goods, count, expected] of cases) {
    rows = [row(1, goods)];
    bought = { 1: count };
    const [cell] = cellsOf(await openExchange(true));
    expect(look(cell!.getComponent(CommonExchangeShopItem)!)).toBe(expected);
  }
});

test('the hint at premium goods ends with the first purchase, free goods cost a video', async () => {
  rows = [row(1, {}), row(2, { amount: 0, itemId: 0, extra: 1 })];
  const view = await openExchange(true);
  const [priced, free] = cellsOf(view).map(node => node.getComponent(CommonExchangeShopItem)!);
  expect([priced!.buyRed.active, view.costItem.node.active, free!.bofangNode.active]).toEqual([
    true,
    true,
    true,
  ]);
  const video = vi.spyOn(cvSdk, 'showRewardedVideoAd');
  // The first video fails, which gives a tip and no purchase; the second succeeds and buys.
  video.mockImplementationOnce((_, ended) => ended(pe_adPlayState.fail));
  free!.onFreeBtnClickCB();
  expect([stage.tips, shopBuy.mock.calls.length]).toEqual([['广告播放失败！'], 0]);
  video.mockImplementationOnce((_, ended) => ended(pe_adPlayState.success));
  free!.onFreeBtnClickCB();
  // The free goods were bought, yet the hint leaves the priced cell, because the purchase redraws
  // the whole list without it.
  expect([video.mock.lastCall?.[0], shopBuy.mock.calls.length, priced!.buyRed.active]).toEqual([
    1702,
    1,
    false,
  ]);
  // The only row names no currency item, so there is nothing for the currency display to show.
  rows = [row(2, { amount: 0, itemId: 0 })];
  expect((await openExchange()).costItem.node.active).toBe(false);
});

test('goods for an item are bought by number, as many as the player can pay', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(console, 'info').mockReturnValue();
  rows = [row(1, {})];
  let answer: (result: object) => void = () => {};
  // The promise stays open until the test calls `answer`, so it can act while a purchase is under
  // way.
  const buy = vi.fn((_id: number, _times: number) => new Promise(resolve => (answer = resolve)));
  Object.assign(gameApi, { shopApi: { shopBuy: buy } });
  const view = await openExchange();
  // 35 at a price of 10 pays for 3, which is below the limit of 5. The dialog reads the bag when
  // it opens, so the amount must be set before the click.
  stage.amounts[GOLD] = 35;
  const cell = cellsOf(view)[0]!.getComponent(CommonExchangeShopItem)!;
  cell.onBuyBtnClickCB();
  await frames(5);
  const dialog = stage.manager.getTopView() as CommonAddShop;
  dialog.numberInput.onClikChangeNum(null, 'maxadd');
  expect(dialog.cost.text).toBe('30');
  const tap = () => tapButton(dialog.node, 'onClickBuy');
  // The second tap falls while the first request is still open and must not send another.
  tap();
  tap();
  expect(buy.mock.calls).toEqual([[1, 3]]);
  answer({ code: MsgCode.ERROR, data: { errorCode: 500 } });
  await frames(1);
  expect(dialog.node.ending).toBe(false);
  tap();
  answer({ code: MsgCode.OK, data: { rewards: [{ itemId: 1002, amount: 15 }] } });
  // One turn of the promise queue is enough, since nothing after the reply is waited for. The
  // count has risen by 3 before the cell redraws, hence 3/5.
  await Promise.resolve();
  expect([dialog.node.ending, cell.tipsTxt.text, stage.stored]).toEqual([
    true,
    '每日限购：3/5',
    [[1002, 15]],
  ]);
  await frames(5);
  // 5 pays for none, but the dialog still offers 1. The click then compares 10 with 5 and shows
  // the tip instead of sending a request.
  stage.amounts[GOLD] = 5;
  cell.onBuyBtnClickCB();
  await frames(5);
  (stage.manager.getTopView() as CommonAddShop).onClickBuy();
  expect(stage.tips).toEqual(['勾玉不足']);
});
