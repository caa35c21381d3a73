import { execFile } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, statSync } from 'node:fs';
import { utimes } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { promisify } from 'node:util';
import { deserialize } from 'node:v8';
import { writeViewClasses } from '../view-classes.mjs';
import type { BundleFiles } from './bundle-writer';

const root = resolve(import.meta.dirname, '../..');
const cache = `${root}/node_modules/.cache/bundles`;
const maker = `${import.meta.dirname}/make-bundles.mjs`;

const PINNED = 'PINNED_BUNDLES';

const NOT_IN_THEM = /\.(test|d)\.ts$|[\\/](tests|testing)[\\/]/;

/** Milliseconds after their last use until bundles go. */
const LIFETIME = 10 * 60_000;
/** Milliseconds between two signs of life of the process that makes the bundles, and after which it must have died. */
const SIGN = 2000;
const PATIENCE = 60_000;

/**
 * All bundles of the game. What was built last is used again while nothing has changed that may go into it: the assets,
 * the tools, and the classes that markup is checked against; `make-bundles.mjs` looks closer. Faulty assets are left out,
 * so that one view in the making does not keep all others from their tests; `faults` says what is wrong, and no site is
 * built with any.
 */
export async function buildBundles(): Promise<BundleFiles> {
  const kept = `${cache}/${process.env[PINNED] ?? bundleStamp()}`;
  mkdirSync(cache, { recursive: true });
  for (;;) {
    const bundles = await read(kept);
    if (bundles) return bundles;
    await makeOrWait(kept);
  }
}

/** Nothing where there are none, or none any more: what was not used for a while goes. */
async function read(kept: string): Promise<BundleFiles | undefined> {
  try {
    await touch(kept);
    return deserialize(readFileSync(kept));
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return undefined;
    throw error;
  }
}

function touch(path: string): Promise<void> {
  const now = new Date();
  return utimes(path, now, now);
}

/** All files of a test run get the same bundles, whatever is edited meanwhile. */
export function pinBundles(): void {
  process.env[PINNED] = bundleStamp();
}

const bundleStamp = () => stamp(['assets', 'src', 'tools', 'package-lock.json']);

/** Those that players get: without the examples for the kit. */
export async function shippedBundles(): Promise<BundleFiles> {
  const { texts, binaries, ...others } = await buildBundles();
  const shipped = <File>(files: Record<string, File>) =>
    Object.fromEntries(Object.entries(files).filter(([file]) => !file.startsWith('samples/')));
  return { texts: shipped(texts), binaries: shipped(binaries), ...others };
}

/** Of several test runs that need the same bundles, one makes them. */
async function makeOrWait(kept: string): Promise<void> {
  const lock = `${kept}.lock`;
  try {
    mkdirSync(lock);
  } catch {
    await setTimeout(50);
    const since = statSync(lock, { throwIfNoEntry: false })?.mtimeMs ?? Date.now();
    if (Date.now() - since > PATIENCE) rmSync(lock, { recursive: true, force: true });
    return;
  }
  const signs = setInterval(() => touch(lock).catch(() => {}), SIGN);
  try {
    if (!existsSync(kept)) {
      writeViewClasses();
      await promisify(execFile)(process.execPath, [maker, kept]);
    }
    clear();
  } finally {
    clearInterval(signs);
    rmSync(lock, { recursive: true, force: true });
  }
}

/** Others may still read what has just been replaced. */
function clear(): void {
  for (const name of readdirSync(cache)) {
    const { mtimeMs } = statSync(join(cache, name), { throwIfNoEntry: false }) ?? { mtimeMs: 0 };
    if (Date.now() - mtimeMs > LIFETIME) rmSync(join(cache, name), { recursive: true, force: true });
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
      if (NOT_IN_THEM.test(file)) continue;
      // The file may be deleted at this moment.
      const { mtimeMs, size } = statSync(join(path, file), { throwIfNoEntry: false }) ?? {};
      hash.update(`${place}/${file} ${mtimeMs} ${size}\n`);
    }
  }
  return hash.digest('hex');
}
