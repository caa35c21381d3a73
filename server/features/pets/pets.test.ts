/*
 * Walks a pet up two stars and back through the request handlers, checking the reply code and the
 * items held after each step. A table of requests that must be refused follows, with a title, a
 * route and a body for each.
 */
import { expect, it } from 'vitest';
import { held, startAsking as start } from '#server/testing/asking';
import { refusesAll } from '#server/testing/dishonest';
import { ItemIdStatic } from '#state/public-def/items';

const FOX = 11_101;
const PET = 'connector.companionNewHandler';

it('a star of a pet costs others of its kind, which a reset gives back', () => {
  // These ids hide the outer FOX, so this test works on a pet of its own.
  const [FOX, FOX_1, FOX_2] = [11_107, 11_108, 11_109];
  const { player, ask } = start({ [FOX]: 3 });
  const UP = 'connector.companionHandler.onCompanionUpgradeOne';
  // 0 is the reply to a success. Of the 3 held, two go into the first star, which leaves 1 and one
  // FOX_1.
  expect([ask(UP, { id: FOX_1 }), held(player, FOX, FOX_1)]).toEqual([0, [1, 1]]);
  expect([ask(UP, { id: FOX_2 }), held(player, FOX, FOX_1, FOX_2)]).toEqual([0, [0, 0, 1]]);
  expect(ask(UP, { id: FOX_2 + 1 })).not.toBe(0);
  const RESET = 'connector.companionNewHandler.onCompanionReset';
  // The reset returns all 3 that the test began with, not just those of the last star.
  expect([ask(RESET, { id: FOX_2 }), held(player, FOX, FOX_2)]).toEqual([0, [3, 0]]);
  expect(ask(RESET, { id: FOX })).not.toBe(0);
});

refusesAll([
  [
    'one pet on two positions',
    `${PET}.onCompanionRulerShangZhen`,
    { iScheme: 1, infos: [{ id: FOX }, { id: FOX }] },
  ],
  ['coins as a pet', `${PET}.onCompanionShangZhen`, { id: ItemIdStatic.ItemIdCoin, iPos: 1, iScheme: 1 }],
  ['a line-up of pets that does not exist', `${PET}.onCompanionShangZhen`, { id: FOX, iPos: 1, iScheme: 6 }],
  ['a star beyond the last one', `${PET}.onCompanionUpgradeOne`, { id: 0 }],
  ['to change to such a line-up', `${PET}.onCompanionTrans`, { iScheme: 0 }],
  ['a name for such a line-up', `${PET}.onCompanionSchemeName`, { iScheme: 99, sName: '一' }],
  [
    'a name longer than the dialog allows',
    `${PET}.onCompanionSchemeName`,
    { iScheme: 1, sName: '一二三四五六七' },
  ],
]);
