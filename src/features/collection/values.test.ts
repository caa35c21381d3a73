/*
 * Checks the sums of attributes from books and special effects on a tiny table of two cards and
 * one book with two tiers.
 */
import { expect, test } from 'vitest';
import { AttrNames } from '#state/public-def/attributes';
import type { Configuration } from '#state/tables/configuration';
import { SysCollection } from './sys-collection';
import { cardAttributes, effectAttributes } from './values';

const { atk_bonus, cri, def_bonus, doe } = AttrNames;

/**
 * Card 1 gives cri and any other card doe, so the results show which card they came from.
 */
const star = (id: number, value: number, condition?: number[]) => ({
  id,
  baseEffect: [],
  effect: [[id === 1 ? cri : doe, value]],
  max: 9,
  condition,
  cost: [],
});

/**
 * Rows of a card must stand in star order, because starRow picks them by position: card 1 gives 5
 * at star 1 and 7 at star 2.
 */
const sys = new SysCollection({
  collectionRef: [],
  collectionUpgradeRef: [],
  collectionStarRef: [star(1, 5, [301, 0, 10]), star(1, 7, [301, 0, 10]), star(2, 3)],
  collectionBookRef: [
    { type: 1, name: '', condition: [1], attr: [[atk_bonus, 10]] },
    { type: 1, name: '', condition: [1, 2], attr: [[def_bonus, 20]] },
  ],
  collectionAwardRef: [],
} as unknown as Configuration);

const card = (id: number, stars: number, effect = 0) => ({ id, star: stars, level: 1, effect });

test('each tier of a book counts its own cards, once all have its stars', () => {
  expect(cardAttributes([card(1, 2)], sys)).toEqual([[atk_bonus, 10]]);
  // Card 2 has one star, but the second tier asks for two from both cards.
  expect(cardAttributes([card(1, 2), card(2, 1)], sys)).toEqual([[atk_bonus, 10]]);
  expect(cardAttributes([card(1, 2), card(2, 2)], sys)).toEqual([
    [atk_bonus, 10],
    [def_bonus, 20],
  ]);
  // Card 2 appears only in the second tier, which checkCollectionHasBook does not look at.
  expect([sys.checkCollectionHasBook(1), sys.checkCollectionHasBook(2)]).toEqual([true, false]);
});

test('an effect counts as often as it has worked, and once where nothing has to happen for it', () => {
  // Card 1 at star 2 has worked four times, 7 * 4 = 28; card 2 has no condition, so its 3 counts
  // once although its effect is 0.
  expect(effectAttributes([card(1, 2, 4), card(2, 1)], sys)).toEqual([
    [cri, 28],
    [doe, 3],
  ]);
});
