import type { Configuration } from './configuration';

type Row = { refId?: number };

const joined = (known: object | undefined, table: object): object =>
  Array.isArray(table) ? [...((known as object[] | undefined) ?? []), ...table] : { ...known, ...table };

/**
 * The tables by the names of their files. A table can lie in several: the rows of `itemRef.pets` follow those of
 * `itemRef`, so that computed rows keep out of what is written by hand. Rows with a `refId` come in its order, whichever
 * feature brings them. Tables that are records join by their keys.
 */
export function joinTables(files: readonly (readonly [name: string, table: object])[]): Configuration {
  const tables: Record<string, object> = {};
  for (const [file, table] of files) {
    const name = file.split('.')[0]!;
    const isPart = name in tables;
    tables[name] = joined(tables[name], table);
    const rows = tables[name] as Row[];
    if (isPart && Array.isArray(rows) && rows[0]?.refId !== undefined)
      rows.sort((a, b) => a.refId! - b.refId!);
  }
  return tables as unknown as Configuration;
}
