import { readFileSync } from 'node:fs';
import type { Configuration } from '#state/tables/configuration';
import { joinTables } from '#state/tables/join-tables';
import { tableFiles } from '../asset-files.mjs';

/** All tables, each under its name. */
export function readTables(): Configuration {
  return joinTables(tableFiles().map(file => [file, JSON.parse(readFileSync(file, 'utf8'))]));
}

let text = '';

/** For tests, each of which begins with tables that it may change: what was read once, as a new copy. */
export function copyTables(): Configuration {
  text ||= JSON.stringify(readTables());
  return JSON.parse(text);
}
