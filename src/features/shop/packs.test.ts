import { expect, it } from 'vitest';
import { ItemIdStatic } from '#state/public-def/items';
import { copyTables } from '#tools/tables/read-tables';
import type { ShopRow } from '#ui/common/shop/shop-row';

const { recharge, shopRef } = copyTables();

const MONEY = 1;
const JADE = ItemIdStatic.ItemIdGold;

/** What shops ask for one, in jade, where it is cheapest. */
const prices = new Map([[JADE as number, 1]]);
for (const { itemId, amount, rewards } of shopRef) {
  const [[id, count] = [0, 1], ...others] = rewards;
  if (itemId === JADE && amount > 0 && others.length === 0)
    prices.set(id, Math.min(prices.get(id) ?? Number.POSITIVE_INFINITY, amount / count));
}
/** What no shop sells for jade: star stones, gem bags and others. */
const others: Record<number, number> = { 1012: 5, 3010: 60, 3011: 100, 1050: 0.5, 112003: 20, 112007: 5 };

const yuanOf = ({ amount }: ShopRow): number => recharge.find(({ id }) => id === amount)!.price;

function worthOfYuan(pack: ShopRow): number {
  const worth = pack.rewards.map(([id, count]) => count * (prices.get(id) ?? others[id] ?? Number.NaN));
  return worth.reduce((sum, value) => sum + value, 0) / yuanOf(pack);
}

/** Those for less are there to be tried. */
const TRIAL = 3;
/** Packs of one series stand beside each other. */
const familyOf = ({ type, id, quota }: ShopRow) =>
  `type ${type}, limit ${quota}, from ${100 * Math.floor(id / 100)}`;
const families = new Map<string, ShopRow[]>();
for (const pack of shopRef) {
  if (pack.canMoney !== MONEY || pack.rewards.length === 0 || yuanOf(pack) <= TRIAL) continue;
  families.set(familyOf(pack), [...(families.get(familyOf(pack)) ?? []), pack]);
}
/** Looks have no price in jade. */
const comparable = [...families].filter(
  ([, packs]) => packs.length > 1 && packs.every(pack => worthOfYuan(pack) > 0),
);

it('has families of packs to compare', () => {
  expect(comparable.length).toBeGreaterThan(9);
});

it.each(comparable)('the dearer pack never gives less for the same money: %s', (_, packs) => {
  const sorted = packs.toSorted((a, b) => yuanOf(a) - yuanOf(b));
  const worse = sorted.filter((pack, i) => i > 0 && worthOfYuan(pack) < worthOfYuan(sorted[i - 1]!));
  expect(worse.map(({ id, name }) => `${id} ${name}`)).toEqual([]);
});
