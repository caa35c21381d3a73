import type { StrengthenRow } from '../rows';

/** How many stones of the two kinds a strengthening takes. The weaker ones go first. */

/** Of both kinds: how many the player has, or how many he spends. */
export type Stones = readonly [weak: number, strong: number];

const spent = (most: number, held: number) => Math.min(held, Math.max(1, most));

/** As few as reach the experience, or all when they do not. */
export function stonesFor(need: number, held: Stones, worth: Stones): Stones {
  const weak = spent(Math.ceil(need / worth[0]), held[0]);
  const left = need - weak * worth[0];
  return weak > 0 && left <= 0 ? [weak, 0] : [weak, spent(Math.ceil(left / worth[1]), held[1])];
}

/** As few as surpass it: the last one may be too much. */
export function stonesBeyond(need: number, held: Stones, worth: Stones): Stones {
  const weak = spent(Math.floor(need / worth[0]) + 1, held[0]);
  const left = need - weak * worth[0];
  return left < 0 ? [weak, 0] : [weak, spent(Math.floor(left / worth[1]) + 1, held[1])];
}

/** A position that can still rise. */
export interface Candidate {
  pos: number;
  level: number;
  exp: number;
}

/**
 * Raises each position by one level at most, the lowest first, as far as the stones reach. What does not lift a position
 * a whole level still goes into it; that one stands first, since the player is shown what the last one has gained.
 */
export function planForAll(
  candidates: readonly Candidate[],
  held: Stones,
  worth: Stones,
  rowOf: (level: number) => Pick<StrengthenRow, 'exp'> | undefined,
): { pos: number; stones: Stones }[] {
  const queue = candidates.toSorted((a, b) => a.level - b.level || a.pos - b.pos);
  let [weak, strong] = held;
  const plan: { pos: number; stones: Stones }[] = [];
  for (const { pos, level, exp } of queue) {
    const next = rowOf(level + 1);
    // Another that has just been raised can be the lowest by now.
    const isBehind = (raised: Candidate) =>
      raised.level + 1 < level || (raised.level + 1 === level && raised.pos < pos);
    if (!next || weak + strong <= 0 || queue.slice(0, plan.length).some(isBehind)) break;
    const stones = stonesFor(next.exp - exp, [weak, strong], worth);
    weak -= stones[0];
    strong -= stones[1];
    const isLifted = stones[0] * worth[0] + stones[1] * worth[1] >= next.exp - exp;
    if (isLifted) plan.push({ pos, stones });
    else plan.unshift({ pos, stones });
  }
  return plan;
}
