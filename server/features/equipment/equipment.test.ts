/*
 * Plays requests against an in-process server and checks what is refused, how many boxes open at
 * once, which parts the first boxes fill and which weapon look others see. Tests set up the
 * player's state directly and then go through the same requests as a client.
 */
import { expect, test } from 'vitest';
import { showOf } from '#server/players';
import { tables } from '#server/tables';
import { refusesAll } from '#server/testing/dishonest';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { ItemIdStatic } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';

const EQUIP = 'connector.equipHandler';

refusesAll([
  ['to sell what is no list', 'connector.equipHandler.equipSell', { idList: '{"length":1}' }],
  ['a gem for another part', `${EQUIP}.gemSlot`, { equipType: 1, pos: 0, itemId: 50_201 }],
  ['a gem in a closed socket', `${EQUIP}.gemSlot`, { equipType: 1, pos: 4, itemId: 50_101 }],
  ['a gem in a socket that does not exist', `${EQUIP}.gemSlot`, { equipType: 1, pos: 9, itemId: 50_101 }],
  ['to combine the same gems twice', `${EQUIP}.gemCompose`, { idList: [50_101, 50_101] }],
  ['to combine the best gems', `${EQUIP}.gemCompose`, { idList: [50_108] }],
  ['a protection for other levels', `${EQUIP}.equipUpgrade`, { equipType: 1, useProtect: 1092 }],
  ['the same entry kept twice', `${EQUIP}.equipRefresh`, { equipType: 1, lockPos: [1, 1] }],
  ['to keep all entries', `${EQUIP}.equipRefresh`, { equipType: 1, lockPos: [1, 2, 3] }],
  ['less than one protection', `${EQUIP}.protectItemCompose`, { count: 0, composeId: 1049 }],
  ['a lucky bag that never came', `${EQUIP}.openBoxMulti`, { type: 2 }],
  ['a trial of the look that all have', `${EQUIP}.skinTry`, { skinId: 13_001 }],
]);

test('a look that lets ten boxes open at a time does so for its hour', () => {
  const process = startServerInProcess();
  const { ask, player } = new Friend(process, 'ann');
  const { ItemIdBox } = ItemIdStatic;
  const used = () => {
    // Filled up before each use, so the difference from 100 is the number of boxes that this one
    // request took.
    player.items[ItemIdBox] = 100;
    return 100 - ask('connector.mainlineHandler.useBox', { amount: 10 }).newAmount!;
  };
  expect(used()).toBe(1);
  ask(`${EQUIP}.skinTry`, { skinId: 13_003 });
  expect(used()).toBe(10);
  // The clock advances in milliseconds: 3601 seconds, one more than the trial lasts.
  process.clock.advance(3_601_000);
  expect(used()).toBe(1);
});

test('the first boxes hold something for each part', () => {
  const { ask, player } = new Friend(startServerInProcess(), 'ann');
  player.items[ItemIdStatic.ItemIdBox] = 100;
  // With pieces left in the list their parts would not count as missing, and the boxes could
  // repeat others.
  player.equips = [];
  const parts = tables.equipPartRef.map(({ refId }) => refId);
  ask(`${EQUIP}.openBox`, { amount: parts.length });
  const found = player.equips.map(({ equip_id }) => tables.equipRef.find(({ id }) => id === equip_id)!.type);
  // As many boxes as parts must give each part exactly once, since every piece made shortens the
  // list of missing parts for the next box.
  expect(found.sort((a, b) => a - b)).toEqual(parts);
});

test('others see the weapon that he fights with, unless he has chosen another look', () => {
  const { ask, player } = new Friend(startServerInProcess(), 'ann');
  const { id: equip_id } = tables.equipRef.find(
    ({ type, quality }) => type === SkinType.weapon && quality === 5,
  )!;
  // Slot 0 means waiting, so the look is still 0 before the piece is put on; skin_sort is what is
  // shown afterwards.
  player.equips.push({ id: 900, equip_id, quality: 5, level: 1, slot: 0, skin_sort: 5, attr: {} });
  const seen = () => showOf(player).skins?.[SkinType.weapon];
  const before = seen();
  ask(`${EQUIP}.equipDress`, { id: 900 });
  expect([before, seen()]).toEqual([0, 5]);
  // The weapon stays on, so 2 instead of 5 shows that the chosen look goes first.
  player.info.equipSkinSet = { ...player.info.equipSkinSet, [SkinType.weapon]: 2 };
  expect(seen()).toBe(2);
});
