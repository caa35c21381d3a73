import { createHash } from 'node:crypto';
import { strToU8, zipSync } from 'fflate';
import type { Configuration } from '#state/tables/configuration';

/** So that equal tables make equal archives. */
const DATE = new Date(2000, 0, 1);

/**
 * The configuration as the mini-game hosts fetch it, by its paths on the resource server: an archive whose name changes
 * with its content, and the file that names it for a version of the client.
 */
export function buildArchive(tables: Configuration, version: string): Record<string, Uint8Array> {
  const text = strToU8(JSON.stringify(tables));
  const name = `${createHash('sha256').update(text).digest('hex').slice(0, 12)}.zip`;
  return {
    [`conf/${version}.json`]: strToU8(JSON.stringify({ data: name })),
    [`data/${name}`]: zipSync({ 'data.json': text }, { level: 9, mtime: DATE }),
  };
}
