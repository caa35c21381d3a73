/*
 * Sends activation requests as a friend of an in-process server, then reads the answer together
 * with the player's dressBook. A refusal shows as error code 500 and must leave the book as it
 * was.
 */
import { expect, test } from 'vitest';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';

const ROUTE = 'connector.handbookHandler.onSkinActive';
const [SWORD, SWORD_ITEM, FRAME] = [106, 13_101, 8002];

function start(level = 30) {
  const friend = new Friend(startServerInProcess(), 'ann');
  friend.player.info.level = level;
  return friend;
}

test.each([
  ['a piece that she lacks', SWORD],
  ['a frame of a later title', FRAME],
  ['what belongs to no suit', 1],
])('%s cannot be activated', (_, id) => {
  const { ask, player } = start();
  expect([ask(ROUTE, { id }).errorCode, player.dressBook]).toEqual([500, []]);
});

test('an item counts as long as it is held and after it has become equipment, once', () => {
  const { ask, player } = start();
  player.items[SWORD_ITEM] = 1;
  // The exchange uses up the one item held, so the activation below cannot rest on the item still
  // being there.
  ask('connector.equipHandler.getEquipByItem', { itemId: SWORD_ITEM });
  expect(player.items[SWORD_ITEM]).toBe(0);
  expect(ask(ROUTE, { id: SWORD_ITEM })).toMatchObject({ id: SWORD_ITEM });
  expect([ask(ROUTE, { id: SWORD_ITEM }).errorCode, player.dressBook]).toEqual([500, [SWORD_ITEM]]);
  // What she has held she can look like, too.
  expect(ask('connector.equipHandler.skinSortSet', { typeToSort: { 1: 107 } }).errorCode).toBeUndefined();
});

test('the book is closed to beginners', () => {
  // At level 1 she does hold the item, so the refusal comes from her level and not from a lacking
  // piece.
  const { ask, player } = start(1);
  player.items[SWORD_ITEM] = 1;
  expect(ask(ROUTE, { id: SWORD_ITEM }).errorCode).toBe(500);
});
