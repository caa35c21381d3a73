/** Where something stands in a markup file; lines and columns from 1. */
export interface Place {
  file: string;
  line: number;
  column: number;
}

/** What is wrong in a run, so that all of it can be told at once. */
export class Problems {
  readonly list: { at: Place; text: string }[] = [];

  add(at: Place, text: string): void {
    this.list.push({ at, text });
  }

  /** `what` is the kind of thing that `name` should have been one of. */
  addUnknown(at: Place, what: string, name: string, known: Iterable<string>): void {
    const near = nearest(name, known);
    this.add(at, `unknown ${what} "${name}"${near ? `; did you mean "${near}"?` : ''}`);
  }

  /** One line each, in the form that editors and terminals make links of. */
  lines(): string[] {
    const byPlace = (a: Place, b: Place) =>
      a.file.localeCompare(b.file) || a.line - b.line || a.column - b.column;
    const sorted = this.list.toSorted((a, b) => byPlace(a.at, b.at));
    return [...new Set(sorted.map(({ at, text }) => `${at.file}:${at.line}:${at.column} ${text}`))];
  }
}

/** The known name that takes the fewest changes to reach. */
export function nearest(name: string, known: Iterable<string>): string | undefined {
  let best: string | undefined;
  let least = Number.POSITIVE_INFINITY;
  for (const other of known) {
    const within = name.length > 2 && other.toLowerCase().includes(name.toLowerCase());
    const changes = distance(name.toLowerCase(), other.toLowerCase()) - (within ? name.length : 0);
    if (changes >= least) continue;
    best = other;
    least = changes;
  }
  return best;
}

function distance(a: string, b: string): number {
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
