import { readdirSync, readFileSync } from 'node:fs';
import type { Configuration } from '#state/tables/configuration';
import { joinTables } from '#state/tables/join-tables';

const folder = `${import.meta.dirname}/../../assets/data`;

/** All tables of `assets/data`, each under the name of its file. */
export function readTables(): Configuration {
  const files = readdirSync(folder).filter(file => file.endsWith('.json'));
  return joinTables(
    files
      .map(file => file.slice(0, -'.json'.length))
      .sort()
      .map(name => [name, JSON.parse(readFileSync(`${folder}/${name}.json`, 'utf8'))]),
  );
}
