import type { Configuration } from './configuration';

/**
 * The tables by the names of their files. A table can lie in several: the rows of `itemRef.pets` follow those of
 * `itemRef`, so that computed rows keep out of what is written by hand.
 */
export function joinTables(files: readonly (readonly [name: string, table: object])[]): Configuration {
  const tables: Record<string, object> = {};
  for (const [file, table] of files) {
    const name = file.split('.')[0]!;
    const known = tables[name];
    tables[name] = Array.isArray(known) ? [...known, ...(table as object[])] : table;
  }
  return tables as unknown as Configuration;
}
