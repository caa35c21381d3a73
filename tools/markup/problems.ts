import { nearest } from '../nearest';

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
