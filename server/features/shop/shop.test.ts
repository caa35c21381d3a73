/*
 * Plays one player against a server that runs in the same process and asks the shop's routes for
 * things. The first table sends requests that must be refused and compares the player before and
 * after, so a refusal that has already taken or counted something fails as well. The other tests
 * look at draws, for an ad and for tickets, and at the free goods that a new player can get.
 */
import { expect, it, test } from 'vitest';
import type { RouteName } from '#messages/routes';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { refusesToPayers } from '#server/testing/payer';
import { ItemIdStatic } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';

const { ItemIdGold, ItemIdExtractSkill } = ItemIdStatic;
const FREE_PACK = 201;
const [FIRST_PACK, SECOND_PACK, COMPOSED_PACK] = [202, 203, 206];
const HERO_PACKS = 108;
const DAILY_COINS = 101;

const SHOP = 'connector.shopHandler';
const forMoney = (typeId: number) => ({ type: rechargeType.shopGift, typeId });

it.each<[what: string, route: RouteName, body: object]>([
  ['goods for money without paying', `${SHOP}.shopBuy`, { shopId: FIRST_PACK, times: 1 }],
  ['more than the limit', `${SHOP}.shopBuy`, { shopId: HERO_PACKS, times: 4 }],
  ['the free pack twice', `${SHOP}.shopBuy`, { shopId: FREE_PACK, times: 2 }],
  ['no goods at all', `${SHOP}.shopBuy`, { shopId: DAILY_COINS, times: 0 }],
  ['the second pack before the first', `${SHOP}.rechargeCreate`, forMoney(SECOND_PACK)],
  ['a gift in which he has chosen nothing', `${SHOP}.rechargeCreate`, forMoney(COMPOSED_PACK)],
  ['goods for gold as goods for money', `${SHOP}.rechargeCreate`, forMoney(DAILY_COINS)],
  ['a pack as gold', `${SHOP}.rechargeCreate`, { type: rechargeType.shopGold, typeId: FIRST_PACK }],
  [
    'a reward that is not in the group',
    `${SHOP}.selectReward`,
    { id: COMPOSED_PACK, selectRewards: '{"0":9}' },
  ],
  ['a place that the gift lacks', `${SHOP}.selectReward`, { id: COMPOSED_PACK, selectRewards: '{"at":0}' }],
  ['another number of draws', `${SHOP}.extract`, { type: 1, times: 1, autoBuy: 1 }],
  ['draws of something else', `${SHOP}.extract`, { type: 3, times: 15, autoBuy: 1 }],
  ['missing tickets for nothing', `${SHOP}.extract`, { type: 2, times: 15 }],
  ['more tickets than a day has', `${SHOP}.quickBuy`, { itemId: ItemIdExtractSkill, times: 51 }],
])('who asks for %s gets nothing and pays nothing', (_, route, body) => {
  const { player, ask } = new Friend(startServerInProcess(), 'ann');
  // With gold in hand, a purchase that slipped through would have something to take, and the
  // comparison below would show it.
  player.items[ItemIdGold] = 1e6;
  // The copy is deep, so changes that the request makes inside nested records such as items or
  // purchases do not reach it.
  const before = structuredClone({ ...player });
  // An answer without an error code fails here too, because undefined is not greater than 0.
  expect(ask(route, body as never).errorCode).toBeGreaterThan(0);
  expect(player).toEqual(before);
});

test('ads draw one more each time, but only a few times a day', () => {
  const { ask } = new Friend(startServerInProcess(), 'ann');
  // The same player asks three times in a row, so each request meets the count that the one before
  // it left.
  const counts = [1, 2, 3].map(() => {
    const { rewards } = ask('connector.shopHandler.extract', { type: 2, times: 0, autoBuy: 0, isAd: 1 });
    return rewards?.length;
  });
  // The third request is refused and brings no rewards, hence undefined in place of a length.
  expect(counts).toEqual([15, 16, undefined]);
});

refusesToPayers([
  [
    'what follows a gift that is bought too seldom',
    'connector.shopHandler.shopBuy',
    { shopId: 44_102, times: 1 },
  ],
]);

test.each([1, 11, 20])(
  'each draw brings a skill to a new player of career %i, whatever he has learnt',
  roleType => {
    const { ask, player } = new Friend(startServerInProcess({ seed: 5 }), 'ann');
    Object.assign(player.info, { roleType, extractSkillLv: 10 });
    player.items[ItemIdExtractSkill] = 1e6;
    // 100 rounds of 35 make 3500 draws, for which the million tickets are put in beforehand, as
    // autoBuy is off.
    for (let i = 0; i < 100; i++) {
      const { rewards } = ask(`${SHOP}.extract`, { type: 1, times: 35, autoBuy: 0, isAd: 0 });
      expect(rewards).toHaveLength(35);
    }
  },
);

test('gifts of functions and activities wait for those who have come so far', () => {
  const { ask } = new Friend(startServerInProcess(), 'ann');
  // The same condition under which buy hands goods over without calling pay.
  const isFree = (row: (typeof tables.shopRef)[number]) => row.canMoney !== 1 && row.amount <= 0;
  const given = tables.shopRef.filter(
    row => isFree(row) && !ask(`${SHOP}.shopBuy`, { shopId: row.id, times: 1 }).errorCode,
  );
  // Names go along with the ids so that a failure tells which goods were given away.
  expect(given.map(({ id, name }) => [id, name])).toEqual([]);
});
