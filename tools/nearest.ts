/** The known name that takes the fewest changes to reach. */
export function nearest(name: string, known: Iterable<string>): string | undefined {
  let best: string | undefined;
  let least = Number.POSITIVE_INFINITY;
  for (const other of known) {
    // A name found whole inside another gets its length taken off: "hero" against "superhero"
    // makes 5 - 4 = 1. Names of one or two letters get no such bonus.
    const within = name.length > 2 && other.toLowerCase().includes(name.toLowerCase());
    const changes = distance(name.toLowerCase(), other.toLowerCase()) - (within ? name.length : 0);
    // On a tie the earlier one stays.
    if (changes >= least) continue;
    best = other;
    least = changes;
  }
  return best;
}

function distance(a: string, b: string): number {
  // `row[j]` is the cost of turning the letters of `a` passed so far into the first `j` of `b`.
  let row = Array.from({ length: b.length + 1 }, (_, i) => i);
  for (let i = 1; i <= a.length; i++) {
    const next = [i];
    for (let j = 1; j <= b.length; j++) {
      const changed = row[j - 1]! + (a[i - 1] === b[j - 1] ? 0 : 1);
      next.push(Math.min(row[j]! + 1, next[j - 1]! + 1, changed));
    }
    row = next;
  }
  return row[b.length]!;
}
