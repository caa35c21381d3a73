import { createHash } from 'node:crypto';
import type { AtlasData, BundleIndex } from '#engine/bundle-data';
import { assetsOf, imagesOf } from '#engine/bundles';
import type { AssetRef } from '#engine/prefab-data';
import type { Configuration } from '#state/tables/configuration';
import { buildAtlases } from '../art/atlas';
import type { Sound } from '../art/sounds';
import { firstFrames, firstSounds } from './first-pictures';
import { isSeenSoon, sheetOf } from './sheets';

/** All files of all bundles by path, such as "resources/index.json". */
export interface BundleFiles {
  texts: Record<string, string>;
  /** Pictures and sounds. */
  binaries: Record<string, Buffer>;
  /** Those of "resources" that the home screen needs, and the fight on it. */
  first: string[];
  /** What is wrong with the assets; what is faulty is left out. */
  faults: string[];
}

const SHARED = 'resources';

/**
 * Every start loads these bundles. A sheet that one of them has serves all others, too; the rest keep copies, as nobody
 * shall wait for the bundle of a game that he does not play.
 */
const SHARING = ['main', 'home-scene', SHARED];

type JsonKind = 'prefabs' | 'json' | 'models' | 'spines' | 'maps';

interface Wanted {
  /** The game asks for the picture by these. */
  paths: Set<string>;
  /** Features that use it. */
  owners: Set<string>;
}

/** Collects what belongs into the bundles, then writes them. */
export class BundleWriter {
  readonly #files: Pick<BundleFiles, 'texts' | 'binaries'> = { texts: {}, binaries: {} };
  readonly #first = new Set([`${SHARED}/index.json`]);
  readonly #indexes = new Map<string, BundleIndex>();
  readonly #pictures = new Map<string, Map<string, Wanted>>();

  addJson(bundle: string, kind: JsonKind, path: string, data: unknown): void {
    const entries = this.#index(bundle)[kind] ?? {};
    this.#index(bundle)[kind] = entries;
    const file = this.#add(bundle, `${kind}/${path}`, '.json', JSON.stringify(data));
    entries[path] = file;
    // All but views is there for fights.
    if (!path.startsWith('view/')) this.#first.add(`${bundle}/${file}`);
  }

  addSound(bundle: string, path: string, { file, ending, ...times }: Sound): void {
    const index = this.#index(bundle);
    index.audio = { ...index.audio, [path]: { file: this.#add(bundle, path, ending, file), ...times } };
  }

  /** For a feature. The game may also ask for the picture by `path`. */
  addPicture(bundle: string, picture: string, owner: string, path = picture): void {
    const pictures = this.#pictures.get(bundle) ?? new Map<string, Wanted>();
    this.#pictures.set(bundle, pictures);
    const { paths, owners } = pictures.get(picture) ?? { paths: new Set(), owners: new Set() };
    pictures.set(picture, { paths: paths.add(path), owners: owners.add(owner) });
  }

  async write(tables: Configuration, faults: string[]): Promise<BundleFiles> {
    const models = Object.keys(this.#index(SHARED).models ?? {});
    const pictures = Array.from(this.#pictures.get(SHARED)?.values() ?? [], ({ paths }) => [...paths]);
    const atHome = firstFrames({ models, pictures: pictures.flat(), tables }, ({ kind, bundle, path }) =>
      this.#needsOf(kind, bundle, path),
    );
    const wanted = Array.from(new Set([...SHARING, ...this.#pictures.keys()]), bundle => {
      const sheets: Record<string, string[]> = {};
      for (const [picture, { paths, owners }] of this.#pictures.get(bundle) ?? []) {
        const isAtHome = [...paths].some(path => atHome.has(`${bundle}/${path}`));
        const sheet = sheetOf(picture, owners, isAtHome);
        sheets[sheet] = [...(sheets[sheet] ?? []), picture];
      }
      return { bundle, sheets };
    });
    for (const { bundle, atlases, images } of await buildAtlases(wanted)) {
      const pathsOf = this.#pictures.get(bundle)!;
      this.#index(bundle).atlases = atlases.map(({ image, frames }) => {
        const byPath = Object.entries(frames).flatMap(([name, frame]) =>
          Array.from(pathsOf.get(name)!.paths, path => [path, frame] as const),
        );
        return {
          ...this.#addSheet(bundle, image, images[image]!),
          frames: Object.fromEntries(byPath),
        };
      });
    }
    for (const [bundle, index] of this.#indexes) {
      this.#files.texts[`${bundle}/index.json`] = JSON.stringify(index);
    }
    for (const path of firstSounds()) this.#first.add(`${SHARED}/${this.#index(SHARED).audio![path]!.file}`);
    const first = [...this.#first].filter(file => file.startsWith(`${SHARED}/`));
    return { ...this.#files, first, faults };
  }

  #needsOf(kind: AssetRef['kind'], bundle: string, path: string): AssetRef[] {
    const read = (files: Record<string, string> = {}) => {
      const file = `${bundle}/${files[path]}`;
      const text = this.#files.texts[file];
      if (text === undefined) return undefined;
      this.#first.add(file);
      return JSON.parse(text);
    };
    const index = this.#index(bundle);
    const prefab = kind === 'prefab' && read(index.prefabs);
    if (prefab) return assetsOf(prefab.root);
    const model = kind === 'model' && read(index.models);
    return model ? imagesOf(model).map(path => ({ kind: 'frame', path })) : [];
  }

  #index(bundle: string): BundleIndex {
    const index = this.#indexes.get(bundle) ?? {};
    this.#indexes.set(bundle, index);
    return index;
  }

  #addSheet(bundle: string, image: string, content: Buffer): Pick<AtlasData, 'image' | 'bundle'> {
    const name = image.replace(/\.png$/, '');
    const file = fileName(name, '.png', content);
    const holder = SHARING.find(other => this.#files.binaries[`${other}/${file}`]);
    if (holder) return { image: file, bundle: holder };
    if (isSeenSoon(name)) this.#first.add(`${bundle}/${file}`);
    return { image: this.#add(bundle, name, '.png', content) };
  }

  #add(bundle: string, path: string, ending: string, content: string | Buffer): string {
    const file = fileName(path, ending, content);
    if (typeof content === 'string') this.#files.texts[`${bundle}/${file}`] = content;
    else this.#files.binaries[`${bundle}/${file}`] = content;
    return file;
  }
}

/** Changes with the content, so that files can be kept for ever; only the index keeps its name. */
function fileName(path: string, ending: string, content: string | Buffer): string {
  const hash = createHash('sha256').update(content).digest('hex').slice(0, 8);
  return `${path}.${hash}${ending}`;
}
