/** Places with the times to their neighbours. */
export type Roads = Readonly<Record<number, Readonly<Record<number, number>>>>;

/** Finds the quickest way. Among equals the one that is found first wins: neighbours go by their ids. */
export class Graph {
  constructor(readonly map: Roads) {}

  /** From the first place to the last, by way of those between; null when there is none. */
  findShortestPath(stops: readonly number[]): number[] | null {
    const [start, ...others] = stops;
    if (start === undefined || others.length === 0) return null;
    const path: number[] = [];
    let from = start;
    for (const to of others) {
      const before = this.findPaths(from, to);
      if (!before) return null;
      path.push(...this.extractShortest(before, to).slice(0, -1));
      from = to;
    }
    return [...path, from];
  }

  /** From where each place is reached; null when the target is not. */
  findPaths(start: number, target: number): Map<number, number> | null {
    const costs = new Map([[start, 0]]);
    const before = new Map<number, number>();
    const waiting = new Map([[0, [start]]]);
    while (waiting.size > 0) {
      const cost = Math.min(...waiting.keys());
      const bucket = waiting.get(cost)!;
      const place = bucket.shift()!;
      if (bucket.length === 0) waiting.delete(cost);
      const near = Object.entries(this.map[place] ?? {}).map(([id, time]) => [Number(id), time] as const);
      for (const [next, time] of near.sort(([a], [b]) => a - b)) {
        const total = time + cost;
        if ((costs.get(next) ?? Number.POSITIVE_INFINITY) <= total) continue;
        costs.set(next, total);
        before.set(next, place);
        waiting.set(total, [...(waiting.get(total) ?? []), next]);
      }
    }
    return costs.has(target) ? before : null;
  }

  extractShortest(before: ReadonlyMap<number, number>, target: number): number[] {
    const path = [target];
    for (let place = before.get(target); place !== undefined; place = before.get(place)) path.push(place);
    return path.reverse();
  }
}
