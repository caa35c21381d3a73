/*
 * Plays the halo requests through a test client and checks what they leave in the player's bag and
 * halo record. Each test builds its own game with start, fills the bag directly and then only
 * sends requests.
 */
import { expect, it } from 'vitest';
import { startTestClient } from '#server/testing/test-client';
import { ItemIdStatic } from '#state/public-def/items';
import { HALO_CHARM, HALO_STONE } from '#state/public-def/materials';
import { ageArea } from '#tests/play/unlock';

const ICE = 201;
/**
 * One piece unlocks the halo ICE.
 */
const ICE_ITEM = 186_101;

function start(level: number) {
  const game = startTestClient();
  game.start();
  const player = game.server.players.list[0]!;
  player.info.level = level;
  ageArea(player, 15);
  // Tells whether the request was accepted. The cast lets plain names through where the client
  // expects a known route.
  const ask = (name: string, body: object = {}) =>
    game.accepts(`connector.mountHandler.${name}` as 'connector.mountHandler.onMountWear', body);
  return { player, ask };
}

it('refuses what is closed, locked, unknown or not paid for, and takes nothing then', () => {
  // He has stones, so it is not for want of them that he is refused.
  const young = start(19);
  young.player.items[HALO_STONE] = 5;
  expect(young.ask('onUpgradeOne')).toBe(false);

  const { player, ask } = start(60);
  Object.assign(player.items, { [HALO_CHARM]: 1, [ICE_ITEM]: 2 });
  // The first request brings what the level has opened elsewhere.
  ask('onUpgradeOne');
  // A deep copy is needed, because the handlers change these objects in place.
  const before = structuredClone([player.items, player.halo]);
  const refused: [string, object?][] = [
    ['onUpgradeOne'],
    ['onUpgradeAll'],
    ['onMountRefine'],
    ['onMountRefineAll'],
    ['onSkillLevelUp'],
    ['onMountWear', { id: 102 }],
    ['onMountWear', { id: ICE }],
    ['onMountWear', { id: 999 }],
    ['onSetMountSkill', { id: ICE }],
    ['onUpgradeAdvMount', { id: ICE }],
    ['onMountUnlock', { id: 101 }],
    ['onMountEnhancement', { id: 101, num: 0 }],
    ['onMountEnhancement', { id: ICE, num: 1 }],
  ];
  // Keeps the requests that were accepted, so a failure names the culprits.
  expect(refused.filter(([name, body]) => ask(name, body))).toEqual([]);
  expect([player.items, player.halo]).toEqual(before);

  // The first unlock takes one of the two pieces, and the second is refused without taking the
  // other.
  expect(ask('onMountUnlock', { id: ICE })).toBe(true);
  expect(ask('onMountUnlock', { id: ICE })).toBe(false);
  expect(player.items[ICE_ITEM]).toBe(1);
});

it('refines as long as the charms last, and spends no more than levels need', () => {
  const { player, ask } = start(60);
  Object.assign(player.items, {
    [HALO_CHARM]: 101,
    [HALO_STONE]: 1000,
    [ItemIdStatic.ItemIdMountExp]: 10_000,
  });
  expect(ask('onMountRefineAll')).toBe(true);
  const { lh_1_lv = 0, lh_2_lv = 0, lh_3_lv = 0 } = player.halo;
  expect(lh_1_lv + lh_2_lv + lh_3_lv).toBeGreaterThan(10);
  // Refining stops when the next attempt cannot be paid, so a small rest may stay.
  expect(player.items[HALO_CHARM]).toBeLessThan(6);
  expect(ask('onUpgradeAll')).toBe(true);
  // The first level needs 5 stones. The other 995 stay, as one request rises by one level at most.
  expect([player.halo.n_lv, player.items[HALO_STONE]]).toEqual([2, 995]);
  // All sixty levels of enhancement take 9150.
  expect(ask('onMountEnhancement', { id: 101, num: 10_000 })).toBe(true);
  expect(player.halo.enhanced_info).toEqual([{ id: 101, iLv: 60, iExp: 0 }]);
  // 10,000 offered less the 9150 that are needed.
  expect(player.items[ItemIdStatic.ItemIdMountExp]).toBe(850);
});
