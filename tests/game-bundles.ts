import { onTestFailed } from 'vitest';
import { type BundleSource, memorySource } from '#engine/bundle-source';
import { buildBundles } from '../tools/vite/bundles';

let assetFaults: readonly string[] = [];

/** The bundles of the game, without those assets in which something is wrong. */
export async function gameBundles(): Promise<BundleSource> {
  const { texts, faults } = await buildBundles();
  assetFaults = faults;
  return memorySource(texts);
}

/** Should this test fail, its message names the assets that were left out: they may be what it has missed. */
export function nameAssetFaults(): void {
  onTestFailed(({ task }) => {
    for (const error of task.result?.errors ?? []) error.message = [error.message, ...assetFaults].join('\n');
  });
}
