import type { AssetKind, AssetRef } from '#engine/prefab-data';

type Shown = { kind: AssetKind; bundle: string; path: string };

/** The screens that every start leads through. */
const SCREENS: Shown[] = [
  { kind: 'prefab', bundle: 'main', path: 'mainScene' },
  { kind: 'prefab', bundle: 'home-scene', path: 'homeView' },
];

/** On the home screen stand the hero and others like him. */
const PEOPLE = /^model\/(hero|weapon)\//;

/**
 * Frames that are seen soon after the start, as "bundle/path". `needsOf` tells what an asset refers to; `models` are
 * those of the bundle "resources".
 */
export function firstFrames(models: readonly string[], needsOf: (asset: Shown) => AssetRef[]): Set<string> {
  const frames = new Set<string>();
  const seen = new Set<string>();
  const visit = (asset: Shown) => {
    const name = `${asset.bundle}/${asset.path}`;
    if (asset.kind === 'frame') frames.add(name);
    else if (!seen.has(`${asset.kind}:${name}`)) {
      seen.add(`${asset.kind}:${name}`);
      for (const need of needsOf(asset)) visit({ bundle: asset.bundle, ...need });
    }
  };
  for (const screen of SCREENS) visit(screen);
  for (const path of models) if (PEOPLE.test(path)) visit({ kind: 'model', bundle: 'resources', path });
  return frames;
}
