/*
 * Builds the scripts and the bundles once, then makes and writes the package of each host in the
 * settings from them.
 */
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { settings } from '#settings';
import { shippedBundles } from '../vite/bundles';
import { buildCode } from './code';
import { type MiniGameHost, packageFiles } from './package-files';

/** Writes the game for every mini-game host, each into a folder that its tools open. */
export async function writePackages(folder: string): Promise<void> {
  const [code, bundles] = await Promise.all([buildCode(), shippedBundles()]);
  for (const host of Object.keys(settings.packages) as MiniGameHost[]) {
    const files = packageFiles(host, code, bundles);
    // Files of an earlier build would otherwise stay in the package. It comes after
    // `packageFiles`, so a package that is refused leaves the old folder as it was.
    rmSync(join(folder, host), { recursive: true, force: true });
    for (const [path, content] of files) {
      const target = join(folder, host, path);
      mkdirSync(dirname(target), { recursive: true });
      writeFileSync(target, content);
    }
  }
}
