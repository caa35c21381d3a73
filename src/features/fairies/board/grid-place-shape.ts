import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { Sprite } from '#engine/ui/sprite';
import { TFSpriteBase } from '../fight/tf-sprite-base';
import type { TFSpriteData } from '../state/tf-sprite-data';
import { GridPlaceTile } from './grid-place-tile';

/** Of 255: the cells below a held fairy show whether she fits. */
const HELD = 90;

/** The ground under a fairy, in her colour. It follows her, and goes while she has fallen. */
export class GridPlaceShape extends Component {
  nodeElf: Node | null = null;
  isHeld = false;

  setElf(elf: Node, { shapes, cfg }: TFSpriteData): void {
    this.nodeElf = elf;
    const tile = this.getComponent(GridPlaceTile)!;
    tile.setGrid(shapes);
    for (const node of tile.nodeTiles) node.getComponentInChildren(Sprite)!.color = cfg.color;
    this.lateUpdate();
  }

  override lateUpdate(): void {
    const { nodeElf } = this;
    if (!nodeElf?.valid) return;
    this.node.setPosition(nodeElf.x, nodeElf.y);
    this.node.setScale(nodeElf.scaleX);
    this.node.opacity = nodeElf.getComponent(TFSpriteBase)!.getHp() > 0 ? (this.isHeld ? HELD : 255) : 0;
  }
}
