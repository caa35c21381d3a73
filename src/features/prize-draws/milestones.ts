import { takeReward } from '#features/activities/records';
import type { Track } from '#ui/kit/track';
import { MILESTONE, type MilestoneRow, type PrizeDrawRecord } from './rows';
import { milestonePage } from './rules';

/** Rewards for many draws. The server tells of what has been claimed, which draws the page anew. */
export function showMilestones(
  track: Track,
  actId: number,
  rows: readonly MilestoneRow[],
  record: PrizeDrawRecord,
): void {
  const { page, start } = milestonePage(rows, record);
  const steps = page.map(({ id, times, reward: [reward] }) => ({
    id,
    at: times,
    reward: reward!,
    isClaimed: record.getRewards.includes(id),
  }));
  track.show(record.totalNum, steps, ({ id }) => takeReward(actId, MILESTONE, id), start);
}
