import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { Sprite } from '#engine/ui/sprite';
import { setSprite } from '#state/utils';
import { TFSpriteBase } from '../fight/tf-sprite-base';
import type { TFSpriteData } from '../state/tf-sprite-data';
import { GridPlaceTile } from './grid-place-tile';

/** The ground under a fairy, in the colour of its level. It follows her, and goes while she has fallen. */
export class GridPlaceShape extends Component {
  nodeElf: Node | null = null;

  setElf(elf: Node, { shapes, level }: TFSpriteData): void {
    this.nodeElf = elf;
    const tile = this.getComponent(GridPlaceTile)!;
    tile.setGrid(shapes);
    for (const node of tile.nodeTiles)
      void setSprite(node.getComponentInChildren(Sprite), `kit/cell_${level + 1}`);
    this.lateUpdate();
  }

  override lateUpdate(): void {
    const { nodeElf } = this;
    if (!nodeElf?.valid) return;
    this.node.setPosition(nodeElf.x, nodeElf.y);
    this.node.setScale(nodeElf.scaleX);
    this.node.opacity = nodeElf.getComponent(TFSpriteBase)!.getHp() > 0 ? 255 : 0;
  }
}
