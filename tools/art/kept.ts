import { createHash } from 'node:crypto';
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  utimesSync,
  writeFileSync,
} from 'node:fs';

const here = import.meta.dirname;
const cache = `${here}/../../node_modules/.cache/art`;
/** Milliseconds after which files go that nobody has asked for. */
const LIFETIME = 3 * 24 * 3600_000;

type Files = Record<string, Buffer>;

/**
 * Files that take long to make. What was made before is used again while `content` is the same, and `code`: the files
 * of this folder that do the making.
 */
export async function kept(
  code: readonly string[],
  content: unknown,
  make: () => Files | Promise<Files>,
): Promise<Files> {
  const sources = code.map(name => readFileSync(`${here}/${name}.ts`, 'utf8'));
  const key = createHash('sha256')
    .update(JSON.stringify([sources, content]))
    .digest('hex');
  const folder = `${cache}/${key}`;
  if (existsSync(folder)) {
    const now = new Date();
    utimesSync(folder, now, now);
    return Object.fromEntries(readdirSync(folder).map(name => [name, readFileSync(`${folder}/${name}`)]));
  }
  const files = await make();
  const fresh = `${folder}.${process.pid}`;
  mkdirSync(fresh, { recursive: true });
  for (const [name, file] of Object.entries(files)) writeFileSync(`${fresh}/${name}`, file);
  try {
    renameSync(fresh, folder);
  } catch {
    // Another process was faster.
    rmSync(fresh, { recursive: true, force: true });
  }
  clear();
  return files;
}

function clear(): void {
  for (const name of readdirSync(cache)) {
    const { mtimeMs = Date.now() } = statSync(`${cache}/${name}`, { throwIfNoEntry: false }) ?? {};
    if (Date.now() - mtimeMs > LIFETIME) rmSync(`${cache}/${name}`, { recursive: true, force: true });
  }
}
