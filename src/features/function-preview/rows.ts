import type { ItemPair } from '#state/public-def/items';

/** What the feature reads of the tables besides what all can see. */
declare module '#features/activities/rows' {
  interface PreviewRow {
    /** When it opens. */
    effectName: string;
    rewards: ItemPair;
    /** The number of a path, as text. */
    animationPath: string;
  }

  interface PreviewPathRow {
    /** Names of nodes below the home screen, each somewhere within the one before. */
    name: string;
  }
}
