import type { ItemPair } from '#state/public-def/items';
import type { TFChapterRow } from '../rows';

/** How far somebody has come. Boxes count over all chapters. */
export interface Progress {
  /** The open chapter, and the waves won there. */
  copyLevel: number;
  copyWave: number;
  /** Boxes that have been claimed. */
  waveIndex: number;
}

export const BoxState = { closed: 0, claimable: 1, claimed: 2 } as const;
export type BoxState = (typeof BoxState)[keyof typeof BoxState];

export interface Box {
  number: number;
  chapter: number;
  wave: number;
  rewards: readonly ItemPair[];
  state: BoxState;
}

/** The boxes of all chapters, in their order. A chapter is the position of its row; there may be gaps. */
export function boxesOf(rows: readonly TFChapterRow[], { copyLevel, copyWave, waveIndex }: Progress): Box[] {
  const boxes = rows.flatMap(({ RewardsWave, ...row }, index) =>
    RewardsWave.map((wave, i) => {
      const rewards = [row.Rewards1, row.Rewards2, row.Rewards3][i]!;
      const chapter = index + 1;
      return {
        chapter,
        wave,
        rewards,
        isReached: chapter < copyLevel || (chapter === copyLevel && wave <= copyWave),
      };
    }),
  );
  return boxes.map(({ isReached, ...box }, i) => {
    const { claimable, claimed, closed } = BoxState;
    return { ...box, number: i + 1, state: i < waveIndex ? claimed : isReached ? claimable : closed };
  });
}
