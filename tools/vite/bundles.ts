import { createHash } from 'node:crypto';
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { deserialize, serialize } from 'node:v8';
import type { BundleFiles } from './bundle-writer';

const root = `${import.meta.dirname}/../..`;
const cache = `${root}/node_modules/.cache/bundles`;

/** Milliseconds after which older bundles go. */
const LIFETIME = 10 * 60_000;

/**
 * All bundles of the game. What was built last is used again while nothing that goes into it has changed: the assets,
 * the tools, and the classes that markup is checked against. Faulty assets are left out, so that one view in the making
 * does not keep all others from their tests; `faults` says what is wrong, and no site is built with any.
 */
export async function buildBundles(): Promise<BundleFiles> {
  const kept = `${cache}/${stamp(['assets', 'src', 'tools', 'package-lock.json'])}`;
  if (existsSync(kept)) return deserialize(readFileSync(kept));
  // Only now, as it brings in every component of the game.
  const { assemble } = await import('./assemble');
  const files = await assemble(`${root}/assets`);
  keep(kept, files);
  return files;
}

/** Several test runs may do this at once, so the file appears as a whole, and others stay for a while. */
function keep(path: string, files: BundleFiles): void {
  mkdirSync(cache, { recursive: true });
  const unfinished = `${path}.${process.pid}`;
  writeFileSync(unfinished, serialize(files));
  renameSync(unfinished, path);
  for (const name of readdirSync(cache)) {
    const { mtimeMs } = statSync(join(cache, name), { throwIfNoEntry: false }) ?? { mtimeMs: 0 };
    if (Date.now() - mtimeMs > LIFETIME) rmSync(join(cache, name), { force: true });
  }
}

/** Changes when a file is written, comes or goes. */
function stamp(places: string[]): string {
  const hash = createHash('sha256');
  for (const place of places) {
    const path = `${root}/${place}`;
    if (!existsSync(path)) continue;
    const isFolder = statSync(path).isDirectory();
    const files = isFolder ? readdirSync(path, { recursive: true, encoding: 'utf8' }).sort() : ['.'];
    for (const file of files) {
      if (file.endsWith('.test.ts')) continue;
      const { mtimeMs, size } = statSync(join(path, file));
      hash.update(`${place}/${file} ${mtimeMs} ${size}\n`);
    }
  }
  return hash.digest('hex');
}
