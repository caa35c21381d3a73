import { Asset, type SpriteFrame } from '../asset';
import { Visual } from '../ui/visual';

/** A map as the build writes it: one picture, and objects with a meaning for the game. */
export interface TiledMapData {
  /** In tiles. */
  width: number;
  height: number;
  /** Of a tile, in design units. */
  tileWidth: number;
  tileHeight: number;
  /** Path of the picture, as frames are asked for. */
  image: string;
  /** Groups of objects by name. */
  groups: Record<string, TiledObject[]>;
}

export interface TiledObject {
  name?: string;
  /** From the upper left corner of the map, y downwards. */
  x: number;
  y: number;
  width?: number;
  height?: number;
  properties?: Record<string, number | string | boolean>;
}

export class TiledMap extends Asset {
  constructor(
    name: string,
    readonly data: TiledMapData,
    readonly frame: SpriteFrame | null,
    uuid?: string,
  ) {
    super(name, uuid);
  }

  get pixelWidth(): number {
    return this.data.width * this.data.tileWidth;
  }

  get pixelHeight(): number {
    return this.data.height * this.data.tileHeight;
  }

  /** Empty when there is no such group. */
  objects(group: string): readonly TiledObject[] {
    return this.data.groups[group] ?? [];
  }
}

/** Shows the picture of a map as large as its node. */
export class TiledMapView extends Visual {
  private shown: TiledMap | null = null;

  get map(): TiledMap | null {
    return this.shown;
  }
  set map(map: TiledMap | null) {
    if (map === this.shown) return;
    map?.addRef();
    this.shown?.decRef();
    this.shown = map;
    this.looksDifferent();
  }

  get frame(): SpriteFrame | null {
    return this.shown?.frame ?? null;
  }

  override copied(): void {
    this.shown?.addRef();
  }

  override dispose(): void {
    this.map = null;
  }
}
