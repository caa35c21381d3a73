/*
 * Checks the counters of purchases, the lists of gifts and the red points of the shop against
 * tables of a few rows. Each test first lays out its goods with `sell`, then books purchases with
 * `buy` or calls the shop itself, and reads the outcome from `playerData.shop` or the listing
 * functions. Goods have to be on sale before they are bought, since a purchase of an unknown id
 * counts nowhere. Player and open functions are set up anew before each test, so no counts carry
 * over.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { _ShopType } from '#state/public-def/shops';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { MET, NOON, put, putTables, UNMET } from '#state/testing/stage';
import { setServerOpenTime } from '#state/utils/server-time';
import { startPlayer } from '#tests/player-stage';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { candidatesOf, standingOnList } from './goods/listing';
import { SysShop } from './sys-shop';

const DAY = 86_400;

/**
 * By default a gift for money that one purchase uses up; `more` is spread last, so a test names
 * only what differs.
 */
const row = (id: number, more: Partial<ShopRow>): ShopRow => ({
  id,
  type: _ShopType.LB,
  name: `货${id}`,
  rewards: [],
  itemId: 0,
  amount: 6,
  canMoney: 1,
  quota: 1,
  quotaNumber: 1,
  position: id,
  ...more,
});

/** A shop with these goods alone. */
function sell(...rows: ShopRow[]): void {
  // The methods run on a plain object instead of a built `SysShop`, so `this` has just what is put
  // here: a method that reads another table or calls another method needs it added to `look`.
  const { findByTypeShopRef, findByIdShopRef, islock, geGuildList, isTimeShopRed } = SysShop.prototype;
  const shopDic = new Map(rows.map(each => [each.id, each]));
  const look = { findByTypeShopRef, findByIdShopRef, islock, geGuildList, isTimeShopRed };
  putTables({ sysShop: { shopRef: rows, shopDic, ...look } });
}

/**
 * Books a delivery that is already paid for. With a limit this also starts a refresh from the
 * server that is not awaited; its reply can come in only after the running code yields, so checks
 * made straight away see the local counts.
 */
const buy = (id: number) => playerData.shop.take({ typeId: id, rewards: [] });

beforeEach(() => {
  startPlayer();
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValue(true);
});

test('purchases count in the period of the limit and for ever; without a limit only for ever', () => {
  sell(row(1, {}), row(2, { quota: 0 }));
  // Goods 99 are not on sale, so their purchase is dropped and both counts stay 0.
  for (const id of [1, 2, 2, 99]) buy(id);
  const { shop } = playerData;
  expect([1, 2, 99].map(id => [shop.getBuyLimit(id), shop.getNumBuyTotal(id)])).toEqual([
    [1, 1],
    [0, 2],
    [0, 0],
  ]);
});

test('a second tap takes free goods no second time, and they can be taken again afterwards', async () => {
  sell(row(1, { amount: 0, canMoney: 0, quotaNumber: 5 }));
  const ask = vi.spyOn(gameApi, 'request').mockResolvedValue({ code: MsgCode.TIME_OUT, msg: '' });
  const { shop } = playerData;
  // Both calls begin before the first has its answer, so one request goes out. The failed answer
  // must still release the guard, or the later call would never ask.
  await Promise.all([shop.buyFree(1, 1), shop.buyFree(1, 1)]);
  expect(ask).toHaveBeenCalledTimes(1);
  await shop.buyFree(1, 1);
  expect(ask).toHaveBeenCalledTimes(2);
});

test('the next gift of a chain gets its credit once, with the purchase that opens it', () => {
  sell(row(1, { type: _ShopType.CHAIN, extra: 2, quota: 4 }), row(2, { type: _ShopType.CHAIN, prevId: [1] }));
  // Gift 2 opens when the total of gift 1 equals its `extra` of 2: totals 1, 2, 3 give credits 0,
  // 1, 1. The third purchase no longer matches, so nothing is added.
  const credits = [1, 2, 3].map(() => {
    buy(1);
    return playerData.shop.getBuyLimit(2);
  });
  expect(credits).toEqual([0, 1, 1]);
});

describe('a list of gifts', () => {
  it('has what has begun and is not over, and what follows upon a purchase', () => {
    sell(
      row(1, {}),
      row(2, { prevId: [1] }),
      row(3, { closeCondit: UNMET, limitation: [MET] }),
      row(4, { closeCondit: UNMET, limitation: [UNMET] }),
      row(5, { closeCondit: MET }),
    );
    const listed = () => candidatesOf(_ShopType.LB).map(({ id }) => id);
    expect(listed()).toEqual([1, 3]);
    buy(1);
    // Gift 1 stays among the candidates although its limit of 1 is used up; whether it is still
    // shown is decided by `standingOnList`.
    expect(listed()).toEqual([1, 2, 3]);
  });

  it.each<[string, Partial<ShopRow>, ReturnType<typeof standingOnList>]>([
    ['no limit', { quota: 0 }, 'listed'],
    ['one left', { quotaNumber: 2 }, 'listed'],
    ['none left', {}, 'gone'],
    ['none left, and it stays', { showType: 1 }, 'sold out'],
    ['none left for ever', { quota: 4, showType: 1 }, 'sold out'],
  ])('after one purchase, with %s', (_, more, standing) => {
    const goods = row(1, more);
    sell(goods);
    buy(1);
    expect(standingOnList(goods)).toBe(standing);
  });
});

test('gift packs are new until they have been seen, also after the next start', () => {
  sell(row(1, {}), row(2, { quota: 0 }));
  expect(playerData.shop.isGiftShopRed()).toBe(true);
  playerData.shop.giftShopRedData[1] = 1;
  playerData.shop.setGiftShopRedData();
  startPlayer();
  // With the function closed the red point would be off whatever has been seen, and the last check
  // would prove nothing.
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValue(true);
  sell(row(1, {}), row(2, { quota: 0 }));
  expect(playerData.shop.isGiftShopRed()).toBe(false);
});

test('tickets count in the first two days, and while a ranking asks for them', () => {
  const asks = (day: number) => {
    // Day 1 opens at `NOON` itself, day 3 two days or 172,800 seconds earlier.
    setServerOpenTime(NOON - (day - 1) * DAY);
    return playerData.shop.checkShopItemRaddleRed(1008);
  };
  expect([2, 3].map(asks)).toEqual([true, false]);
  // Activity 7 leads through its `clientData` to group 3, and that group to item 1008, so day 3
  // now counts.
  put({ activityData: { activityMap: new Map([[7, { actId: 7, actType: ACTIVITY_MODE_TYPE.RANK }]]) } });
  putTables({
    sysActivity: { activityConfigs: new Map([[7, { clientData: [3] }]]) },
    sysActRankPromote: { getGroupConfById: (group: number) => ({ iterm1: group === 3 ? 1008 : 0 }) },
  });
  expect(asks(3)).toBe(true);
});

test('the shop of a guild is divided by the level that it takes', () => {
  const guild = (id: number, level?: number) =>
    row(id, {
      type: _ShopType.GH,
      limitation: level ? [[TaskConditionType.value_guildLevel, level]] : undefined,
    });
  // Goods 2 ask for no level and fall under 1. Groups keep the order in which their first goods
  // appear, so level 2 comes first.
  sell(guild(1, 2), guild(2), guild(3, 2));
  const groups = sysData.sysShop.geGuildList().map(({ lv, list }) => [lv, list.map(({ id }) => id)]);
  expect(groups).toEqual([
    [2, [1, 3]],
    [1, [2]],
  ]);
});
