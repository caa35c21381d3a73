/*
 * Runs soul sprite calls, level-ups and resets as requests and checks the results against the same
 * tables that the handlers use. One test compares the drawn qualities with the probability rows,
 * the other follows the jade through a level and a reset.
 */
import { expect, test } from 'vitest';
import { SOUL_JADE } from '#features/soul-sprites/items';
import { startDraws } from '#server/testing/draws';
import { ItemIdStatic } from '#state/public-def/items';
import { expectFairDraws } from '#tests/fair-draws';
import { ageArea } from '#tests/play/unlock';
import { clear, sprites } from './sprites';

test('calls bring sprites as often as players are told', () => {
  const { ask, player } = startDraws({ [ItemIdStatic.ItemSoulSpriteItem]: 3000 });
  player.info.level = 70;
  ageArea(player, 10);
  // Past the sure calls, which would bypass the odds under test.
  player.sprites.called = 10;
  const shown = sprites.soulSpriteQualityRef.map(({ quality, probability }) => [
    ...[quality + 1, probability / 1000],
  ]);
  const odds: Record<string, number> = Object.fromEntries(shown);
  odds[1] = 100 - shown.reduce((sum, [, percent]) => sum + percent!, 0);
  expectFairDraws({
    odds,
    draw() {
      // A call is refused when no bag seat is free, so the bag is emptied before each draw.
      for (const place of player.sprites.bag) clear(place);
      const { newSoulSpirit } = ask('connector.soulSpiritHandler.callNewOne', { type: 1 });
      return String(sprites.getSoulSpriteCfg(newSoulSpirit!.soulId!)!.quality);
    },
    draws: 3000,
  });
});

test('a level costs its full price, and what a sprite has learnt beyond its level comes back with a reset', () => {
  const { ask, player } = startDraws({ [SOUL_JADE]: 100 });
  player.info.level = 70;
  ageArea(player, 10);
  Object.assign(player.sprites.bag[0]!, { soulId: 1_161_011, level: 1, exp: 10 });
  const { exp } = sprites.getSoulSpriteLvCfg(1, 1)!;
  const { slot } = ask('connector.soulSpiritHandler.levelUp', { slot: 1 });
  expect([slot, player.items[SOUL_JADE]]).toMatchObject([{ level: 2 }, 100 - exp]);
  ask('connector.soulSpiritHandler.resetLevel', { slot: 1 });
  // The level's price and the 10 learnt beforehand both return: 100 - exp + exp + 10 = 110.
  expect(player.items[SOUL_JADE]).toBe(110);
});
