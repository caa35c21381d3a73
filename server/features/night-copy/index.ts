import type { CopyLevelRow } from '#features/copies/rows';
import type { Level } from '#server/copies';
import type { Feature } from '#server/feature';
import type { Cost } from '#server/items';
import { tables } from '#server/tables';
import { CopyType } from '#state/public-def/copies';

declare module '#server/players' {
  interface Player {
    /** What special monsters carry in levels of the night copy that he has entered and not won since. */
    nightLoot?: Record<number, Cost[]>;
  }
}

/** Of 100,000. */
const CHANCE = 60_000;

/** The boss stands first in the last camp. */
const bossOf = ({ baseCamp }: CopyLevelRow) =>
  (tables.monsterCampRef?.[baseCamp.at(-1) ?? 0]?.Monstercamp ?? []).slice(0, 1);

/** What may be won beside the certain rewards. */
const luck = ({ row: { showReward = [], SPReward = [] }, context: { random } }: Level): Cost[] =>
  [...showReward, ...SPReward].filter(() => random.hits(CHANCE));

/** The eternal night. The client reports the boss alone: with him the level is won. */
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
      reported: bossOf,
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
