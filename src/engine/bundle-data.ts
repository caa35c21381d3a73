import type { AssetKind } from './prefab-data';

/**
 * `index.json` of a bundle, as the build writes it. Keys are the paths that the game asks for, without an ending;
 * values that are texts name files beside the index.
 */
export interface BundleIndex {
  /** Files hold `PrefabData`. */
  prefabs?: Record<string, string>;
  atlases?: AtlasData[];
  audio?: Record<string, AudioEntry>;
  /** Files hold any JSON. */
  json?: Record<string, string>;
  /** Files hold `ModelData`; the images of its parts are frames of the same bundle. */
  models?: Record<string, string>;
  /** Files hold `SpineData`; as models. */
  spines?: Record<string, string>;
  /** Files hold `TiledMapData`. */
  maps?: Record<string, string>;
}

/** One page of pictures. */
export interface AtlasData {
  /** File of the page. */
  image: string;
  /** Where it lies, if elsewhere: some bundles share pages. */
  bundle?: string;
  /** By path; the game asks for a frame with "/spriteFrame" after it. */
  frames: Record<string, FrameEntry>;
}

export interface FrameEntry {
  /** Place on the page in its pixels, from the upper left. */
  x: number;
  y: number;
  w: number;
  h: number;
  /** Size of the picture in design units. */
  width: number;
  height: number;
  /** Borders in design units that keep their size when the picture is stretched: left, top, right, bottom. */
  slice?: [number, number, number, number];
}

export interface AudioEntry {
  file: string;
  /** Seconds. */
  length: number;
  /** Seconds of the file before the sound begins. */
  start?: number;
}

/** The same in every build, so that pools and comparisons can rest on it. */
export function assetUuid(bundle: string, kind: AssetKind, path: string): string {
  return `${kind}:${bundle}/${path}`;
}
