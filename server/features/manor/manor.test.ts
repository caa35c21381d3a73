/*
 * Plays the manor through requests to its handler, on a server run in process, and checks sowing,
 * building, thefts and chases. Each test gets a fresh server with two players from start and moves
 * its clock by hand, since crops, buildings and thefts end by time. Within a test the steps build
 * on one another: a crop must be ripe before a thief can come, and stock or level is set on the
 * player just before it matters.
 */
import { expect, it } from 'vitest';
import type { RouteName } from '#messages/routes';
import { residentsOf } from '#server/people/residents';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { HomeManorItem } from '#state/public-def/items';
import { ageArea } from '#tests/play/unlock';
import { canSteal } from './thefts';

const { Item_seed_1, Item_seed_3, Item_manure_1, Item_build, Item_reap_1, Item_reap_2 } = HomeManorItem;
const HOUR = 3600;

function start() {
  const process = startServerInProcess();
  const come = (name: string) => {
    const friend = new Friend(process, name);
    friend.player.info.level = 40;
    ageArea(friend.player, 3);
    return friend;
  };
  const pass = (seconds: number) => process.clock.advance(seconds * 1000);
  return { ...process, ann: come('ann'), bob: come('bob'), pass };
}

/**
 * A true here means that the request was carried out, so asking also changes the state.
 */
const accepts = ({ ask }: Friend, method: string, body: object) =>
  !ask(`area.homeManorHandler.${method}` as RouteName, body as never).errorCode;

it('refuses locked plots, false seeds, too much manure, and all that only the card allows', () => {
  const { ann } = start();
  const { player } = ann;
  Object.assign(player.items, { [Item_seed_1]: 3, [Item_manure_1]: 50, 1006: 900, [Item_build]: 1 });
  expect(accepts(ann, 'onSeed', { id: 1, sid: Item_seed_1 })).toBe(true);
  // A deep copy, taken after the one sowing that succeeds, because the live objects are changed in
  // place.
  const before = structuredClone([player.items, player.manor]);
  const refused: [method: string, body: object][] = [
    ['onSeed', { id: 1, sid: Item_seed_1 }],
    ['onSeed', { id: 3, sid: Item_seed_1 }],
    ['onSeed', { id: 0, sid: Item_seed_1 }],
    ['onSeed', { id: 2, sid: 1006 }],
    ['onSeed', { id: 2, sid: Item_seed_3 }],
    ['onReap', { id: 1 }],
    ['onReap', { id: 2 }],
    ['onExpedite', { id: 1, mid: Item_manure_1, num: 4 }],
    ['onExpedite', { id: 1, mid: Item_manure_1, num: 0 }],
    ['onExpedite', { id: 2, mid: Item_manure_1, num: 1 }],
    ['onExpedite', { id: 1, mid: 1006, num: 1 }],
    ['onQuickSeed', { sid: Item_seed_1 }],
    ['onQuickReap', {}],
    ['onQuickExpedite', { mid: Item_manure_1 }],
    ['onAddManure', {}],
    ['onBuildUpgrade', { id: 1 }],
    ['onBuildUpgrade', { id: 4 }],
    ['onPlunderResource', { uid: player.id, id: 1 }],
    ['onSeizeBack', { uid: 0, taruid: 5 }],
  ];
  expect(refused.filter(([method, body]) => accepts(ann, method, body))).toEqual([]);
  // No refused request may have cost an item or touched a plot.
  expect([player.items, player.manor]).toEqual(before);
});

it('buildings grow while nobody is there, and make more of everything', () => {
  const { ann, pass } = start();
  const { player } = ann;
  Object.assign(player.items, { [Item_build]: 100, [Item_reap_2]: 1000, [Item_seed_1]: 9 });
  for (const id of [1, 2, 3]) expect(accepts(ann, 'onBuildUpgrade', { id })).toBe(true);
  expect(accepts(ann, 'onBuildUpgrade', { id: 1 })).toBe(false);
  pass(HOUR);
  expect(ann.ask('area.homeManorHandler.onManorInfo', {}).builds).toEqual(
    [1, 2, 3].map(id => ({ id, lv: 2, time: 0 })),
  );
  const { time = 0, num } = ann.ask('area.homeManorHandler.onSeed', { id: 1, sid: Item_seed_1 });
  // That is 11 pieces of produce, ripe less than 3600 + 1750 = 5350 seconds after flushtime.
  expect([num, time - ann.ask('area.homeManorHandler.onManorInfo', {}).flushtime! < HOUR + 1750]).toEqual([
    11,
    true,
  ]);
});

it('a theft takes its time, and what it brings can be taken back', () => {
  const { ann, bob, pass, server } = start();
  ann.player.items[Item_seed_3] = 2;
  for (const id of [1, 2]) ann.ask('area.homeManorHandler.onSeed', { id, sid: Item_seed_3 });
  const steal = (id: number) => accepts(bob, 'onPlunderResource', { uid: ann.player.id, id });
  expect(steal(1)).toBe(false);
  pass(8 * HOUR);
  // Both plots are ripe now, but Bob is busy with the first: steal refuses while his raid has not
  // ended.
  expect([steal(1), steal(2)]).toEqual([true, false]);
  const seen = () => ann.ask('area.homeManorHandler.onManorInfo', {});
  expect(seen().cell?.[0]).toMatchObject({ reapuid: bob.player.id });
  expect(accepts(ann, 'onReap', { id: 1 })).toBe(false);
  pass(1200);
  // 1200 seconds cover the whole theft. He carries a tenth of the harvest, rounded down: 84 gives
  // 8, which leaves the 76 reaped below.
  expect(bob.heard('onManorPlunderSuccess')).toMatchObject([
    { rewards: [{ itemId: Item_reap_1, amount: 8 }] },
  ]);

  // The thief has spent some of it. The owner is much stronger.
  bob.player.items[Item_reap_1] = 5;
  ann.player.info.level = 90;
  Object.assign(ann.player.manor, { lv: 30 });
  const chase = () => ann.ask('area.homeManorHandler.onSeizeBack', { uid: 0, taruid: bob.player.id });
  const { record, award } = chase();
  // Side 0 is the one who chases. Of the 8 stolen, lootOf finds 5 in the thief's stock, so only 5
  // come back.
  expect([record?.winSide, award]).toMatchObject([0, [{ itemId: Item_reap_1, amount: 5 }]]);
  // The theft is marked as given back, so a second chase finds nobody.
  expect([bob.player.items[Item_reap_1], chase().errorCode! > 0]).toEqual([0, true]);
  expect(bob.heard('onManorPlunderFail')).toHaveLength(1);
  // Both can see the fight again. Others could once it has been shared.
  const read = (who: typeof ann, targetId: number) =>
    accepts(who, 'onDetailFightRead', { targetId, dtMill: record?.dtMill });
  // The fight is remembered once for the thief, in driveAway, and once for the chaser, in chase,
  // so each finds it under his own id.
  expect([read(ann, ann.player.id), read(bob, bob.player.id), read(bob, ann.player.id)]).toEqual([
    true,
    true,
    false,
  ]);
  // The crop stays smaller: the rest has been given back already.
  expect(ann.ask('area.homeManorHandler.onReap', { id: 1 }).reward?.[0]).toMatchObject({ amount: 76 });

  for (let i = 0; i < 3; i++) {
    expect(steal(2)).toBe(true);
    pass(1200);
  }
  // No theft is running now, so it is stealMax that refuses: finished thefts still count while
  // their crop stands.
  expect(steal(2)).toBe(false);

  // Of the three thefts, begun 3600, 2400 and 1200 seconds ago, the oldest can no longer be
  // chased.
  expect(seen().runList).toMatchObject([{ num: 8 }, { num: 8 }]);
  bob.player.items[Item_reap_1] = 0;
  expect([seen().runList ?? [], chase().errorCode! > 0]).toEqual([[], true]);
  server.close();
});

it('residents grow crops all day, and come to steal', () => {
  const { ann, server, pass } = start();
  const neighbours = residentsOf(server, ann.player.serverId).filter(({ level }) => level >= 26);
  const ripe = () =>
    neighbours.filter(({ id }) => {
      const owner = server.players.find(id)!;
      return owner.manor.cells.some((_, i) => canSteal(owner, i + 1, server.now));
    }).length;
  // Eight looks, three hours apart, cover a day, which is two rounds of a resident's sowing.
  const counts = Array.from({ length: 8 }, () => {
    pass(3 * HOUR);
    return ripe();
  });
  expect(Math.min(...counts)).toBeGreaterThan(neighbours.length / 5);
  expect(Math.max(...counts)).toBeLessThan(neighbours.length);

  ann.player.items[Item_seed_3] = 2;
  for (const id of [1, 2]) ann.ask('area.homeManorHandler.onSeed', { id, sid: Item_seed_3 });
  pass(30 * HOUR);
  const record = () => ann.ask('area.homeManorHandler.onManorRecord', {}).record ?? [];
  expect(record().length).toBeGreaterThan(1);

  // Whoever is driven away before he has filled his sack has stolen nothing.
  for (const id of [1, 2]) ann.ask('area.homeManorHandler.onReap', { id });
  ann.player.items[Item_seed_3] = 2;
  for (const id of [1, 2]) ann.ask('area.homeManorHandler.onSeed', { id, sid: Item_seed_3 });
  pass(8 * HOUR);
  const atWork = () =>
    ann.ask('area.homeManorHandler.onManorInfo', {}).cell?.find(({ reapuid }) => reapuid)?.reapuid;
  // At most 300 steps of 300 seconds, or 25 hours, until a thief is seen at a plot.
  for (let i = 0; i < 300 && !atWork(); i++) pass(300);
  const taruid = atWork()!;
  const { name } = server.players.find(taruid)!.info;
  const toldOf = () => record().filter(text => JSON.parse(text).name === name);
  // His theft is already in the log, but dated with its end, so logOf hides it until then. The
  // check also needs that nobody of his name has stolen from her before.
  expect(toldOf()).toEqual([]);
  ann.player.info.level = 90;
  ann.player.manor.lv = 30;
  ann.ask('area.homeManorHandler.onSeizeBack', { uid: 0, taruid });
  pass(HOUR);
  // The one entry is the chase itself. The theft would have shown by now as a second, had
  // forgetTheft not removed it.
  expect(toldOf()).toHaveLength(1);
});
