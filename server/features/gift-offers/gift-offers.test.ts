import { expect, it } from 'vitest';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { DAY } from '#startup/game-calendar';
import { rechargeType } from '#state/public-def/recharge';

const [PLAIN, DISCOUNTED, CLOTHES] = [10_001, 10_011, 10_002];
const VOUCHER = 1007;

function start() {
  const play = startServerInProcess();
  const bob = new Friend(play, 'bob');
  bob.player.info.level = 5;
  bob.player.items[VOUCHER] = 1000;
  const lose = () => {
    bob.ask('connector.giftPackHandler.requestShouChong', { type: 1 });
    return bob.heard('onGiftOffers').at(-1)?.fresh;
  };
  const buy = (typeId: number) =>
    !bob.ask('connector.shopHandler.buyByGoldEx', { type: rechargeType.xianshi, typeId }).errorCode;
  const claim = (uid: number) =>
    !bob.ask('connector.giftPackHandler.requestShouchongReward', { uid }).errorCode;
  return { bob, lose, buy, claim, wait: (days: number) => play.clock.advance(days * DAY * 1000) };
}

it('offers the first charge after a defeat, for less to who has let it pass, then what follows it', () => {
  const { lose, buy, wait } = start();
  expect(buy(PLAIN)).toBe(false);
  expect(lose()).toBe(PLAIN);
  wait(4);
  expect([buy(PLAIN), lose(), buy(PLAIN), buy(DISCOUNTED), buy(DISCOUNTED)]).toEqual([
    ...[false, DISCOUNTED, false, true, false],
  ]);
  expect([lose(), buy(CLOTHES), buy(CLOTHES)]).toEqual([CLOTHES, true, false]);
});

it('gives each day of the first charge once, in its time and under its condition', () => {
  const { bob, lose, buy, claim, wait } = start();
  lose();
  expect(claim(2)).toBe(false);
  buy(PLAIN);
  expect([claim(0), claim(1), claim(2), claim(4)]).toEqual([false, false, false, false]);
  wait(1);
  expect([claim(2), claim(2), claim(3)]).toEqual([true, false, false]);
  wait(1);
  expect(claim(3)).toBe(false);
  bob.player.info.level = 8;
  expect([claim(3), claim(3)]).toEqual([true, false]);
});
