import type { OnlineDrawRow } from './sys-online-rewards';

export interface DrawRecord {
  /** Spins of today. */
  rewardNum?: number;
  /** When the last one was, in server seconds. */
  rewardTime?: number;
}

/** What is left of today, and how long the wheel still rests. */
export function drawsLeft(
  { extractionCost, extractionCostAd, extractionCd }: OnlineDrawRow,
  { rewardNum = 0, rewardTime = 0 }: DrawRecord,
  now: number,
) {
  const free = Math.max(0, extractionCost - rewardNum);
  /** With those for a video. */
  const all = Math.max(0, extractionCost + extractionCostAd - rewardNum);
  const rest = all > 0 ? Math.max(0, extractionCd - Math.max(0, now - rewardTime)) : 0;
  return { free, all, rest };
}
