import { CCError } from '#startup/cc-log';
import type { Configuration } from './tables/configuration';
import { ConfigurationLoader } from './tables/configuration-loader';
import { tableOrder } from './tables/order';
import { optionalColumns, ownColumns } from './tables/own-columns';
import { changeRows, type Row } from './tables/table-rows';

interface Accessor {
  new (configuration: Configuration): object;
  /** Lists whose rows it finds by their positions. All others lose rows that are null. */
  readonly byPosition?: readonly (keyof Configuration)[];
}

/** The configuration tables, read through one accessor for each feature. Filled once; a restart keeps it. */
export class SysData extends ConfigurationLoader {
  #plugged = new Map<string, Accessor>();
  #isFilled = false;

  get isFilled(): boolean {
    return this.#isFilled;
  }

  plug(name: string, accessor: Accessor): void {
    this.#plugged.set(name, accessor);
  }

  /** Throws without careers: those tables are of another version. What else is missing leaves only its feature empty. */
  init(configuration: Configuration): void {
    const tables = this.#complete(configuration);
    const built: Record<string, object> = {};
    for (const name of new Set([...tableOrder, ...this.#plugged.keys()])) {
      const Accessor = this.#plugged.get(name);
      if (Accessor) built[name] = name === 'sysHero' ? new Accessor(tables) : build(name, Accessor, tables);
    }
    Object.assign(this, built);
    this.#isFilled = true;
  }

  /** Copies of the tables, with something in all columns that the real ones may call otherwise. */
  #complete(configuration: Configuration): Configuration {
    const byPosition = new Set<string>([...this.#plugged.values()].flatMap(each => each.byPosition ?? []));
    const tables = Object.entries(configuration).map(([name, table]: [string, object | null]) => {
      const defaults = ownColumns[name];
      const complete = (row: Row) => {
        const filled = filledCells(row, optionalColumns[name]);
        return defaults ? { ...defaults, ...filled } : filled;
      };
      const rows = table && changeRows(table, complete);
      if (!rows || !Object.values(rows).includes(null)) return [name, rows];
      if (!Array.isArray(rows)) return [name, withoutNull(rows)];
      return [name, byPosition.has(name) ? withGaps(rows) : rows.filter(row => row !== null)];
    });
    return Object.fromEntries(tables);
  }

  isPlugged(name: string): boolean {
    return this.#plugged.has(name);
  }
}

/** The real tables may fill in each cell. What is null, or empty where a row needs no value, counts as left out. */
function filledCells(row: Row, optional: readonly string[] = []): Row {
  const isEmpty = ([column, value]: [string, unknown]) =>
    value === null || (optional.includes(column) && (value as { length?: number } | undefined)?.length === 0);
  const cells = Object.entries(row);
  return cells.some(isEmpty) ? Object.fromEntries(cells.filter(cell => !isEmpty(cell))) : row;
}

/** Most methods of lists pass over gaps; `find` and `for` don't. */
function withGaps(rows: readonly unknown[]): unknown[] {
  const list: unknown[] = [];
  list.length = rows.length;
  for (const [i, row] of rows.entries()) if (row !== null) list[i] = row;
  return list;
}

const withoutNull = (rows: object): object =>
  Object.fromEntries(Object.entries(rows).filter(([, row]) => row !== null));

function build(name: string, Accessor: Accessor, tables: Configuration): object {
  try {
    return new Accessor(orEmpty(tables));
  } catch (error) {
    CCError('读取表格失败:', name, error);
    return new Accessor(orEmpty({} as Configuration));
  }
}

/** Tables that are missing are empty lists, also where a record is expected. */
const orEmpty = (tables: Configuration): Configuration =>
  new Proxy(tables, { get: (known, name) => Reflect.get(known, name) ?? [] });

export const sysData = new SysData();
