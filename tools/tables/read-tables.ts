import { readFileSync } from 'node:fs';
import type { Configuration } from '#state/tables/configuration';
import { joinTables } from '#state/tables/join-tables';
import { tableFiles } from '../asset-files.mjs';

/** All tables, each under the name of its file. */
export function readTables(): Configuration {
  return joinTables(tableFiles().map(({ name, file }) => [name, JSON.parse(readFileSync(file, 'utf8'))]));
}
