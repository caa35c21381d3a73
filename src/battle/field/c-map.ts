import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { copyNode } from '#engine/prefab';
import type { FF } from './ff';

/** Three tiles side by side; one that leaves on one side comes back on the other. */
type Tiles = readonly [Node, Node, Node] | readonly [];

/** The backdrop of a field: three layers, each further away than the one before. */
export class CMap extends Component {
  ff: FF | null = null;
  /** The prefab that it was made from. */
  mapPath = '';
  mapWidth = 1024;
  minWidth = 0;
  /** So far the nearest layer moves for one unit of the field: as much as the units on it. */
  fixed = 125;
  layout1: Tiles = [];
  layout2: Tiles = [];
  layout3: Tiles = [];
  lastX = 0;

  override onLoad(): void {
    const layers = ['1', '2', '3'].map(name => this.node.child(name));
    this.mapWidth = layers[0]?.width ?? this.mapWidth;
    this.minWidth = 1.5 * this.mapWidth;
    const [near, middle, far] = layers.map(layer => this.createLayout(layer ?? null));
    this.layout1 = near!;
    this.layout2 = middle!;
    this.layout3 = far!;
  }

  override start(): void {
    this.node.layer = this.node.parent?.layer ?? 0;
  }

  createLayout(layer: Node | null): Tiles {
    if (!layer?.parent) return [];
    const place = layer.siblingIndex;
    const beside = (x: number) => {
      const copy = copyNode(layer);
      copy.setPosition(x, layer.y);
      layer.parent!.insertChild(copy, place);
      return copy;
    };
    return [beside(-this.mapWidth), layer, beside(this.mapWidth)];
  }

  override lateUpdate(): void {
    if (!this.ff || this.layout1.length === 0) return;
    const { node, scale } = this.ff.mapCamera;
    const { x } = node;
    // Changes with the size of the screen, and so may the size of the backdrop.
    this.fixed = scale / this.ff.mapNode.scaleX;
    const way = (this.lastX - x) * this.fixed;
    if (way === 0) return;
    this.lastX = x;
    const whole = Math.trunc(way);
    this.moveMap(this.layout1, way);
    this.moveMap(this.layout2, whole >> 1);
    this.moveMap(this.layout3, whole >> 3);
    this.ff.itemNode?.setPosition(-x * scale, 0, 0);
  }

  moveMap(tiles: Tiles, way: number): void {
    for (const tile of tiles) {
      const x = tile.x + way;
      const round = x < -this.minWidth ? 1 : x > this.minWidth ? -1 : 0;
      tile.x = x + round * 3 * this.mapWidth;
    }
  }

  reset(): void {
    this.lastX = 0;
    for (const layer of [this.layout1, this.layout2, this.layout3]) this.resetLayer(layer);
    this.ff?.itemNode?.setPosition(0, 0, 0);
  }

  resetLayer(tiles: Tiles): void {
    tiles.forEach((tile, i) => {
      tile.x = (i - 1) * this.mapWidth;
    });
  }
}
