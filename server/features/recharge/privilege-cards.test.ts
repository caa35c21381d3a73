/*
 * Tests privilege cards from the order to their effects: which may be bought and when, how they
 * speed up income, the lucky bags, and late payments. Each test starts its own server with a
 * player who is far enough to buy, and moves purchases into the past where days must go by.
 */
import { expect, it } from 'vitest';
import { contextOf } from '#server/context';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { DAY } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID, rechargeType } from '#state/public-def/recharge';
import { unlock } from '#tests/play/unlock';
import privilegeCards from './privilege-cards';

const { LIFE_CARD, LIFE_CARD_2, MONTH_CARD } = PRIVILEGE_CARD_ID;
const BAG = 3011;

function start() {
  const play = startServerInProcess();
  const bob = new Friend(play, 'bob');
  bob.player.info.level = 20;
  unlock(bob.player, Functions.IDLE_REWARDS);
  /** Whether he may buy it. */
  const buy = (typeId: number): boolean => {
    const order = bob.ask('connector.shopHandler.rechargeCreate', { type: rechargeType.shopGift, typeId });
    // An order that was refused has no id.
    if (!order.id) return false;
    play.clock.advance(2000);
    bob.ask('connector.shopHandler.rechargeGet', { id: order.id });
    return true;
  };
  const speedUp = (iType: number) => !bob.ask('connector.stageHandler.getTypeReward', { iType }).errorCode;
  /** Moves what he has bought into the past. */
  const age = (days: number) => {
    // Shifts the purchases and not the clock, so the day and all that depends on it stay the same.
    for (const card of Object.values(bob.player.privileges)) card.buyTime -= days * DAY;
  };
  return { ...play, bob, buy, speedUp, age };
}

it('sells no card twice while it is in force, and levels one after the other', () => {
  const { bob, buy, age } = start();
  // The second level is refused until the first is owned; after that each card sells once and is
  // refused when asked for again.
  expect([LIFE_CARD_2, LIFE_CARD, LIFE_CARD, LIFE_CARD_2, MONTH_CARD, MONTH_CARD].map(buy)).toEqual([
    ...[false, true, false, true, true, false],
  ]);
  // After 30 days the month card has run out and sells a second time, while the lifetime card is
  // still in force.
  age(30);
  expect([buy(MONTH_CARD), buy(LIFE_CARD), bob.player.privileges[MONTH_CARD]?.buyCount]).toEqual([
    ...[true, false, 2],
  ]);
  // The month card has run out again, so the refusal now comes from the level of the player.
  bob.player.info.level = 1;
  age(30);
  expect(buy(MONTH_CARD)).toBe(false);
});

it('speeds the income up as often as the cards allow', () => {
  const { bob, buy, speedUp } = start();
  bob.player.items[1006] = 1000;
  // Tries four times and counts how often it worked.
  const tries = (iType: number) => [1, 2, 3, 4].filter(() => speedUp(iType)).length;
  expect([1, 2, 3, 4, 5].map(tries)).toEqual([1, 0, 2, 0, 0]);
  for (const card of [MONTH_CARD, LIFE_CARD, LIFE_CARD_2]) buy(card);
  // Types 1 and 3 were used up before the cards were bought, hence 0; the cards open types 2 and
  // 4, with three and two uses.
  expect([1, 2, 3, 4].map(tries)).toEqual([0, 3, 0, 2]);
});

it('keeps the lucky bags of a week until the lifetime card is bought', () => {
  const { bob, buy, clock } = start();
  // Set before the purchase, as bags that piled up are paid out only with the first one. The time
  // is in seconds.
  bob.player.info.lifeCardUnlockTime = Math.floor(clock.server.now() / 1000) - 10 * DAY;
  buy(LIFE_CARD);
  const piled = bob.player.items[BAG];
  const claim = () => bob.ask('connector.privilegeHandler.onGetPrivilegeDayReward', { cardId: LIFE_CARD });
  // The elements are evaluated in order, so the last count is read after both claims: the first
  // adds 2 to the 12, the second is refused.
  expect([piled, claim().errorCode, claim().errorCode, bob.player.items[BAG]]).toEqual([
    ...[12, undefined, expect.any(Number), 14],
  ]);
});

it('asks for the money of a card once, and adds the days when late money brings another', () => {
  const { bob, clock, age } = start();
  const offer = { type: rechargeType.shopGift, typeId: MONTH_CARD };
  const order = () => bob.ask('connector.shopHandler.rechargeCreate', offer).id;
  const first = order();
  // Asking again yields the order that is still open, not a second one.
  expect(order()).toBe(first);
  clock.advance(2000);
  bob.ask('connector.shopHandler.rechargeGet', { id: first });
  // Delivered directly, because `price` would refuse a card that is in force.
  privilegeCards.goods[rechargeType.shopGift].deliver(
    bob.player,
    { typeId: MONTH_CARD, typeIdEx: 0, orderedAt: 0 },
    contextOf(bob.player),
  );
  // Two cards of 30 days reach 60 days: after 59 the card still works, after one more it does not.
  age(59);
  const isInForce = () =>
    bob
      .ask('connector.privilegeHandler.onPrivilegeDetailList', {})
      .cards?.find(({ cardId }) => cardId === MONTH_CARD)?.effect;
  expect(isInForce()).toBe(1);
  age(1);
  expect(isInForce()).toBe(0);
});
