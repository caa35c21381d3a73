import type { Configuration } from './configuration';

const joined = (known: object | undefined, table: object): object =>
  Array.isArray(table) ? [...((known as object[] | undefined) ?? []), ...table] : { ...known, ...table };

/**
 * The tables by the names of their files. A table can lie in several: the rows of `itemRef.pets` follow those of
 * `itemRef`, so that computed rows keep out of what is written by hand. Tables that are records join by their keys.
 */
export function joinTables(files: readonly (readonly [name: string, table: object])[]): Configuration {
  const tables: Record<string, object> = {};
  for (const [file, table] of files) {
    const name = file.split('.')[0]!;
    tables[name] = joined(tables[name], table);
  }
  return tables as unknown as Configuration;
}
