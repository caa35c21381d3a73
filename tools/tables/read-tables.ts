import { readdirSync, readFileSync } from 'node:fs';
import type { Configuration } from '#state/tables/configuration';

const folder = `${import.meta.dirname}/../../assets/data`;

/** All tables of `assets/data`, each under the name of its file. */
export function readTables(): Configuration {
  const files = readdirSync(folder).filter(file => file.endsWith('.json'));
  const tables = files
    .sort()
    .map(file => [file.slice(0, -'.json'.length), JSON.parse(readFileSync(`${folder}/${file}`, 'utf8'))]);
  return Object.fromEntries(tables);
}
