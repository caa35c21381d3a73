import type { Level } from '#server/copies';
import type { Feature } from '#server/feature';
import type { Cost } from '#server/items';
import { CopyType } from '#state/public-def/copies';

declare module '#server/players' {
  interface Player {
    /** What special monsters carry in levels of the night copy that he has entered and not won since. */
    nightLoot?: Record<number, Cost[]>;
  }
}

/** Of 100,000. */
const CHANCE = 60_000;

/** What may be won beside the certain rewards. */
const luck = ({ row: { showReward = [], SPReward = [] }, context: { random } }: Level): Cost[] =>
  [...showReward, ...SPReward].filter(() => random.hits(CHANCE));

/** The eternal night. The client reports no kills, only the end: with the boss the level is won. */
export default {
  copies: {
    [CopyType.CopyTypeSingle]: {
      // Who gives up and comes again meets the same monsters: luck is tried once for each victory.
      enter(level) {
        const { player } = level;
        const loot = player.nightLoot?.[level.level] ?? luck(level);
        player.nightLoot = { ...player.nightLoot, [level.level]: loot };
        return { fightDrops: loot.map(([itemId, amount]) => ({ itemId, amount })) };
      },
      reported: () => [],
      rewards(level, { isSweep }) {
        const { player, row } = level;
        if (isSweep) return [...row.award, ...luck(level)];
        const { [level.level]: loot = [], ...others } = player.nightLoot ?? {};
        player.nightLoot = others;
        return [...row.award, ...loot];
      },
    },
  },
} satisfies Feature;
