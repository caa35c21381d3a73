import { createHash } from 'node:crypto';
import type { BundleIndex } from '#engine/bundle-data';
import { assetsOf, imagesOf } from '#engine/bundles';
import type { AssetRef } from '#engine/prefab-data';
import type { Configuration } from '#state/tables/configuration';
import { buildAtlases } from '../art/atlas';
import type { Sound } from '../art/sounds';
import { firstFrames } from './first-pictures';
import { sheetOf } from './sheets';

/** All files of all bundles by path, such as "resources/index.json". */
export interface BundleFiles {
  texts: Record<string, string>;
  /** Pictures and sounds. */
  binaries: Record<string, Buffer>;
  /** What is wrong with the assets; what is faulty is left out. */
  faults: string[];
}

type JsonKind = 'prefabs' | 'json' | 'models' | 'spines' | 'maps';

interface Wanted {
  /** The game asks for the picture by these. */
  paths: Set<string>;
  /** Features that use it. */
  owners: Set<string>;
}

/** Collects what belongs into the bundles, then writes them. */
export class BundleWriter {
  readonly #files: Omit<BundleFiles, 'faults'> = { texts: {}, binaries: {} };
  readonly #indexes = new Map<string, BundleIndex>();
  readonly #pictures = new Map<string, Map<string, Wanted>>();

  addJson(bundle: string, kind: JsonKind, path: string, data: unknown): void {
    const entries = this.#index(bundle)[kind] ?? {};
    this.#index(bundle)[kind] = entries;
    entries[path] = this.#add(bundle, `${kind}/${path}`, '.json', JSON.stringify(data));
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
    const models = Object.keys(this.#index('resources').models ?? {});
    const pictures = Array.from(this.#pictures.get('resources')?.values() ?? [], ({ paths }) => [...paths]);
    const first = firstFrames({ models, pictures: pictures.flat(), tables }, ({ kind, bundle, path }) =>
      this.#needsOf(kind, bundle, path),
    );
    const wanted = Array.from(this.#pictures, ([bundle, pictures]) => {
      const sheets: Record<string, string[]> = {};
      for (const [picture, { paths, owners }] of pictures) {
        const isFirst = [...paths].some(path => first.has(`${bundle}/${path}`));
        const sheet = sheetOf(picture, owners, isFirst);
        sheets[sheet] = [...(sheets[sheet] ?? []), picture];
      }
      return { bundle, sheets };
    });
    for (const { bundle, atlases, images } of await buildAtlases(wanted)) {
      const pathsOf = this.#pictures.get(bundle)!;
      this.#index(bundle).atlases = atlases.map(({ image, scale, frames }) => {
        const byPath = Object.entries(frames).flatMap(([name, frame]) =>
          Array.from(pathsOf.get(name)!.paths, path => [path, frame] as const),
        );
        const file = this.#add(bundle, image.replace(/\.png$/, ''), '.png', images[image]!);
        return { image: file, scale, frames: Object.fromEntries(byPath) };
      });
    }
    for (const [bundle, index] of this.#indexes) {
      this.#files.texts[`${bundle}/index.json`] = JSON.stringify(index);
    }
    return { ...this.#files, faults };
  }

  #needsOf(kind: AssetRef['kind'], bundle: string, path: string): AssetRef[] {
    const read = (files: Record<string, string> = {}) => {
      const text = this.#files.texts[`${bundle}/${files[path]}`];
      return text === undefined ? undefined : JSON.parse(text);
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

  /** Names change with the content, so that files can be kept for ever; only the index keeps its name. */
  #add(bundle: string, path: string, ending: string, content: string | Buffer): string {
    const hash = createHash('sha256').update(content).digest('hex').slice(0, 8);
    const file = `${path}.${hash}${ending}`;
    if (typeof content === 'string') this.#files.texts[`${bundle}/${file}`] = content;
    else this.#files.binaries[`${bundle}/${file}`] = content;
    return file;
  }
}
