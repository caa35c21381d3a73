// Where the files of the bundles lie: those that all share in `assets`, those of a feature in its own folder. Plain
// JavaScript without packages, since a fresh machine has none yet.
import { existsSync, readdirSync } from 'node:fs';
import { resolve } from 'node:path';

const root = resolve(import.meta.dirname, '..');

/** @returns {string[]} */
const filesIn = (folder, ending) =>
  existsSync(folder)
    ? readdirSync(folder, { recursive: true, encoding: 'utf8' })
        .map(name => name.replaceAll('\\', '/'))
        .filter(name => name.endsWith(ending))
    : [];

/** Each feature's folder with the given name, such as `src/features/bag/view`. */
const foldersOf = name =>
  readdirSync(`${root}/src/features`).map(feature => `${root}/src/features/${feature}/${name}`);

/**
 * Files with the ending, by their bundle and their path in it. `view` in a feature's folder belongs to the bundle
 * "resources", and `bundles` there has a folder for each bundle, as `assets` does.
 *
 * @returns {{ file: string, bundle: string, path: string }[]}
 */
export function assetFiles(ending) {
  const ofBundles = [`${root}/assets`, ...foldersOf('bundles')].flatMap(folder =>
    filesIn(folder, ending).map(name => {
      const [bundle = '', ...path] = name.split('/');
      return { file: `${folder}/${name}`, bundle, path: path.join('/') };
    }),
  );
  const views = foldersOf('view').flatMap(folder =>
    filesIn(folder, ending).map(name => ({
      file: `${folder}/${name}`,
      bundle: 'resources',
      path: `view/${name}`,
    })),
  );
  const keyOf = ({ bundle, path }) => `${bundle}/${path}`;
  return [...ofBundles, ...views].sort((a, b) => (keyOf(a) < keyOf(b) ? -1 : 1));
}

/** Files of tables; `partsIn` of `src/state/tables/join-tables.ts` tells what lies in one. */
export const tableFiles = () =>
  [`${root}/assets/data`, ...foldersOf('data')].flatMap(folder =>
    filesIn(folder, '.json').map(name => `${folder}/${name}`),
  );

/** What features say of their pictures on the home screen, see `AtHome` in `vite/first-pictures.ts`. */
export const homeFiles = () =>
  [`${root}/assets`, ...readdirSync(`${root}/src/features`).map(feature => `${root}/src/features/${feature}`)]
    .map(folder => `${folder}/home.json`)
    .filter(file => existsSync(file));
