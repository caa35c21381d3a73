/*
 * Draws 3000 relics through the server's own request and checks that their qualities come as often
 * as the listed odds say, with an epic one within the promised number of draws.
 */
import { test } from 'vitest';
import { EPIC, RelicPool } from '#features/relics/rows';
import { SysRelique } from '#features/relics/sys-relique';
import { tables } from '#server/tables';
import { startDraws } from '#server/testing/draws';
import { ItemIdStatic } from '#state/public-def/items';
import { expectFairDraws } from '#tests/fair-draws';
import { ageArea } from '#tests/play/unlock';

test('relics keep what players are told of the odds, and an epic one comes in time', () => {
  const { ask, player } = startDraws({ [ItemIdStatic.ItemReliqueCoin]: 3000 });
  player.info.level = 70;
  ageArea(player, 5);
  const relics = new SysRelique(tables);
  // Everything from EPIC upwards counts as one prize, so the weights of such rows add up below: 5
  // and 3 out of 200 make 4 percent.
  const nameOf = (quality: number) => (quality >= EPIC ? 'epic' : `quality ${quality}`);
  const { list, weight: all } = relics.getLuckyProbList(RelicPool.draw);
  const odds: Record<string, number> = {};
  for (const { quality, weight } of list)
    odds[nameOf(quality)] = (odds[nameOf(quality)] ?? 0) + (100 * weight) / all;
  expectFairDraws({
    odds,
    draw() {
      const { rewards = [] } = ask('connector.reliqueHandler.reliqueGet', { type: 1 });
      return nameOf(relics.getReliqueCfg(relics.getReliqueIdByItem(rewards[0]!.itemId!))!.quality);
    },
    sure: { prize: 'epic', within: relics.reliqueCfgRef.protectNum },
    draws: 3000,
  });
});
