import { isChainOffered } from '#features/shop/chain';
import type { ItemChange } from '#messages/records/item-change';
import type { ShopInfo } from '#messages/records/shop';
import { meetsNow } from '#server/activities';
import { contextOf } from '#server/context';
import { type Context, type Feature, type Goods, refuse, serve } from '#server/feature';
import { type Cost, giveAll, pay } from '#server/items';
import { hasFashion } from '#server/looks';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { CycleOperType } from '#state/public-def/counters';
import { rechargeType } from '#state/public-def/recharge';
import { _ShopType, countsAt } from '#state/public-def/shops';
import type { ShopRow } from '#ui/common/shop/shop-row';

type Counts = Record<number, number>;

interface Purchases {
  /** By goods, in the period of their limit. */
  limit: Counts;
  total: Counts;
  /** When the counts of each kind of limit begin anew, in server seconds. */
  ends: Counts;
  /** Today's purchases at a price that rises. */
  items: Counts;
  /** Draws for an ad ever made, by their type. */
  adDraws: Counts;
  /** By goods, the reward that was chosen for each slot. */
  choices: Record<number, Counts>;
}

declare module '#server/players' {
  interface Player {
    purchases: Purchases;
  }
}

const DAILY = 1;
const PERMANENT = 4;

/** Kinds of limits that begin anew, and where the end of the running period stands. */
const periods: [quota: number, end: CycleOperType][] = [
  [DAILY, CycleOperType.Reset_time_Day0],
  [2, CycleOperType.Reset_time_Week0],
  [3, CycleOperType.Reset_time_Month0],
];

// Activities sell their goods themselves.
const shopRows = new Map(
  tables.shopRef.filter(({ type }) => type !== _ShopType.ACTIVITY).map(row => [row.id, row]),
);
const priceRows = new Map(tables.recharge.map(row => [row.id, row]));
const rowOf = (id: number): ShopRow => shopRows.get(id) ?? refuse('no such goods');

/** Forgets what was counted in periods that are over. */
function renew({ purchases, cycles }: Player): void {
  for (const [quota, counter] of periods) {
    const end = cycles[counter] ?? 0;
    if (purchases.ends[quota] === end) continue;
    purchases.ends[quota] = end;
    for (const id of Object.keys(purchases.limit).map(Number)) {
      if (shopRows.get(id)?.quota === quota) delete purchases.limit[id];
    }
    if (quota === DAILY) purchases.items = {};
  }
}

const bought = ({ purchases }: Player, { id, quota }: ShopRow): number =>
  (quota === PERMANENT ? purchases.total[id] : purchases.limit[id]) ?? 0;

/** Refuses what the player may not have now. */
function checkOffer(player: Player, row: ShopRow, times = 1): void {
  renew(player);
  const { limitation = [], otherLimitation = [], closeCondit = [], prevId: [previous] = [] } = row;
  const holds = (condition: number[]) => meetsNow(player, condition);
  if (!limitation.every(holds)) refuse('not reached yet');
  if (otherLimitation.length > 0 && !otherLimitation.some(holds)) refuse('not reached yet');
  if (closeCondit.length > 0 && holds(closeCondit)) refuse('the offer is over');
  const totalOf = (id: number) => player.purchases.total[id] ?? 0;
  const [[itemId = 0] = []] = row.rewards;
  // He may have got it otherwise.
  if (row.type === _ShopType.FASHION && hasFashion(player, itemId)) refuse('has it already');
  if (row.type === _ShopType.CHAIN) {
    if (!isChainOffered(row, tables.shopRef, totalOf))
      refuse('another one comes first, or has taken its place');
  } else if (previous && !totalOf(previous)) refuse('another one comes first');
  if (row.quota !== 0 && row.quotaNumber >= 0 && bought(player, row) + times > row.quotaNumber) {
    refuse('no more of it');
  }
}

/** What was ordered in an earlier period uses up nothing of the limit of this one. */
const countsNow = (player: Player, { quota }: ShopRow, orderedAt: number): boolean =>
  countsAt(contextOf(player).now, quota, orderedAt);

function count({ purchases }: Player, row: ShopRow, times: number, isCounted = true): void {
  const { id, quota, type, extra = 0 } = row;
  purchases.total[id] = (purchases.total[id] ?? 0) + times;
  if (quota !== 0 && isCounted) purchases.limit[id] = (purchases.limit[id] ?? 0) + times;
  if (type !== _ShopType.CHAIN || extra <= 0 || purchases.total[id] !== extra) return;
  // The next gift of a chain begins with one purchase to its credit.
  const next = tables.shopRef.find(each => each.type === type && each.prevId?.[0] === id);
  if (next) purchases.limit[next.id] ||= 1;
}

const slotsOf = ({ id }: ShopRow) => tables.selectGiftRef.find(row => row.id === id)?.selectReward ?? [];

/** What the goods bring. Where the player composes a gift and has left something open, he gets the first of its kind. */
function contentsOf({ purchases }: Player, row: ShopRow): Cost[] {
  const choices = purchases.choices[row.id] ?? {};
  const chosen = slotsOf(row).flatMap((group, slot) => {
    const rewards = tables.selectGiftRewardRef.find(({ id }) => id === group)?.reward ?? [];
    return [rewards[choices[slot] ?? 0] ?? []] as Cost[];
  });
  const first = purchases.total[row.id] ? [] : (row.firstRewards ?? []);
  return [...row.rewards, ...first, ...chosen];
}

const isGold = ({ type }: ShopRow) => type === _ShopType.GOLD;

const forMoney = (sellsGold: boolean): Goods => ({
  sells: ({ typeId }) => shopRows.has(typeId) && isGold(rowOf(typeId)) === sellsGold,
  price(player, { typeId }) {
    const row = rowOf(typeId);
    if (row.canMoney !== 1) refuse('not for money');
    checkOffer(player, row);
    const choices = player.purchases.choices[row.id] ?? {};
    if (slotsOf(row).some((_, slot) => choices[slot] === undefined))
      refuse('something is still to be chosen');
    return priceRows.get(row.amount) ?? refuse('no price');
  },
  deliver: (player, { typeId, orderedAt }) => handOver(player, typeId, orderedAt),
});

/** Goods that have been paid for. */
export function handOver(player: Player, shopId: number, orderedAt: number): ItemChange[] {
  const row = rowOf(shopId);
  const rewards = giveAll(player, contentsOf(player, row));
  renew(player);
  count(player, row, 1, countsNow(player, row, orderedAt));
  return rewards;
}

/** Purchases in the running period of the goods' limit. */
export function boughtOf(player: Player, shopId: number): number {
  renew(player);
  return bought(player, rowOf(shopId));
}

/** Goods for an item, or for nothing. */
export function buy(player: Player, shopId: number, times: number) {
  const row = rowOf(shopId);
  if (row.canMoney === 1) refuse('only for money');
  if (times < 1) refuse('nothing to buy');
  if (row.amount <= 0 && times > 1) refuse('one at a time');
  checkOffer(player, row, times);
  const contents = contentsOf(player, row);
  const consumeItems = row.amount > 0 ? pay(player, [row.itemId, row.amount * times]) : [];
  count(player, row, times);
  const rewards = giveAll(
    player,
    contents.map(([itemId, amount]): Cost => [itemId, amount * times]),
  );
  return { consumeItems, rewards };
}

/** What can be bought with the price of each further purchase. */
function quickCost(player: Player, itemId: number, times: number): Cost {
  const row = tables.ItemPriceRef.find(each => each.itemId === itemId) ?? refuse('not for sale');
  const before = player.purchases.items[itemId] ?? 0;
  if (times < 1 || before + times > row.quotaNumber) refuse('no more today');
  const steps = Array.from({ length: times }, (_, i) => row.price[before + i] ?? row.price.at(-1)!);
  return [row.costItemId, steps.reduce((sum, [, price]) => sum + price, 0)];
}

/** The shops. */
export default {
  begin(player) {
    player.purchases ??= { limit: {}, total: {}, ends: {}, items: {}, adDraws: {}, choices: {} };
  },
  login: (player, context) => ({ shopInfo: infoOf(player, context) }),
  goods: {
    [rechargeType.shopGold]: forMoney(true),
    [rechargeType.shopGift]: forMoney(false),
  },
  services: [
    // No item stands for a payment yet.
    serve('connector.playerHandler.itemRechargeUseRecord', () => ({})),
    serve('connector.shopHandler.getShopInfo', (player, _, context) => ({
      shopInfo: infoOf(player, context),
    })),
    serve('connector.shopHandler.shopBuy', (player, { shopId, times }) => buy(player, shopId, times)),
    serve('connector.shopHandler.quickBuy', (player, { itemId, times }) => {
      renew(player);
      const consumeItems = pay(player, quickCost(player, itemId, times));
      const { items } = player.purchases;
      items[itemId] = (items[itemId] ?? 0) + times;
      return { consumeItems, rewards: giveAll(player, [[itemId, times]]) };
    }),
    serve('connector.shopHandler.selectReward', (player, { id, selectRewards }) => {
      choose(player, id, selectRewards);
      return {};
    }),
  ],
} satisfies Feature;

function infoOf(player: Player, context: Context): ShopInfo {
  renew(player);
  const { limit, total, items, adDraws, choices } = player.purchases;
  return {
    buyLimit: limit,
    buyTotal: total,
    itemBuys: items,
    adDraws,
    selectRewards: JSON.stringify(choices),
    ...Object.assign({}, ...context.features.map(({ shopInfo }) => shopInfo?.(player, context))),
  };
}

/** What the player wants to have in a gift: the reward of each slot, as JSON text. Slots may be left open. */
export function choose({ purchases }: Player, shopId: number, selectRewards: string): void {
  const slots = tables.selectGiftRef.find(({ id }) => id === shopId)?.selectReward ?? refuse('no such gift');
  purchases.choices[shopId] = choicesIn(selectRewards, slots);
}

function choicesIn(text: string, slots: readonly number[]): Counts {
  let chosen: unknown;
  try {
    chosen = JSON.parse(text);
  } catch {
    refuse('no JSON');
  }
  if (typeof chosen !== 'object' || chosen === null) refuse('no choices');
  const entries = Object.entries(chosen).map(([slot, reward]): [number, number] => {
    const rewards = tables.selectGiftRewardRef.find(({ id }) => id === slots[Number(slot)])?.reward;
    if (!Number.isInteger(reward) || !rewards?.[reward]) refuse('no such reward');
    return [Number(slot), reward];
  });
  return Object.fromEntries(entries);
}
