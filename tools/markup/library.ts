import { readFileSync } from 'node:fs';
import { relative } from 'node:path';
import type { ModelData } from '#engine/clip-data';
import type { AssetKind, AssetRef } from '#engine/prefab-data';
import { componentNames } from '#engine/registry';
import { resolveIcon } from '../art/icons';
import { assetFiles } from '../asset-files.mjs';
import { nearest } from '../nearest';
import type { Problems } from './problems';
import { parseMarkup, type SourceElement } from './source';

/** A file of markup; its path in the bundle has no ending. */
export interface MarkupFile {
  bundle: string;
  path: string;
  /** Where it lies in the project. */
  file?: string;
  root: SourceElement | null;
}

/** Where files lie that are no markup: by kind, path to bundle. */
export type OtherAssets = Partial<Record<AssetKind, ReadonlyMap<string, string>>>;

/** Its assets can be used by all other bundles. */
export const SHARED = ['main', 'resources'];

/** Maps are data; all other markup makes prefabs. */
export const isMap = ({ root }: MarkupFile): boolean => root?.tag === 'map';

/** All that markup can name. */
export class Library {
  readonly prefabs: readonly MarkupFile[];
  readonly others: OtherAssets;

  constructor(
    files: readonly MarkupFile[],
    others: OtherAssets = {},
    readonly models: Readonly<Record<string, Pick<ModelData, 'size'>>> = {},
  ) {
    this.prefabs = files.filter(file => !isMap(file));
    this.others = { ...others, map: new Map(files.filter(isMap).map(({ path, bundle }) => [path, bundle])) };
  }

  get components(): string[] {
    return componentNames();
  }

  get names(): string[] {
    return this.prefabs.map(({ path }) => path.replace(/^view\//, ''));
  }

  /** A prefab that files of the bundle can use; "view/" can be left out. */
  find(path: string, bundle: string): MarkupFile | undefined {
    const bundles = [bundle, ...SHARED];
    const found = this.prefabs.filter(file => file.path === path || file.path === `view/${path}`);
    return found.toSorted((a, b) => rank(bundles, a.bundle) - rank(bundles, b.bundle))[0];
  }

  /** The asset, or what is wrong with its name. */
  asset(kind: AssetKind, path: string, bundle: string): AssetRef | string {
    if (kind === 'frame') {
      const found = resolveIcon(path);
      return 'error' in found ? found.error : { kind, path };
    }
    const home = kind === 'prefab' ? this.find(path, bundle) : this.others[kind]?.get(path);
    if (!home) {
      const near = nearest(path, kind === 'prefab' ? this.names : (this.others[kind]?.keys() ?? []));
      return `unknown ${kind} "${path}"${near ? `; did you mean "${near}"?` : ''}`;
    }
    return typeof home === 'string'
      ? { kind, path, bundle: home }
      : { kind, path: home.path, bundle: home.bundle };
  }
}

const rank = (bundles: string[], bundle: string) => {
  const index = bundles.indexOf(bundle);
  return index < 0 ? bundles.length : index;
};

/** Reads the markup of all bundles. */
export function readMarkup(problems: Problems): MarkupFile[] {
  return assetFiles('.xml').map(({ file, bundle, path }) => {
    const root = parseMarkup(relative(process.cwd(), file), readFileSync(file, 'utf8'), problems);
    return { bundle, path: path.replace(/\.xml$/, ''), file: relative(process.cwd(), file), root };
  });
}
