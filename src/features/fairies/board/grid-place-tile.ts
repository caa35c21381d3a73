import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import type { Shape } from '../rows';
import { TFSpriteData } from '../state/tf-sprite-data';
import { GridPlaceHelper } from './grid-place-helper';

const { GridSize, GridGap } = GridPlaceHelper;

/** Squares side by side: a tile, the whole island while it is changed, or the ground under a fairy. */
export class GridPlaceTile extends Component {
  square = ref(Prefab);
  info = new TFSpriteData();
  nodeTiles: Node[] = [];

  setData(info: TFSpriteData): void {
    this.info = info;
    this.setGrid(info.shapes);
  }

  /** Lower squares lie over the foot of those behind them. */
  setGrid(shape: Shape): void {
    this.cleanAllTiles();
    this.nodeTiles = [...shape]
      .sort(([, a], [, b]) => b - a)
      .map(([dx, dy]) => {
        const node = instantiate(this.square);
        node.setPosition(dx * (GridSize.width + GridGap.x), dy * (GridSize.height + GridGap.y));
        this.node.addChild(node);
        return node;
      });
  }

  cleanAllTiles(): void {
    for (const node of this.nodeTiles) node.destroy();
    this.nodeTiles = [];
  }
}
