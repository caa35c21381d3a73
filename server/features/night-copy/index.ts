import type { CopyLevelRow } from '#features/copies/rows';
import type { Level } from '#server/copies';
import type { Feature } from '#server/feature';
import type { Cost } from '#server/items';
import { tables } from '#server/tables';
import { CopyType } from '#state/public-def/copies';

declare module '#server/players' {
  interface Player {
    /** What special monsters let fall in the level of the night copy that he is in. */
    nightDrops?: Cost[];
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
      enter(level) {
        level.player.nightDrops = luck(level);
        return { fightDrops: level.player.nightDrops.map(([itemId, amount]) => ({ itemId, amount })) };
      },
      reported: bossOf,
      rewards: (level, { isSweep }) => [
        ...level.row.award,
        ...(isSweep ? luck(level) : (level.player.nightDrops ?? [])),
      ],
    },
  },
} satisfies Feature;
