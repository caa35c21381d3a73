/*
 * Turns the program's scripts and the files of the bundles into one map from path to content,
 * ready to be written for a host. Texts are compressed first, since `divide` must count the bytes
 * that are shipped. Its parts then decide the folder of each file, and those that landed outside
 * the part of their own bundle are noted in the file at `PLACES`. The two JSON files for the
 * host's tools come last.
 */
import { gzipSync } from 'node:zlib';
import { INSTALLED, PACKED, PARTS, PLACES } from '#host/program-files';
import { settings } from '#settings';
import type { BundleFiles } from '../vite/bundle-writer';
import { divide } from './divide';

export type MiniGameHost = keyof typeof settings.packages;

/** All files of a package in the form that the host's tools open, by path. */
export function packageFiles(
  host: MiniGameHost,
  code: ReadonlyMap<string, string>,
  { texts, binaries, first }: Omit<BundleFiles, 'faults'>,
): Map<string, Buffer> {
  const { appId, ...limits } = settings.packages[host];
  const bundles = new Map<string, Buffer>([
    ...Object.entries(texts).map(([file, text]) => [file + PACKED, gzipSync(text)] as const),
    ...Object.entries(binaries),
  ]);
  const sizes = Object.fromEntries(Array.from(bundles, ([file, content]) => [file, content.length]));
  // Texts have got a longer name above, and `divide` compares whole names, so those that come
  // first must be named alike.
  const comesFirst = first.map(file => (file in texts ? file + PACKED : file));
  const parts = divide(sizes, codeSizes(code), limits, comesFirst);

  const files = new Map<string, Buffer>();
  const addJson = (path: string, content: unknown) =>
    files.set(path, Buffer.from(`${JSON.stringify(content, null, 2)}\n`));
  const places: Record<string, string> = {};
  for (const [part, names] of parts) {
    for (const name of names) {
      const slash = name.indexOf('/');
      files.set(`${PARTS}/${part}${name.slice(slash)}`, bundles.get(name)!);
      // Only moved files are listed: `resources/a.png` in the part `resources_2` gives an entry,
      // in `resources` it gives none.
      if (name.slice(0, slash) !== part) places[name] = part;
    }
    // The hosts want a script in each part.
    if (part !== INSTALLED) files.set(`${PARTS}/${part}/game.js`, Buffer.from('// Only data.\n'));
  }
  // After the loop above, so that a part with code of its own gets its real `game.js` in place of
  // the one without content.
  for (const [path, script] of code) files.set(path, Buffer.from(script));
  files.set(PLACES, gzipSync(JSON.stringify(places)));

  const subpackages = [...parts.keys()]
    .filter(part => part !== INSTALLED)
    .map(part => ({ name: part, root: `${PARTS}/${part}/` }));
  addJson('game.json', { deviceOrientation: 'portrait', showStatusBar: false, subpackages });
  addJson('project.config.json', {
    appid: appId,
    projectname: settings.sdkConfig[host].game_name,
    compileType: 'game',
    // The script is as small as it gets, and the hosts' tools would take long over it.
    setting: { urlCheck: true, es6: false, minified: false, postcss: false },
  });
  return files;
}

/** By part. */
function codeSizes(code: ReadonlyMap<string, string>): Record<string, number> {
  const sizes: Record<string, number> = {};
  for (const [path, script] of code) {
    // The part is the second piece of the path, so `PARTS` has to be a single folder name. Scripts
    // outside it count towards the main package.
    const part = path.startsWith(`${PARTS}/`) ? path.split('/')[1]! : INSTALLED;
    sizes[part] = (sizes[part] ?? 0) + Buffer.byteLength(script);
  }
  return sizes;
}
