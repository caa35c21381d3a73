import { ImageSource, Texture } from 'pixi.js';
import type { SpriteFrame } from '#engine/asset';
import { Change, markChanged } from '#engine/changes';
import { reportError } from '#engine/errors';
import type { Node } from '#engine/node';
import type { Shared } from './picture';
import type { Area } from './quads';

/** Seconds that a page stays after its last picture went, because views close and open again. */
const IDLE_SECONDS = 30;
/** Seconds until a page that could not be loaded is asked for again. */
const RETRY_SECONDS = 5;

export type LoadImage = (source: string) => Promise<ImageBitmap | HTMLImageElement | HTMLCanvasElement>;

/** One picture file on the graphics card, with one frame or many. */
export class Page implements Shared {
  texture: Texture = Texture.EMPTY;
  state: 'new' | 'loading' | 'ready' | 'failed' = 'new';
  uses = 0;
  /** When it was last let go, or failed; seconds of the pages' clock. */
  idleSince = 0;
  loading: Promise<void> = Promise.resolve();
  /** Nodes to draw again when the page is there. */
  readonly waiting = new Set<Node>();

  constructor(
    readonly source: string,
    readonly clock: { time: number },
  ) {}

  release(): void {
    this.uses--;
    this.idleSince = this.clock.time;
  }

  /** Where the frame lies on the page, from 0 to 1. */
  areaOf(frame: SpriteFrame): Area {
    const { region } = frame;
    if (!region) return { left: 0, top: 0, right: 1, bottom: 1 };
    const { pixelWidth, pixelHeight } = this.texture.source;
    return {
      left: region.x / pixelWidth,
      top: region.y / pixelHeight,
      right: (region.x + region.width) / pixelWidth,
      bottom: (region.y + region.height) / pixelHeight,
    };
  }
}

/** Pages are loaded when first drawn, or ahead on request, and go some time after nothing shows them any more. */
export class Pages {
  time = 0;
  readonly #pages = new Map<string, Page>();

  constructor(readonly load: LoadImage) {}

  /** Counts a use, to be given back by `release`. */
  use(source: string): Page {
    const page = this.#page(source);
    page.uses++;
    return page;
  }

  /** Loads pages that then stay until `letGo`. Fails when one of them cannot be had. */
  async preload(sources: readonly string[], progress?: (done: number, total: number) => void): Promise<void> {
    let done = 0;
    await Promise.all(
      sources.map(async source => {
        const page = this.use(source);
        await page.loading;
        if (page.state !== 'ready') {
          page.release();
          throw new Error(`no picture ${source}`);
        }
        progress?.(++done, sources.length);
      }),
    );
  }

  /** Gives back what `preload` held. */
  letGo(sources: readonly string[]): void {
    for (const source of sources) this.#pages.get(source)?.release();
  }

  step(seconds: number): void {
    this.time += seconds;
    for (const page of this.#pages.values()) {
      if (page.state === 'failed' && page.waiting.size > 0 && this.time - page.idleSince > RETRY_SECONDS) {
        page.loading = this.#fetch(page);
      }
      if (page.uses > 0 || page.state === 'loading' || this.time - page.idleSince < IDLE_SECONDS) continue;
      this.#pages.delete(page.source);
      if (page.state === 'ready') page.texture.destroy(true);
    }
  }

  get count(): number {
    return this.#pages.size;
  }

  #page(source: string): Page {
    let page = this.#pages.get(source);
    if (!page) {
      page = new Page(source, this);
      this.#pages.set(source, page);
      page.loading = this.#fetch(page);
    }
    return page;
  }

  async #fetch(page: Page): Promise<void> {
    page.state = 'loading';
    try {
      const resource = await this.load(page.source);
      page.texture = new Texture({
        source: new ImageSource({
          resource,
          // Pages are drawn for large screens: small ones need the smaller copies, or thin lines flicker.
          autoGenerateMipmaps: true,
          mipmapFilter: 'nearest',
        }),
      });
      page.state = 'ready';
      for (const node of page.waiting) markChanged(node, Change.look);
      page.waiting.clear();
    } catch (error) {
      page.state = 'failed';
      page.idleSince = this.time;
      reportError(error, `picture ${page.source}`);
    }
  }
}
