let nextId = 1;

/**
 * Something loaded. `refCount` is what the game counts: loading adds nothing, each instance or lasting use adds one
 * and gives it back. When the last reference goes, the asset's store forgets it.
 */
export abstract class Asset {
  readonly uuid: string;
  #refCount = 0;
  #released: (() => void) | null = null;

  constructor(
    readonly name: string,
    uuid?: string,
  ) {
    this.uuid = uuid ?? `asset-${nextId++}`;
  }

  get refCount(): number {
    return this.#refCount;
  }

  addRef(): void {
    this.#refCount++;
  }

  decRef(): void {
    if (this.#refCount === 0) return;
    this.#refCount--;
    if (this.#refCount === 0) this.#released?.();
  }

  /** For the store that holds the asset. */
  onReleased(callback: () => void): void {
    this.#released = callback;
  }
}

/** A picture or a part of one, in design units. */
export class SpriteFrame extends Asset {
  constructor(
    name: string,
    /** Where the painter finds the pixels: an atlas page or an address. */
    readonly source: string,
    readonly width: number,
    readonly height: number,
    /** The frame's place on the page in its pixels; the whole page when absent. */
    readonly region: Readonly<{ x: number; y: number; width: number; height: number }> | null = null,
    /** Widths of the borders that keep their size when the picture is stretched: left, top, right, bottom. */
    readonly slice: readonly [number, number, number, number] | null = null,
    uuid?: string,
  ) {
    super(name, uuid);
  }
}

export class AudioClip extends Asset {
  constructor(
    name: string,
    /** A file of the bundles, or the content of one. */
    readonly source: string | Uint8Array,
    /** Seconds. */
    readonly length: number,
    uuid?: string,
    /** Seconds of the file before the sound begins. */
    readonly start = 0,
  ) {
    super(name, uuid);
  }
}

export class JsonAsset extends Asset {
  constructor(
    name: string,
    readonly data: unknown,
    uuid?: string,
  ) {
    super(name, uuid);
  }
}
