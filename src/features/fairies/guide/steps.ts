/** Steps of the guide, in the order in which the player passes them. */
export const GuideTFGameId = {
  Tab: 1,
  Enter: 3,
  Start: 4,
  DragOn: 5,
  ElfIntro: 6,
  Refresh: 7,
  Merge: 8,
  AllElfOn: 9,
  TermSelect: 10,
  DragTileOn: 11,
} as const;
export type GuideTFGameId = (typeof GuideTFGameId)[keyof typeof GuideTFGameId];

const order: readonly number[] = [0, ...Object.values(GuideTFGameId)];

/** The step that comes next for somebody who has passed this one; nothing after the last. */
export const stepAfter = (passed: number): number | undefined => order.find(step => step > passed);
