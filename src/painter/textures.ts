import { DOMAdapter, ImageSource, Rectangle, Texture } from 'pixi.js';
import type { SpriteFrame } from '#engine/asset';
import { pictureGone, sheetsInUse } from '#engine/bundles';
import { Change, markChanged } from '#engine/changes';
import { reportError } from '#engine/errors';
import type { Node } from '#engine/node';
import type { LoadedImage, Surface } from './surface';

/** Milliseconds until a page that did not come is asked for again. */
const RETRY = 5000;
/** Milliseconds that a page is kept after its last use. */
const KEPT = 60_000;
/** Pixels of all pages together, beyond which those that nothing uses go sooner, but not before their view can have come. */
const MOST_PIXELS = 25_000_000;
const SPARED = 3000;
/** Pictures of other players come in any number; so many are kept. */
const MOST_REMOTE = 100;
const REMOTE = /^https?:/;

/** One picture file, with one frame or many. */
class Page {
  readonly #textures = new Map<string, Texture>();
  readonly #source: ImageSource;
  #grey: Page | null = null;
  lastUse = performance.now();

  constructor(readonly image: LoadedImage) {
    this.#source = new ImageSource({
      resource: image as HTMLImageElement,
      // Pictures are made for large screens: on small ones thin lines would flicker.
      autoGenerateMipmaps: true,
    });
  }

  textureOf({ region }: SpriteFrame): Texture {
    const key = region ? `${region.x},${region.y}` : '';
    let texture = this.#textures.get(key);
    if (!texture) {
      const frame = region ? new Rectangle(region.x, region.y, region.width, region.height) : undefined;
      texture = new Texture({ source: this.#source, frame });
      this.#textures.set(key, texture);
    }
    return texture;
  }

  /** A grey copy of the whole page costs less than a shader for each picture. */
  get grey(): Page {
    this.#grey ??= new Page(greyCopy(this.image));
    return this.#grey;
  }

  get pixels(): number {
    const { width, height } = this.image;
    return width * height + (this.#grey?.pixels ?? 0);
  }

  /** Takes it off the graphics card. */
  unload(): void {
    this.#source.unload();
    this.#grey?.unload();
  }
}

function greyCopy(image: LoadedImage): LoadedImage {
  const { width, height } = image;
  const canvas = DOMAdapter.get().createCanvas(width, height);
  const context = canvas.getContext('2d')!;
  const picture = image as CanvasImageSource;
  context.drawImage(picture, 0, 0);
  context.globalCompositeOperation = 'saturation';
  context.fillStyle = '#808080';
  context.fillRect(0, 0, width, height);
  context.globalCompositeOperation = 'destination-in';
  context.drawImage(picture, 0, 0);
  return canvas;
}

/** Pictures by the files that hold them. */
export class Textures {
  readonly #loading = new Map<string, Promise<Page>>();
  readonly #ready = new Map<string, Page>();
  /** Nodes that are to be drawn again when a page is there. */
  readonly #waiting = new Map<string, Set<Node>>();
  readonly #captured = new WeakMap<SpriteFrame, Texture>();

  constructor(readonly surface: Surface) {}

  load = async (source: string, type?: string): Promise<LoadedImage> => {
    const page = await (this.#loading.get(source) ?? this.#fetch(source, type));
    page.lastUse = performance.now();
    return page.image;
  };

  /** How many pages there are, and the pixels of all. */
  get size(): { pages: number; pixels: number } {
    const pages = [...this.#ready.values()];
    return { pages: pages.length, pixels: pages.reduce((sum, { pixels }) => sum + pixels, 0) };
  }

  /**
   * Lets go of pages that nothing shows any more, first of those that have waited for the longest time; of all when
   * memory runs short.
   */
  tidy(isShort = false): void {
    const now = performance.now();
    for (const source of sheetsInUse()) {
      const page = this.#ready.get(source);
      if (page) page.lastUse = now;
    }
    const idle = [...this.#ready]
      .filter(([source, { lastUse }]) => !REMOTE.test(source) && now - lastUse > (isShort ? 0 : SPARED))
      .sort(([, a], [, b]) => a.lastUse - b.lastUse);
    for (const [source, page] of idle) {
      if (!isShort && now - page.lastUse < KEPT && this.size.pixels < MOST_PIXELS) return;
      this.#loading.delete(source);
      this.#ready.delete(source);
      page.unload();
      pictureGone(source);
    }
  }

  /** For a frame that comes from no file. */
  set(frame: SpriteFrame, texture: Texture): void {
    this.#captured.set(frame, texture);
  }

  /** Empty while the page loads; then the node is told to look different. */
  of(frame: SpriteFrame | null, node: Node, isGrey = false): Texture {
    if (!frame) return Texture.EMPTY;
    const captured = this.#captured.get(frame);
    if (captured) return captured;
    if (!frame.source) return Texture.EMPTY;
    const page = this.#ready.get(frame.source);
    if (page) return (isGrey ? page.grey : page).textureOf(frame);
    this.#await(frame.source, node);
    return Texture.EMPTY;
  }

  #await(source: string, node: Node): void {
    const waiting = this.#waiting.get(source);
    if (waiting) {
      waiting.add(node);
      return;
    }
    const nodes = new Set([node]);
    this.#waiting.set(source, nodes);
    const ask = () => {
      this.load(source).then(
        () => {
          this.#waiting.delete(source);
          for (const each of nodes) markChanged(each, Change.look);
        },
        error => {
          reportError(error, `picture ${source}`);
          setTimeout(ask, RETRY);
        },
      );
    };
    ask();
  }

  #fetch(source: string, type?: string): Promise<Page> {
    const loading = this.surface.loadImage(source, type).then(image => {
      const page = new Page(image);
      this.#ready.set(source, page);
      if (this.size.pixels > MOST_PIXELS) this.tidy();
      return page;
    });
    this.#loading.set(source, loading);
    loading.catch(() => this.#loading.delete(source));
    if (REMOTE.test(source)) this.#forgetOldest();
    return loading;
  }

  /** What is still shown keeps its pixels; only a new use loads them again. */
  #forgetOldest(): void {
    const remote = [...this.#loading.keys()].filter(source => REMOTE.test(source));
    if (remote.length <= MOST_REMOTE) return;
    this.#loading.delete(remote[0]!);
    this.#ready.delete(remote[0]!);
  }
}
