import { setWeight } from '#state/utils';
import { type BoxRow, type QualityRow, qualityWeights } from './rows';

/** How many qualities lists show at least, if there are so many. */
const SHOWN = 9;

/** How likely a box of this level and of the next drops a quality, as fractions. */
interface QualityOdds {
  quality: QualityRow;
  now: number;
  next: number;
}

export function qualityOdds(
  qualities: readonly QualityRow[],
  row: BoxRow,
  next: BoxRow = row,
): QualityOdds[] {
  const [nowRates, nextRates] = [row, next].map(each => setWeight(qualityWeights(each), 3));
  return qualities.map(quality => ({
    quality,
    now: nowRates?.[quality.refId - 1] ?? 0,
    next: nextRates?.[quality.refId - 1] ?? 0,
  }));
}

/** What lists of chances show: all qualities, if those that can drop would fill the list alone. */
export const listedOdds = (odds: readonly QualityOdds[]): readonly QualityOdds[] =>
  odds.filter(({ now }) => now > 0).length < SHOWN ? shownOdds(odds) : odds;

/** Those that can drop, filled up with better ones and then with the next lower ones. */
export function shownOdds(odds: readonly QualityOdds[]): QualityOdds[] {
  const kept = odds.filter(({ now }) => now > 0);
  const first = odds.findIndex(({ now }) => now > 0);
  const last = odds.findLastIndex(({ now }) => now > 0);
  const after = odds.slice(last + 1, last + 1 + Math.max(0, SHOWN - kept.length));
  const missing = Math.max(0, SHOWN - kept.length - after.length);
  const before = first > 0 ? odds.slice(Math.max(0, first - missing), first) : [];
  return [...before, ...kept, ...after];
}
