/*
 * Plays the life of gift offers through requests: a defeat brings an offer, a purchase pays its
 * first day, and later days are claimed one by one. The helpers of `start` turn each request into
 * a gift id or a yes or no, so that a whole sequence fits into one array. The last test buys all
 * it is offered for each career and checks that nothing unusable is left over.
 */
import { expect, it } from 'vitest';
import { rewardsFor } from '#features/gift-offers/rewards';
import { FIRST_CAREER } from '#server/careers';
import { itemRow } from '#server/items';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { DAY } from '#startup/game-calendar';
import { ItemType } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';
import { unlockAll } from '#tests/play/unlock';

const [PLAIN, DISCOUNTED, CLOTHES] = [10_001, 10_011, 10_002];
const VOUCHER = 1007;

function start() {
  const play = startServerInProcess();
  const bob = new Friend(play, 'bob');
  bob.player.info.level = 5;
  bob.player.items[VOUCHER] = 1000;
  // The reply to a defeat is empty. What has been offered is told by a push, so the gift id is
  // read from the newest one.
  const lose = () => {
    bob.ask('connector.giftPackHandler.requestShouChong', { type: 1 });
    return bob.heard('onGiftOffers').at(-1)?.fresh;
  };
  const buy = (typeId: number) =>
    !bob.ask('connector.shopHandler.buyByGoldEx', { type: rechargeType.xianshi, typeId }).errorCode;
  const claim = (uid: number) =>
    !bob.ask('connector.giftPackHandler.requestShouchongReward', { uid }).errorCode;
  // `DAY` counts seconds and the clock takes milliseconds.
  return { bob, lose, buy, claim, wait: (days: number) => play.clock.advance(days * DAY * 1000) };
}

it('offers the first charge after a defeat, for less to who has let it pass, then what follows it', () => {
  const { lose, buy, wait } = start();
  // Without a defeat there is no offer, and so nothing to buy.
  expect(buy(PLAIN)).toBe(false);
  expect(lose()).toBe(PLAIN);
  // Long enough for the offer to run out. Its id stays in `seen`, which makes the next defeat
  // bring the discounted gift.
  wait(4);
  // The entries run from left to right: the old offer is gone, the defeat brings the discounted
  // one, the plain one stays closed, and the discounted one sells once.
  expect([buy(PLAIN), lose(), buy(PLAIN), buy(DISCOUNTED), buy(DISCOUNTED)]).toEqual([
    ...[false, DISCOUNTED, false, true, false],
  ]);
  // Now that a first charge is bought, a defeat offers a piece of the set. Its purchase removes
  // the offer, so the second one fails.
  expect([lose(), buy(CLOTHES), buy(CLOTHES)]).toEqual([CLOTHES, true, false]);
});

it('gives each day of the first charge once, in its time and under its condition', () => {
  const { bob, lose, buy, claim, wait } = start();
  lose();
  expect(claim(2)).toBe(false);
  buy(PLAIN);
  // Days 0 and 4 are out of range, day 1 came with the purchase, and day 2 needs a later date.
  expect([claim(0), claim(1), claim(2), claim(4)]).toEqual([false, false, false, false]);
  wait(1);
  // One day after the purchase the difference is 1, which is enough for day 2 (2 - 1) but not for
  // day 3 (3 - 1).
  expect([claim(2), claim(2), claim(3)]).toEqual([true, false, false]);
  wait(1);
  // The date would do now, but level 5 does not. The refusal uses up nothing, so the same claim
  // passes at level 8.
  expect(claim(3)).toBe(false);
  bob.player.info.level = 8;
  expect([claim(3), claim(3)]).toEqual([true, false]);
});

it('shows each reward that any career can use, also one that teaches each of them something else', () => {
  const [item, other] = [1, 2];
  // One item with a row for each of three role ids. The cast is needed because the rows have just
  // these two fields.
  const skillRef = [2, 11, 20].map(roleId => ({ item, roleId })) as unknown as typeof tables.skillRef;
  const rewards = [
    [item, 1],
    [other, 5],
  ] as const;
  for (const { id } of tables.roleRef)
    expect(rewardsFor(id, rewards, { ...tables, skillRef })).toEqual(rewards);
});

it.each(tables.roleRef.map(({ id, name }) => [name, id]))(
  'sells %s nothing that he cannot use',
  (_, career) => {
    const { bob, lose, buy, claim } = start();
    const { player, ask } = bob;
    unlockAll(player);
    Object.assign(player.info, { roleType: career, level: 100 });
    player.items[VOUCHER] = 1e5;
    // Taken before any purchase, so that the skills won from gifts can be told apart later.
    const known = Object.keys(player.skills.levels);
    // The player was changed directly, so a request is needed after which `answered` can offer him
    // the packs that are now open to him.
    ask('connector.playerHandler.getCycleRefresh', {});
    const next = () => {
      lose();
      const { first, advanced } = player.offers;
      // A piece of the set goes first. A first charge counts while its third entry is 0, which
      // means not bought, and without either the loop ends.
      return advanced?.[0] ?? (first[2] === 0 ? first[0] : undefined);
    };
    for (let gift = next(); gift; gift = next()) {
      expect(buy(gift)).toBe(true);
      // Moves the purchase back instead of the clock forward: days 2 and 3 can be claimed, while
      // the packs on offer do not run out.
      player.offers.first[1]! -= 3 * DAY;
      for (const day of [2, 3]) claim(day);
    }
    // Works on a copy, since each purchase puts new lists in place of the player's.
    for (const [gift] of [...player.offers.limited, ...player.offers.sales]) expect(buy(gift)).toBe(true);
    expect(player.offers.bought.length).toBeGreaterThan(5);

    ask('connector.skillNewHandler.active', {});
    const won = Object.keys(player.skills.levels).filter(id => !known.includes(id));
    expect(won.length).toBeGreaterThan(2);
    // A skill that his career could not use would be refused in a group.
    for (const id of won)
      expect(ask('connector.skillNewHandler.setSkillGroup', { groupId: 0, idList: `[${id}]` })).toEqual({});
    const wonItems = (type: ItemType) =>
      Object.keys(player.items)
        .map(Number)
        .filter(id => itemRow(id)?.type === type && player.items[id]);
    // Whatever was for others would lie in the bag for good.
    expect(wonItems(ItemType.ItemTypeSkill)).toEqual([]);
    const [robe, ...others] = wonItems(ItemType.ItemTypeFashion);
    if (career === FIRST_CAREER) {
      // He may still choose another family, which could not wear it.
      expect(robe).toBeUndefined();
      return;
    }
    // The look is found by its price, whose first entry is the item that was won.
    const look = tables.dressSumRef.find(({ default: price }) => price?.[0] === robe)!;
    ask('connector.equipHandler.skinActive', { skinId: look.id });
    expect(ask('connector.equipHandler.skinSortSet', { typeToSort: { [look.type]: look.id } })).toEqual({});
    // One set of clothes at most: a second one would have no use for him.
    expect(others).toEqual([]);
    // Nor does the shop sell him the same once more.
    const { id: typeId } = tables.shopRef.find(({ rewards: [first] }) => first?.[0] === robe)!;
    const order = { type: rechargeType.shopGift, typeId };
    expect(ask('connector.shopHandler.rechargeCreate', order).errorCode).toBeGreaterThan(0);
  },
);
