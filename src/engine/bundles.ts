import { type Asset, AudioClip, JsonAsset, SpriteFrame } from './asset';
import { type AtlasData, assetUuid, type BundleIndex, type FrameEntry } from './bundle-data';
import { bundleSource } from './bundle-source';
import type { ModelData, ModelPart } from './clip-data';
import { reportError } from './errors';
import { TiledMap, type TiledMapData } from './field/tiled-map';
import { inLaterFrame, nextFrameTell } from './loads';
import { Model } from './motion/rig';
import { Spine, type SpineData } from './motion/spine';
import { Prefab } from './prefab';
import type { AssetKind, AssetRef, NodeData, PrefabData } from './prefab-data';

interface AssetTypes {
  frame: SpriteFrame;
  prefab: Prefab;
  audio: AudioClip;
  json: JsonAsset;
  model: Model;
  spine: Spine;
  map: TiledMap;
}

/** Called in later frames. The total grows while it is found out what an asset needs. */
export type LoadProgress = (done: number, total: number) => void;

/** An asset alone. What it needs is waited for apart from it, so that two may need each other. */
interface Entry {
  loading: Promise<Loaded>;
  loaded: Loaded | null;
  failed: boolean;
}

interface Loaded {
  asset: Asset;
  /** Asks again for what did not come the last time. */
  needs?: () => Entry[];
  /** What has come of it. */
  has?: ReadonlyMap<string, Entry>;
  /** Files of the pictures that it shows. */
  sheets?: readonly string[];
}

/** Files of pictures that can be drawn at once. */
const atHand = new Set<string>();

/** The painter has let go of the picture: loads of what shows it wait for it again. */
export function pictureGone(source: string): void {
  atHand.delete(source);
}

const SPRITE_FRAME = '/spriteFrame';

const framePath = (asked: string) =>
  asked.endsWith(SPRITE_FRAME) ? asked.slice(0, -SPRITE_FRAME.length) : asked;

/**
 * A set of assets, asked for by kind and path. What has been loaded is kept until it is released, by hand or with its
 * last reference. Results come in a later frame; a failure is a value, and the next try starts afresh.
 */
export class Bundle {
  readonly #entries = new Map<string, Entry>();
  readonly #frames = new Map<string, { atlas: AtlasData; entry: FrameEntry }>();
  #index: Promise<BundleIndex> | null = null;
  #contents: BundleIndex | null = null;

  constructor(readonly name: string) {}

  /** Loads the table of contents; `load` does so by itself. */
  async open(): Promise<Bundle | Error> {
    const index = await inLaterFrame(this.#open());
    return index instanceof Error ? index : this;
  }

  /** Whether there is such an asset; false as long as the table of contents has not been loaded. */
  has(kind: 'prefab' | 'json' | 'audio', path: string): boolean {
    const lists = {
      prefab: this.#contents?.prefabs,
      json: this.#contents?.json,
      audio: this.#contents?.audio,
    };
    return Object.hasOwn(lists[kind] ?? {}, path);
  }

  /** The asset and all that it needs. Takes no reference. */
  async load<K extends AssetKind>(
    kind: K,
    path: string,
    progress?: LoadProgress,
  ): Promise<AssetTypes[K] | Error> {
    const assets = await this.loadAll(kind, [path], progress);
    return assets instanceof Error ? assets : assets[0]!;
  }

  /** A frame whose page is there already, without waiting; else null. */
  frameAtHand(asked: string): SpriteFrame | null {
    const path = framePath(asked);
    const found = this.#frames.get(path);
    if (!found || !atHand.has(this.#sourceOf(found.atlas))) return null;
    const key = `frame:${path}`;
    const known = this.#entries.get(key)?.loaded;
    if (known) return known.asset as SpriteFrame;
    const loaded = this.#frame(path, found);
    this.#entries.set(key, { loaded, failed: false, loading: Promise.resolve(loaded) });
    loaded.asset.onReleased(() => {
      if (this.#entries.get(key)?.loaded === loaded) this.#entries.delete(key);
    });
    return loaded.asset as SpriteFrame;
  }

  /** All of them, or the first failure. */
  loadAll<K extends AssetKind>(
    kind: K,
    paths: readonly string[],
    progress?: LoadProgress,
  ): Promise<AssetTypes[K][] | Error> {
    return inLaterFrame(this.#load(kind, paths, progress));
  }

  /** Lets go of an asset without references, such as one that came too late. */
  release(asset: Asset): void {
    if (asset.refCount > 0) return;
    for (const [key, entry] of this.#entries) if (entry.loaded?.asset === asset) this.#entries.delete(key);
  }

  /** Lets go of everything. What is in use stays good for its users. */
  releaseAll(): void {
    this.#entries.clear();
    for (const source of atHand) if (source.startsWith(`${this.name}/`)) atHand.delete(source);
    this.#index = null;
  }

  /** How many assets are kept. */
  get size(): number {
    return this.#entries.size;
  }

  /** References to its assets, all together; for tests that look for what is left behind. */
  get uses(): number {
    return [...this.#entries.values()].reduce((sum, { loaded }) => sum + (loaded?.asset.refCount ?? 0), 0);
  }

  /** Notes the files of pictures that something living shows, or may show at any moment. */
  noteSheets(sheets: Set<string>, seen: Map<Loaded, boolean>): void {
    const note = ({ loaded }: Entry, isHolderUsed: boolean) => {
      if (!loaded) return;
      const isUsed = isHolderUsed || loaded.asset.refCount > 0;
      const known = seen.get(loaded);
      if (known || known === isUsed) return;
      seen.set(loaded, isUsed);
      if (isUsed) for (const sheet of loaded.sheets ?? []) sheets.add(sheet);
      for (const part of loaded.has?.values() ?? []) note(part, isUsed);
    };
    for (const entry of this.#entries.values()) note(entry, false);
  }

  async #load<K extends AssetKind>(
    kind: K,
    paths: readonly string[],
    progress?: LoadProgress,
  ): Promise<AssetTypes[K][]> {
    const entries = paths.map(path => this.#entry(kind, path));
    const all = new Set<Entry | string>();
    let done = 0;
    const wait = async (part: Entry | string): Promise<void> => {
      if (all.has(part)) return;
      all.add(part);
      const { needs, sheets = [] } = typeof part === 'string' ? await showable(part) : await part.loading;
      const waits = Promise.all([...(needs?.() ?? []), ...sheets].map(wait));
      done++;
      const [now, total] = [done, all.size];
      if (progress) nextFrameTell(() => progress(now, total));
      await waits;
    };
    await Promise.all(entries.map(wait));
    return entries.map(entry => entry.loaded!.asset as AssetTypes[K]);
  }

  #open(): Promise<BundleIndex> {
    this.#index ??= this.#readIndex().catch(error => {
      this.#index = null;
      throw error;
    });
    return this.#index;
  }

  async #readIndex(): Promise<BundleIndex> {
    const index = (await bundleSource().json(`${this.name}/index.json`)) as BundleIndex;
    for (const atlas of index.atlases ?? []) {
      for (const [path, entry] of Object.entries(atlas.frames)) this.#frames.set(path, { atlas, entry });
    }
    this.#contents = index;
    return index;
  }

  /** What is kept or on its way, else a new load. */
  #entry(kind: AssetKind, asked: string): Entry {
    const path = kind === 'frame' ? framePath(asked) : asked;
    const key = `${kind}:${path}`;
    const known = this.#entries.get(key);
    if (known) return known;
    const forget = () => {
      if (this.#entries.get(key) === entry) this.#entries.delete(key);
    };
    const read = async () => {
      try {
        entry.loaded = await this.#read(kind, path);
        entry.loaded.asset.onReleased(forget);
        return entry.loaded;
      } catch (error) {
        entry.failed = true;
        forget();
        throw error;
      }
    };
    const entry: Entry = { loaded: null, failed: false, loading: Promise.resolve().then(read) };
    this.#entries.set(key, entry);
    return entry;
  }

  async #read(kind: AssetKind, path: string): Promise<Loaded> {
    const index = await this.#open();
    const uuid = assetUuid(this.name, kind, path);
    const json = <T>(files: Readonly<Record<string, string>> = {}) =>
      bundleSource().json(this.#fileOf(files, kind, path)) as Promise<T>;
    switch (kind) {
      case 'frame': {
        const found = this.#frames.get(path);
        if (!found) throw this.#missing(kind, path);
        return this.#frame(path, found);
      }
      case 'prefab':
        return this.#prefab(await json<PrefabData>(index.prefabs), uuid);
      case 'json':
        return { asset: new JsonAsset(path, await json(index.json), uuid) };
      case 'audio': {
        const sound = index.audio?.[path];
        if (!sound) throw this.#missing(kind, path);
        const { file, length, start } = sound;
        return { asset: new AudioClip(path, `${this.name}/${file}`, length, uuid, start) };
      }
      case 'model': {
        const data = await json<ModelData>(index.models);
        const frames = await this.#pictures(imagesOf(data));
        return { asset: new Model(path, data, frames, uuid), sheets: sheetsOf(frames) };
      }
      case 'spine': {
        const data = await json<SpineData>(index.spines);
        const skins = Object.values(data.skins ?? {}).flatMap(skin => Object.values(skin));
        const frames = await this.#pictures([...imagesOf(data), ...skins]);
        return { asset: new Spine(path, data, frames, uuid), sheets: sheetsOf(frames) };
      }
      case 'map': {
        const data = await json<TiledMapData>(index.maps);
        const frames = await this.#pictures([data.image]);
        return { asset: new TiledMap(path, data, frames.get(data.image)!, uuid), sheets: sheetsOf(frames) };
      }
    }
  }

  #frame(path: string, { atlas, entry }: { atlas: AtlasData; entry: FrameEntry }): Loaded {
    const { x, y, w, h, width, height, slice = null } = entry;
    const region = { x, y, width: w, height: h };
    const uuid = assetUuid(this.name, 'frame', path);
    const source = this.#sourceOf(atlas);
    return { asset: new SpriteFrame(path, source, width, height, region, slice, uuid), sheets: [source] };
  }

  #sourceOf = ({ image, bundle = this.name }: AtlasData) => `${bundle}/${image}`;

  #prefab(data: PrefabData, uuid: string): Loaded {
    const refs = assetsOf(data.root);
    const entries = new Map<string, Entry>();
    const keyOf = ({ kind, path, bundle = this.name }: AssetRef) => `${kind}:${bundle}/${path}`;
    const entryOf = (ref: AssetRef): Entry => {
      const known = entries.get(keyOf(ref));
      if (known && !known.failed) return known;
      const bundle = ref.bundle ? bundleOf(ref.bundle) : this;
      const entry = bundle.#entry(ref.kind, ref.path);
      entries.set(keyOf(ref), entry);
      return entry;
    };
    const assetOf = (ref: AssetRef) => entries.get(keyOf(ref))?.loaded?.asset ?? null;
    return { asset: new Prefab(data, assetOf, uuid), needs: () => refs.map(entryOf), has: entries };
  }

  async #pictures(paths: readonly string[]): Promise<Map<string, SpriteFrame>> {
    const load = async (path: string): Promise<[string, SpriteFrame]> => {
      const { asset } = await this.#entry('frame', path).loading;
      return [path, asset as SpriteFrame];
    };
    return new Map(await Promise.all([...new Set(paths)].map(load)));
  }

  #fileOf(files: Readonly<Record<string, string>>, kind: AssetKind, path: string): string {
    const file = files[path];
    if (file === undefined) throw this.#missing(kind, path);
    return `${this.name}/${file}`;
  }

  #missing(kind: AssetKind, path: string): Error {
    return new Error(`no ${kind} "${path}" in the bundle ${this.name}`);
  }
}

/** Assets serve without their pixels, too: the painter goes on asking for a picture that did not come. */
async function showable(source: string): Promise<Partial<Loaded>> {
  await bundleSource()
    .picture(source)
    .then(
      () => void atHand.add(source),
      error => reportError(error, source),
    );
  return {};
}

const sheetsOf = (frames: ReadonlyMap<string, SpriteFrame>) => [
  ...new Set(Array.from(frames.values(), ({ source }) => source)),
];

/** Frames of the same bundle. */
export function imagesOf({ root }: Pick<ModelData, 'root'>): string[] {
  const visit = (part: ModelPart): string[] => [
    ...(part.image ? [part.image] : []),
    ...(part.children ?? []).flatMap(visit),
  ];
  return visit(root);
}

/** What a prefab needs. */
export function assetsOf(node: NodeData): AssetRef[] {
  const own = (node.components ?? []).flatMap(({ assets }) => Object.values(assets ?? {}).flat());
  return [...own, ...(node.children ?? []).flatMap(assetsOf)];
}

const bundles = new Map<string, Bundle>();

/** The same object each time; nothing is loaded yet. */
export function bundleOf(name: string): Bundle {
  let bundle = bundles.get(name);
  if (!bundle) {
    bundle = new Bundle(name);
    bundles.set(name, bundle);
  }
  return bundle;
}

/** Files of all pictures that have to stay. */
export function sheetsInUse(): Set<string> {
  const sheets = new Set<string>();
  const seen = new Map<Loaded, boolean>();
  for (const bundle of bundles.values()) bundle.noteSheets(sheets, seen);
  return sheets;
}

export function releaseBundles(): void {
  for (const bundle of bundles.values()) bundle.releaseAll();
}

export function loadBundle(name: string): Promise<Bundle | Error> {
  return bundleOf(name).open();
}

export const resources = bundleOf('resources');

/** `type`, such as ".png", is for addresses that do not end with it. */
export function loadRemotePicture(address: string, type?: string): Promise<SpriteFrame | Error> {
  const load = async () => {
    const { width, height } = await bundleSource().picture(address, type);
    return new SpriteFrame(address, address, width, height);
  };
  return inLaterFrame(load());
}

export function loadRemoteJson(address: string): Promise<JsonAsset | Error> {
  const load = async () => new JsonAsset(address, await bundleSource().json(address));
  return inLaterFrame(load());
}
