import { test } from 'vitest';
import { startDraws } from '#server/testing/draws';
import { ItemIdStatic } from '#state/public-def/items';
import { expectFairDraws } from '#tests/fair-draws';
import { clear, sprites } from './sprites';

test('calls bring sprites as often as players are told', () => {
  const { ask, player } = startDraws({ [ItemIdStatic.ItemSoulSpriteItem]: 3000 });
  player.info.level = 70;
  player.sprites.called = 10;
  const shown = sprites.soulSpriteQualityRef.map(({ quality, probability }) => [
    ...[quality + 1, probability / 1000],
  ]);
  const odds: Record<string, number> = Object.fromEntries(shown);
  odds[1] = 100 - shown.reduce((sum, [, percent]) => sum + percent!, 0);
  expectFairDraws({
    odds,
    draw() {
      for (const place of player.sprites.bag) clear(place);
      const { newSoulSpirit } = ask('connector.soulSpiritHandler.callNewOne', { type: 1 });
      return String(sprites.getSoulSpriteCfg(newSoulSpirit!.soulId!)!.quality);
    },
    draws: 3000,
  });
});
