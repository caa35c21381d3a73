import type { ReplyOf } from '#messages/routes';

/** What a reply says of boxes that were opened. */
export type OpenedBoxes = ReplyOf<'connector.equipHandler.openBoxMulti'>;

/** What opened several boxes at once. */
export const OpenedBy = { absence: 1, luckyBag: 2 } as const;

export const openedByText = (kind: number): string =>
  kind === OpenedBy.absence ? '离线期间，已自动开启' : '开启幸运福袋，消耗';

export function amountWon({ rewards = [] }: OpenedBoxes, itemId: number): number {
  return rewards.reduce((sum, won) => sum + (won.itemId === itemId ? (won.amount ?? 0) : 0), 0);
}
