/*
 * Holds the fishing tables and answers lookups in them. The constructor turns the fish rows into a
 * map by id once, where a later row with the same id would replace an earlier one; the other
 * tables are kept as passed and searched row by row.
 */
import type { Configuration } from '#state/tables/configuration';
import { checkMutilTask } from '#state/tables/task-conditions';
import { BookType, type FishBookRow, type FishEventRow, type FishingParameters, type FishRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysFishing: SysFishing;
  }
}

const KILO = 1000;

export class SysFishing {
  readonly fishParameter: FishingParameters;
  /** By their items. */
  readonly fish: ReadonlyMap<number, FishRow>;
  readonly fishBook: readonly FishBookRow[];
  readonly fishEvent: readonly FishEventRow[];

  constructor(tables: Configuration) {
    this.fishParameter = tables.fishParameterRef;
    this.fish = new Map(tables.fishRef.map(row => [row.id, row]));
    this.fishBook = tables.fishBookRef;
    this.fishEvent = tables.fishEventRef;
  }

  /** Without a kind, the fish of all kinds by their kind. */
  getFishByType(type: number): FishRow[];
  getFishByType(type?: null): Record<number, FishRow[]>;
  getFishByType(type: number | null = null): FishRow[] | Record<number, FishRow[]> {
    const all = [...this.fish.values()];
    // Compared with null rather than tested for truth, so that a kind of 0 would still filter.
    if (type !== null) return all.filter(row => row.type === type);
    const kinds: Record<number, FishRow[]> = {};
    for (const row of all) kinds[row.type] = [...(kinds[row.type] ?? []), row];
    return kinds;
  }

  getFishEvent(id: number): FishEventRow | undefined {
    return this.fishEvent.find(row => row.id === id);
  }

  getFishBook(id: number): FishBookRow | undefined {
    return this.fishBook.find(row => row.id === id);
  }

  getActivityFishBooks(onlyShown = false): FishBookRow[] {
    return this.fishBook.filter(
      ({ type, hiddenIcon }) =>
        type === BookType.Activity && (!onlyShown || !hiddenIcon?.length || checkMutilTask(hiddenIcon)),
    );
  }

  /** Those that the book of fish lists. */
  getShownFishBooks(type: BookType): FishBookRow[] {
    return type === BookType.Activity
      ? this.getActivityFishBooks(true)
      : this.fishBook.filter(row => row.type === type);
  }

  txtWeightUnit(grams: number): string {
    // Keeps at most two decimals: 1234 grams become 123.4, rounded 123, and so 1.23kg, while 999
    // still reads 999g.
    return grams < KILO ? `${grams}g` : `${Math.round(grams / 10) / 100}kg`;
  }
}
