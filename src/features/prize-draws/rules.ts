import type { MilestoneRow, PrizeDrawRecord, PrizeRow } from './rows';

type Choices = PrizeDrawRecord['selectRewards'];

/** What a prize brings; nothing as long as the player has not chosen. */
export const rewardOf = ({ id, reward }: PrizeRow, choices: Choices) =>
  reward.length > 1 ? reward[choices[id] ?? -1] : reward[0];

export const lacksChoice = (prizes: readonly PrizeRow[], { selectRewards }: PrizeDrawRecord): boolean =>
  prizes.some(prize => !rewardOf(prize, selectRewards));

type Progress = Pick<PrizeDrawRecord, 'totalNum' | 'getRewards'>;

export const canClaim = ({ totalNum, getRewards }: Progress, { id, times }: MilestoneRow): boolean =>
  totalNum >= times && !getRewards.includes(id);

/** Milestones that are shown together. */
const PAGE = 5;

/** Where the player is on his way, or further back, where something waits. `start` is the draws before the first one. */
export function milestonePage(
  rows: readonly MilestoneRow[],
  { totalNum, getRewards }: Progress,
): { page: readonly MilestoneRow[]; start: number } {
  const next = rows.findIndex(({ times }) => totalNum <= times);
  const current = next < 0 ? rows.length - 1 : next;
  const waiting = rows.findIndex(({ id }) => !getRewards.includes(id));
  const index = waiting < 0 ? current : Math.min(current, waiting);
  const first = PAGE * Math.floor(index / PAGE);
  return { page: rows.slice(first, first + PAGE), start: rows[first - 1]?.times ?? 0 };
}
