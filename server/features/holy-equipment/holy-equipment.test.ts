/*
 * Plays the holy equipment routes through a test client and checks the answers together with the
 * player's stored pieces, levels and stones. `start` makes one player of a given level with a
 * fresh game, so the tests share no state. Each test puts items straight into the player's bag, or
 * wins pieces through `giveAll`, and then sends requests that are accepted or refused. Refusals
 * come before the accepted request in most steps, so that a refusal which took something would
 * spoil what follows.
 */
import { expect, it } from 'vitest';
import { GREAT_HOLY_CHOICE } from '#features/holy-equipment/items';
import type { RouteName } from '#messages/routes';
import { giveAll } from '#server/items';
import { startTestClient } from '#server/testing/test-client';
import type { Body } from '#startup/game-api';
import { AttrNames } from '#state/public-def/attributes';
import { HOLY_CHEST, HOLY_STONE } from '#state/public-def/materials';
import { ageArea } from '#tests/play/unlock';

const SWORD = 3;
const OLD_SWORD = 180_330;
const BEST_SWORD = 180_392;
const WEAR = 'connector.holyEquipHandler.onHolyEquipWear';
const RAISE = 'connector.holyEquipHandler.onHolyEquipUpgrade';
const REFINE = 'connector.holyEquipHandler.onHolyEquipRefine';
const RECOVER = 'connector.holyEquipHandler.onHolyEquipRecover';
const CHOOSE = 'connector.holyEquipHandler.onCustomHolyEquip';
const { atk: ATTACK, crd: CRITICAL_DAMAGE, cri: CRITICAL } = AttrNames;

function start(level: number) {
  const game = startTestClient();
  game.start();
  const player = game.server.players.list[0]!;
  player.info.level = level;
  ageArea(player, 19);
  const ask = <R extends RouteName>(route: R, body: Body<R>) => game.accepts(route, body);
  // Returns the keys of the newest pieces. This relies on new pieces being added at the end, and
  // on their being kept: for a quality set to decompose, the keys would be those of older pieces.
  const win = (itemId: number, amount = 1) => {
    giveAll(player, [[itemId, amount]]);
    return player.holy.pieces.slice(-amount).map(({ id }) => id);
  };
  return { ...game, player, ask, win };
}

it('refuses pieces that are worn, locked, given twice or not the player’s own, and takes nothing then', () => {
  const { player, ask, win } = start(60);
  const [worn, locked, spare] = win(OLD_SWORD, 3) as [number, number, number];
  player.items[HOLY_STONE] = 5;
  expect(ask(WEAR, { primaryKey: worn, pos: 1 })).toBe(false);
  expect(ask(WEAR, { primaryKey: worn, pos: SWORD })).toBe(true);
  expect(ask('connector.holyEquipHandler.onSetHolyEquipStatus', { primaryKey: locked, status: 1 })).toBe(
    true,
  );
  // Each list breaks one rule: worn, locked, given twice, partly unknown, empty. Six stones are
  // offered while the player has five, so with the empty list it is the price that refuses the
  // raise.
  for (const keys of [[worn], [locked], [spare, spare], [spare, 12_345], []]) {
    expect(ask(RECOVER, { list: JSON.stringify(keys) })).toBe(false);
    expect(ask(RAISE, { pos: SWORD, costList: { [HOLY_STONE]: 6 }, holyEquip: keys })).toBe(false);
  }
  expect([player.holy.pieces.length, player.items[HOLY_STONE]]).toEqual([3, 5]);
  expect(ask(RAISE, { pos: SWORD, costList: { [HOLY_STONE]: 5 }, holyEquip: [spare] })).toBe(true);
  expect([player.holy.pieces.length, player.items[HOLY_STONE]]).toEqual([2, 0]);
  expect(player.holy.levels[SWORD]).toBeGreaterThan(0);
});

it('stops at the cap of the worn piece, and keeps what was too much for a better one', () => {
  const { player, ask, win } = start(60);
  const [old, best] = [...win(OLD_SWORD), ...win(BEST_SWORD)] as [number, number];
  player.items[HOLY_STONE] = 100_000;
  ask(WEAR, { primaryKey: old, pos: SWORD });
  expect(ask(RAISE, { pos: SWORD, costList: { [HOLY_STONE]: 50_000 } })).toBe(true);
  // The old sword caps the position at 30, though the stones give experience for far more. The
  // surplus stays stored with the position.
  expect(player.holy.levels[SWORD]).toBe(30);
  expect(ask(RAISE, { pos: SWORD, costList: { [HOLY_STONE]: 1 } })).toBe(false);
  ask(WEAR, { primaryKey: best, pos: SWORD });
  // One stone is enough to go from 30 to 90, because the surplus of the first raise is counted
  // again under the higher cap.
  expect(ask(RAISE, { pos: SWORD, costList: { [HOLY_STONE]: 1 } })).toBe(true);
  expect(player.holy.levels[SWORD]).toBe(90);
});

it('refines only the best worn piece, with pieces as good', () => {
  const { player, ask, win } = start(60);
  const [old, best, spare] = [...win(OLD_SWORD), ...win(BEST_SWORD, 2)] as [number, number, number];
  const refine = (primaryKey: number, holyEquip: number[]) => ask(REFINE, { primaryKey, holyEquip });
  expect(refine(best, [spare])).toBe(false);
  ask(WEAR, { primaryKey: best, pos: SWORD });
  // No piece, a piece of lower quality, and the worn piece itself as its own food.
  expect([refine(best, []), refine(best, [old]), refine(best, [best])]).toEqual([false, false, false]);
  expect(refine(best, [spare])).toBe(true);
  // The fed piece is gone whether or not the refining succeeded, so the test does not depend on
  // chance.
  expect(player.holy.pieces.map(({ id }) => id)).toEqual([old, best]);
});

it('a chest gives what it offers, and a young player nothing', () => {
  const { player, ask } = start(60);
  Object.assign(player.items, { [GREAT_HOLY_CHOICE]: 1, [HOLY_CHEST]: 3 });
  const choose = (attrId1: number, attrId2: number, equipId = BEST_SWORD) =>
    ask(CHOOSE, { itemId: GREAT_HOLY_CHOICE, equipId, attrId1, attrId2 });
  // The three refusals differ: one attribute twice, an attribute that is not offered, and a piece
  // that is not in the chest. None may use up the single chest, which the accepted choice below
  // needs.
  expect(choose(CRITICAL, CRITICAL)).toBe(false);
  expect(choose(CRITICAL, ATTACK)).toBe(false);
  expect(choose(CRITICAL, CRITICAL_DAMAGE, OLD_SWORD)).toBe(false);
  player.info.level = 10;
  expect(choose(CRITICAL, CRITICAL_DAMAGE)).toBe(false);
  player.info.level = 60;
  expect(choose(CRITICAL, CRITICAL_DAMAGE)).toBe(true);
  // Keys that look like whole numbers are listed in ascending order, whatever the order of the
  // choice.
  expect(Object.keys(player.holy.pieces[0]!.attr)).toEqual(['27', '29']);
  expect(choose(CRITICAL, CRITICAL_DAMAGE)).toBe(false);
});

it('pieces of an unwanted quality become stones as they come, but for those that the player has chosen', () => {
  const { player, ask, win } = start(60);
  player.items[HOLY_CHEST] = 3;
  // Quality 9 lies outside those that may be set, so the whole request is refused.
  expect(ask('connector.holyEquipHandler.onHolyEquipRecoverSet', { list: { 9: 2 } })).toBe(false);
  expect(ask('connector.holyEquipHandler.onHolyEquipRecoverSet', { list: { 3: 2, 4: 1 } })).toBe(true);
  const open = { itemId: HOLY_CHEST, num: 3, equipId: OLD_SWORD };
  expect(ask('connector.holyEquipHandler.onSelectHolyEquip', open)).toBe(true);
  // Chosen pieces are kept although their quality is set to decompose.
  expect([player.holy.pieces.length, player.items[HOLY_STONE] ?? 0]).toEqual([3, 0]);
  win(OLD_SWORD, 3);
  // The three won pieces turn into 6 stones, 2 for each, and the three chosen ones stay.
  expect([player.holy.pieces.length, player.items[HOLY_STONE]]).toEqual([3, 6]);
});
