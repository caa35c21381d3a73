/*
 * Plays stages, boxes and idle income through the server's own routes and checks what is granted
 * and what is refused. Each test starts afresh, writes straight into the player's record to reach
 * a situation, and then sends requests. For passBoss an answer of 0 means accepted; elsewhere a
 * missing errorCode does. The tests advance the clock themselves, in milliseconds, so allowances
 * that grow with time can be counted.
 */
import { expect, it } from 'vitest';
import { contextOf } from '#server/context';
import { tables } from '#server/tables';
import { held, startAsking as start } from '#server/testing/asking';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { worldLevelOf } from '#server/world-level';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';
import { unlock } from '#tests/play/unlock';

const { ItemIdCoin: COIN } = ItemIdStatic;

it('the bosses of every second stage teach what the player cannot do yet', () => {
  const { player, ask } = start({});
  for (const stageId of [10_001, 10_002, 10_004]) {
    // With the stage set by hand, passBoss is accepted without any passStage before it.
    Object.assign(player.info, { stageId, stageBoss: 1 });
    expect(ask('connector.mainlineHandler.passBoss', {})).toBe(0);
  }
  expect(held(player, 21_103, 21_104, 21_105, 21_106)).toEqual([0, 1, 1, 0]);
});

it('monsters gain on a player who is far ahead of the others', () => {
  const { answer, player } = start({});
  const gainAt = (stageId: number) => {
    player.info.stageId = stageId;
    return answer('connector.mainlineHandler.getInfo', {})?.add ?? 0;
  };
  // On the first day most have reached level 10, and up to level 20 nothing changes.
  const [, , level] = tables.lordLevelRef.find(({ id }) => id === 10_030)!.baseCamp;
  // Stage 10_001 is the case without a gain. At 10_030 each level above 20 adds 250, so a table
  // level of 50 would give 30 * 250 = 7500.
  expect([10_001, 10_030].map(gainAt)).toEqual([0, (level - 20) * 250]);
});

it('believes no more victories than there was time for, and none over a boss who is far too strong', () => {
  const { player, ask, clock } = start({});
  const pass = () => {
    for (let wave = 0; wave < 5; wave++) ask('connector.mainlineHandler.passStage', {});
    return ask('connector.mainlineHandler.passBoss', {}) === 0;
  };
  // The clock stands still during the hundred attempts, so the number accepted shows how much time
  // is credited, not how fast the test runs.
  const passed = () => Array.from({ length: 100 }, pass).filter(Boolean).length;
  // What a broken line has held back for a minute is believed.
  expect(passed()).toBeLessThan(15);
  clock.advance(10_000);
  expect(passed()).toBeLessThanOrEqual(3);
  // A minute more makes room for another victory, so the refusal below comes from the boss's
  // strength and not from haste.
  clock.advance(60_000);
  Object.assign(player.info, { stageId: 10_100, stageBoss: 1 });
  expect(ask('connector.mainlineHandler.passBoss', {})).toBeGreaterThan(0);
});

it('gives back no boxes without strikes that take time and monsters that fall', () => {
  const process = startServerInProcess();
  const { ask, player } = new Friend(process, 'ann');
  player.items[ItemIdStatic.ItemIdBox] = 1000;
  const strike = () => ask('connector.mainlineHandler.useBox', { amount: 1 });
  const strikes = () => Array.from({ length: 500 }, strike).filter(({ errorCode }) => !errorCode).length;
  // What a broken line has held back for a minute is believed.
  expect(strikes()).toBe(120);
  process.clock.advance(10_000);
  // Ten seconds allow 20 strikes, two a second; the 120 above are the same rate over the minute
  // that is credited.
  expect(strikes()).toBe(20);
  const fallen = (kills: number) => {
    // Reports the same number of kills for each kind of box opened so far.
    const qualitys = Object.fromEntries(Object.keys(player.mainLine.opened).map(kind => [kind, kills]));
    return ask('connector.mainlineHandler.killMonster', { qualitys }).equips?.length ?? 0;
  };
  // The order matters: without kills nothing drops, and then one kill of each kind brings a piece
  // for all 120 + 20 accepted strikes.
  expect([fallen(0), fallen(1)]).toEqual([0, 140]);
  // Nor all of them to who has emptied his bag before anything falls.
  Object.assign(player.mainLine, { opened: { 2: 1000 } });
  // Starting from an empty bag, whatever it holds afterwards is what came back, and that must stay
  // below half of the 1000 opened.
  player.items[ItemIdStatic.ItemIdBox] = 0;
  expect([fallen(1), player.items[ItemIdStatic.ItemIdBox]! < 500]).toEqual([1000, true]);
});

it('keeps no more idle income than the store holds, which friends, a video and a purchase enlarge', () => {
  const process = startServerInProcess();
  const { ask, player } = new Friend(process, 'ann');
  unlock(player, Functions.IDLE_REWARDS);
  player.items[ItemIdStatic.ItemIdGoldEx] = 100;
  const collect = (iType: number) => ask('connector.stageHandler.getGuajiReward', { iType });
  const coins = (iType: number) => collect(iType).rewards?.find(each => each.itemId === COIN)?.amount ?? 0;
  const HOURS = 3_600_000;
  // Longer than the store lasts, both at its first 8 hours and at the 16 reached below, so a full
  // store is measured each time.
  process.clock.advance(30 * HOURS);
  // The window shows the rate of the chapter, however far the world has come.
  const { idleDrop2 = [0, 0] } = tables.lordLevelChapterRef[0]!;
  // Were this factor 1, the next check could not tell a rate that includes it from one that does
  // not.
  expect(worldLevelOf(player).experience).not.toBe(1);
  const { fixedReward } = ask('connector.stageHandler.checkGuajiReward', {});
  // The table gives 100,000ths per minute: a rate of 250,000 over 8 * 60 minutes would show 1200.
  expect(fixedReward![2]!.amount).toBe(Math.floor((8 * 60 * idleDrop2[1]) / 100_000));
  const full = coins(2);
  // Half a day away, and as long there: who collects the first part by itself gets no more.
  Object.assign(player.idle, { here: 8 * 3600, away: 8 * 3600 });
  coins(1);
  expect(collect(2).errorCode).toBeGreaterThan(0);

  const offer = { type: rechargeType.guajiGift, typeId: 1 };
  const enlarge = () => ask('connector.shopHandler.buyByGoldEx', offer).errorCode;
  // The purchase counts once; a second one is refused although the player can still hold enough
  // currency.
  expect([enlarge(), enlarge()]).toEqual([undefined, expect.any(Number)]);
  ask('connector.stageHandler.getAdReward', {});
  // One video allows one collection of kind 3, and the next is refused.
  expect([collect(3).errorCode, collect(3).errorCode]).toEqual([undefined, expect.any(Number)]);
  for (let i = 0; i < 2; i++)
    for (const feature of process.server.features) feature.invited?.(player, contextOf(player));
  expect(ask('connector.stageHandler.checkGuajiReward', {})).toMatchObject({ invite: 2, ad: 1, pay: 1 });
  process.clock.advance(30 * HOURS);
  // 8 hours, and 2 for friends, 2 for the video, 4 bought.
  expect(coins(2)).toBe((full * 16) / 8);
});
