/*
 * Plays the wing feature through its client routes and checks both the answer and the state left
 * in the player. Each test calls `start` for a game of its own, puts pieces or dust straight into
 * the player, sends requests with `ask` and compares the outcome with fixed numbers or with what
 * `sys` works out from the tables. `ask` gives false for a refused request, so several tests go
 * through refusals first and then show that a valid request still works. Order counts within a
 * test, since later steps build on the levels, dust and worn pieces of earlier ones.
 */
import { expect, it } from 'vitest';
import { CUSTOM_WING, GREAT_WING_CHOICE, WING_DUST } from '#features/wings/items';
import { WingTables } from '#features/wings/wing-lookup';
import type { RouteName } from '#messages/routes';
import { giveAll } from '#server/items';
import { tables } from '#server/tables';
import { reachedBy } from '#server/tasks';
import { startTestClient } from '#server/testing/test-client';
import type { Body } from '#startup/game-api';
import { TaskConditionType } from '#state/public-def/tasks';
import { ageArea } from '#tests/play/unlock';

const sys = new WingTables(tables);
const WEAR = 'connector.wingHandler.onWingWearAndUpgrade';
const RAISE = 'connector.wingHandler.onWingUpgrade';
const FUSE = 'connector.wingHandler.onWingFuse';
const RECOVER = 'connector.wingHandler.onWingRecover';
const CUSTOM = 'connector.wingHandler.onCustomWingEquipType';

/**
 * Packs three numbers into one id: `pieceId(1, 1, 8)` is 190,000 + 1,000 + 100 + 8 = 191,108.
 * Positions have to stay below 10 and qualities below 100, or ids would collide.
 */
const pieceId = (suit: number, position: number, quality: number) =>
  190_000 + suit * 1000 + position * 100 + quality;
const SKY = pieceId(1, 1, 8);

function start(level = 60) {
  const game = startTestClient();
  game.start();
  const player = game.server.players.list[0]!;
  player.info.level = level;
  ageArea(player, 12);
  const ask = <R extends RouteName>(route: R, body: Body<R>) => game.accepts(route, body);
  // Returns the newest pieces, relying on `pieces` growing at its end. An amount of 0 would return
  // all of them, since `slice(-0)` cuts nothing off.
  const win = (itemId: number, amount = 1) => {
    giveAll(player, [[itemId, amount]]);
    return player.wings.pieces.slice(-amount);
  };
  return { ...game, player, ask, win };
}

it('refuses pieces that are worn, given twice or not the player’s own, and closed schemes', () => {
  const { player, ask, win } = start();
  const [worn, spare] = win(SKY, 2).map(({ id }) => id) as [number, number];
  expect(ask(WEAR, { primaryKey: worn, scheme: 4 })).toBe(false);
  expect(ask(WEAR, { primaryKey: worn, scheme: 2 })).toBe(false);
  expect(ask(WEAR, { primaryKey: worn, scheme: 1 })).toBe(true);
  expect(ask(WEAR, { primaryKey: worn, scheme: 1 })).toBe(false);
  // Worn, named twice, unknown, none at all: each list is refused as a whole, so `spare` survives
  // although two of them name it.
  for (const keys of [[worn], [spare, spare], [spare, 12_345], []])
    expect(ask(RECOVER, { list: JSON.stringify(keys) })).toBe(false);
  expect(player.wings.pieces).toHaveLength(2);
  expect(ask(RECOVER, { list: JSON.stringify([spare]) })).toBe(true);
  expect([player.wings.pieces.length, player.items[WING_DUST]]).toEqual([1, 16]);
});

it('takes no more material than the levels need, and opens the second scheme by it', () => {
  const { player, ask, win } = start();
  const [piece] = win(SKY);
  player.items[WING_DUST] = 10_000;
  // One dust is too little for a level. With 10,000 the piece stops at `levelLimit`, and only the
  // cost up to there is taken.
  expect(ask(RAISE, { primaryKey: piece!.id, itemNum: 1 })).toBe(false);
  expect(ask(RAISE, { primaryKey: piece!.id, itemNum: 10_000 })).toBe(true);
  const { levelLimit } = sys.getWingEquipCfg(SKY)!;
  expect(piece!.level).toBe(levelLimit);
  expect(piece!.main_val).toBe(sys.mainValueAt(piece!.main_id, levelLimit));
  expect(player.items[WING_DUST]).toBe(10_000 - sys.getCostNumByUpLevel(levelLimit, 8));
  expect(ask(RAISE, { primaryKey: piece!.id, itemNum: 10_000 })).toBe(false);
  expect(ask(WEAR, { primaryKey: piece!.id, scheme: 2 })).toBe(true);

  // The same dust opens nothing twice.
  const used = () => reachedBy(player, TaskConditionType.total_wing_cost);
  const once = used();
  expect(ask('connector.wingHandler.onWingReset', { primaryKey: piece!.id })).toBe(true);
  expect(ask(RAISE, { primaryKey: piece!.id, itemNum: 10_000 })).toBe(true);
  // Raising the same piece again after a reset leaves the total where it was; only dust for
  // another piece moves it on.
  expect([once, used()]).toEqual(Array(2).fill(sys.getCostNumByUpLevel(levelLimit, 8)));
  const [other] = win(SKY);
  expect(ask(RAISE, { primaryKey: other!.id, itemNum: 100 })).toBe(true);
  expect(used()).toBeGreaterThan(once);
});

it('moves the levels to the piece that replaces another, and gives back what it cannot take', () => {
  const { player, ask, win } = start();
  const [old] = win(pieceId(1, 1, 10));
  // Same position as `old` but a lower quality, so it cannot hold all the dust that `old` took.
  const [next] = win(pieceId(2, 1, 6));
  player.items[WING_DUST] = 10_000;
  ask(RAISE, { primaryKey: old!.id, itemNum: 10_000 });
  const spent = 10_000 - player.items[WING_DUST]!;
  ask(WEAR, { primaryKey: old!.id, scheme: 1 });
  ask(WEAR, { primaryKey: next!.id, scheme: 1 });
  expect([old!.level, next!.level]).toEqual([0, sys.getWingEquipCfg(next!.equip_id)!.levelLimit]);
  const kept = sys.getCostNumByUpLevel(next!.level, 6);
  expect(player.items[WING_DUST]).toBe(10_000 - kept);
  expect(spent).toBeGreaterThan(kept);
});

it('fuses by what the player keeps', () => {
  const { player, ask, win } = start();
  const libraries = sys.getWingEquipCfg(SKY)!.subAttri!.map(([library]) => library);
  const [a, b, c, d] = libraries as [number, number, number, number];
  const mostOf = (library: number) => sys.getSubAttrByLibId(library)!.maxValue;
  const [main] = win(SKY);
  // Wins a new partner for each call, so no case depends on what became of an earlier one. The
  // default partner differs from `main` in suit only; the first two refusals change its position,
  // then its quality.
  const fuse = (keep: number[], partner = pieceId(3, 1, 8)) =>
    ask(FUSE, { primaryKey: main!.id, costKey: win(partner)[0]!.id, keep });

  main!.sub_attr = { [a]: 1, [b]: 1 };
  expect(fuse([], pieceId(3, 2, 8))).toBe(false);
  expect(fuse([], pieceId(3, 1, 9))).toBe(false);
  expect(fuse([])).toBe(true);
  // With fewer than four attributes nothing has to be chosen: both stay and a third joins them.
  expect(main!.sub_attr).toMatchObject({ [a]: 1, [b]: 1 });
  expect(Object.keys(main!.sub_attr)).toHaveLength(3);

  main!.sub_attr = { [a]: 1, [b]: 1, [c]: mostOf(c), [d]: mostOf(d) };
  // With four attributes, two of them at their maximum, the choice has to name two different ones
  // that the piece has. These lists are empty, too short, doubled, or name a library outside its
  // four.
  for (const keep of [[], [a], [a, a], [a, libraries[6]!]]) expect(fuse(keep)).toBe(false);
  expect(fuse([a, c])).toBe(true);
  expect(main!.sub_attr).toMatchObject({ [a]: 1, [c]: mostOf(c) });
  expect(Object.keys(main!.sub_attr)).toHaveLength(4);

  main!.sub_attr = { [a]: 1, [b]: mostOf(b), [c]: mostOf(c), [d]: mostOf(d) };
  // Three are at their maximum, so all four are kept and the fusion raises `a`. Once `a` is full
  // as well, there is nothing left to gain and the same request is refused.
  expect(fuse([a, b, c, d])).toBe(true);
  expect(main!.sub_attr[a]).toBeGreaterThan(1);
  main!.sub_attr[a] = mostOf(a);
  expect(fuse([a, b, c, d])).toBe(false);
  // Three fusions went through, all of quality 8; the refused ones are not counted.
  expect(player.wings.fuseCount).toEqual({ 8: 3 });
});

it('makes the piece that the player wants, once for each gift', () => {
  const { player, ask } = start(10);
  const equipId = pieceId(4, 3, 8);
  const libraries = sys.getWingEquipCfg(equipId)!.subAttri!.map(([library]) => library);
  const make = (attr: number[], itemId = CUSTOM_WING) => ask(CUSTOM, { itemId, equipId, attr });
  Object.assign(player.items, { [CUSTOM_WING]: 1, [GREAT_WING_CHOICE]: 1 });
  expect(make(libraries.slice(0, 4))).toBe(false);
  player.info.level = 60;
  expect(make(libraries.slice(0, 3))).toBe(false);
  expect(make([libraries[0]!, ...libraries.slice(0, 3)])).toBe(false);
  expect(make([1, ...libraries.slice(0, 3)])).toBe(false);
  expect(make(libraries.slice(0, 4), GREAT_WING_CHOICE)).toBe(false);
  // The single gift still works after five refusals, so none of them used it up. The same request
  // fails right afterwards because it is spent now.
  expect(make(libraries.slice(0, 4))).toBe(true);
  // Object keys that are whole numbers come out in ascending order, so this comparison also needs
  // the libraries to be ascending in the table.
  expect(Object.keys(player.wings.pieces[0]!.sub_attr).map(Number)).toEqual(libraries.slice(0, 4));
  expect(make(libraries.slice(0, 4))).toBe(false);
});

it('takes a look off whose pieces are no longer worn', () => {
  const { player, ask, win } = start();
  const USE = 'connector.wingHandler.onUseWingSkin';
  const pieces = [1, 2, 3, 4].map(position => win(pieceId(1, position, 6))[0]!);
  // Three of the four pieces are not enough for the look; it is accepted only once position 1 is
  // worn too.
  for (const { id } of pieces.slice(1)) ask(WEAR, { primaryKey: id, scheme: 1 });
  expect(ask(USE, { skin: 201 })).toBe(false);
  ask(WEAR, { primaryKey: pieces[0]!.id, scheme: 1 });
  expect(ask(USE, { skin: 201 })).toBe(true);
  ask('connector.wingHandler.onWingUnWear', { pos: 2, scheme: 1 });
  expect([player.wings.skin, player.gearLooks?.[15]]).toEqual([0, 0]);
});
