/*
 * Helpers for tests that pay: they start a game with functions unlocked, buy gems, put rewards
 * away, open pages and move on to the next day. startWith comes first and returns the Play that
 * the others work on. payFor already closes its reward, so a further closeReward after it would
 * wait for another window.
 */
import { DAY, dayNumber } from '#startup/game-calendar';
import { payMgr } from '#startup/payment/pay-mgr';
import type { FunctionOpenId } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { type Play, startPlay } from './bench';

export async function startWith(...functions: FunctionOpenId[]): Promise<Play> {
  const play = await startPlay({ errors: /time out|Reward|rechargeCreate/ });
  for (const id of functions) play.unlock(id);
  await play.reload();
  await play.run(1);
  return play;
}

/** Buys gems. */
export async function payFor(play: Play, price: number): Promise<void> {
  // Only 6, 30 and 68 have an entry; another price leaves typeId undefined at run time.
  const typeId = { 6: 301, 30: 302, 68: 303 }[price]!;
  let isHere = false;
  const order = { type: rechargeType.shopGold, typeId, rechargeId: 1000 + price, productName: '' };
  payMgr.pay(order, () => {
    isHere = true;
  });
  await play.until(() => isHere, 'the goods come');
  await closeReward(play);
}

export async function closeReward(play: Play): Promise<void> {
  await play.until(() => play.views().includes('rewardView'), 'the goods show');
  await play.run(0.3);
  await play.tap('rewardView/确定', 0.5);
}

export async function openPage(play: Play, functionId: FunctionOpenId, text: string): Promise<void> {
  sysData.sysFuncOpen.goHome(functionId);
  await play.until(() => !!play.find(`homeEnterLevel3View/${text}`), 'the page shows');
  await play.run(0.3);
}

export const nextDay = async (play: Play) => {
  // Read before the clock moves, as the wait compares against the old day.
  const day = dayNumber(play.server.now);
  play.clock.advance(DAY * 1000);
  await play.until(() => dayNumber(play.server.now) > day, 'it is the next day');
  await play.run(5);
};
