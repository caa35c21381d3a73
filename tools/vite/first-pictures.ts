import { readFileSync } from 'node:fs';
import type { AssetKind, AssetRef } from '#engine/prefab-data';
import type { Configuration } from '#state/tables/configuration';
import { homeFiles } from '../asset-files.mjs';

type Shown = { kind: AssetKind; bundle: string; path: string };

/** `home.json` of a feature: what it shows on the home screen, beside what the markup of that names. */
interface AtHome {
  /** Windows that open there again and again. */
  prefabs?: string[];
  /** Folders of models, such as "model/pet": people have them with them. */
  models?: string[];
  /** Pictures, or folders of them. */
  pictures?: string[];
  /** Fields that name pictures, by table. */
  tables?: Record<string, string[]>;
  /** What is heard in the first fight. */
  sounds?: string[];
}

const all = (): AtHome[] => homeFiles().map(file => JSON.parse(readFileSync(file, 'utf8')));

/** Sounds that come with the home screen. */
export const firstSounds = (): string[] => all().flatMap(({ sounds = [] }) => sounds);

/** The screens that every start leads through. */
const SCREENS: Shown[] = [
  { kind: 'prefab', bundle: 'main', path: 'mainScene' },
  { kind: 'prefab', bundle: 'home-scene', path: 'homeView' },
];

/** For those of models and tables. */
const SHARED = 'resources';

/** What there is in the bundle "resources". */
interface Shared {
  models: readonly string[];
  pictures: readonly string[];
  tables: Configuration;
}

/** Frames that are seen soon after the start, as "bundle/path". `needsOf` tells what an asset refers to. */
export function firstFrames(
  { models, pictures, tables }: Shared,
  needsOf: (asset: Shown) => AssetRef[],
): Set<string> {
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
  for (const own of all()) {
    for (const path of own.prefabs ?? []) visit({ kind: 'prefab', bundle: SHARED, path });
    for (const path of within(models, own.models)) visit({ kind: 'model', bundle: SHARED, path });
    for (const path of [...within(pictures, own.pictures), ...picturesOf(tables, own.tables)])
      frames.add(`${SHARED}/${path}`);
  }
  return frames;
}

const within = (paths: readonly string[], folders: readonly string[] = []) =>
  paths.filter(path => folders.some(folder => `${path}/`.startsWith(`${folder}/`)));

function picturesOf(tables: Configuration, fields: AtHome['tables'] = {}): unknown[] {
  return Object.entries(fields).flatMap(([table, names]) =>
    Object.values((tables as unknown as Record<string, object>)[table] ?? {}).flatMap(row =>
      names.map(name => row[name]),
    ),
  );
}
