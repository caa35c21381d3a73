import type { Configuration } from './configuration';

type Row = { refId?: number; taskid?: number };

const idOf = ({ refId, taskid }: Row) => refId ?? taskid;

/** Rows of one table that lie together, as `itemRef.pets`: the table, and what tells them from its other rows. */
type Part = readonly [name: string, rows: object];

/**
 * What a file of a `data` folder holds: a table or a part of one, named as the file; or in `rows.json`, by the names of
 * the tables, all rows that a feature adds to those that many share.
 */
export function partsIn(path: string, content: object): Part[] {
  const [, feature, name] = /([^/]+)\/data\/([^/]+)\.json$/.exec(path)!;
  if (name !== 'rows') return [[name!, content]];
  return Object.entries(content).map(([key, rows]) => [`${key}.${feature}`, rows]);
}

const joined = (known: object | undefined, table: object): object =>
  Array.isArray(table) ? [...((known as object[] | undefined) ?? []), ...table] : { ...known, ...table };

/**
 * All tables, from the files of the `data` folders. The parts of a table follow each other in the order of their names,
 * but tasks and rows with a `refId` come in the order of their ids, whichever feature brings them. Tables that are records
 * join by their keys.
 */
export function joinTables(files: readonly (readonly [path: string, content: object])[]): Configuration {
  const parts = files.flatMap(([path, content]) => partsIn(path, content));
  parts.sort(([a], [b]) => (a === b ? 0 : a < b ? -1 : 1));
  const tables: Record<string, object> = {};
  for (const [part, content] of parts) {
    const name = part.split('.')[0]!;
    const isFirst = !(name in tables);
    tables[name] = joined(tables[name], content);
    const rows = tables[name] as Row[];
    if (!isFirst && Array.isArray(rows) && rows[0] && idOf(rows[0]) !== undefined)
      rows.sort((a, b) => idOf(a)! - idOf(b)!);
  }
  return tables as unknown as Configuration;
}
