import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { refs } from '#engine/refs';

/** Three layers that pass one after the other, the far ones slower: the stage seems to fly. */
export class GuildAnswerRollingMap extends Component {
  mapWidth = 1024;
  /** Of the near layer, in design units a frame. */
  speed = 10;
  layout1 = refs(Node);
  layout2 = refs(Node);
  layout3 = refs(Node);
  isRolling = false;

  override lateUpdate(): void {
    if (!this.isRolling || this.speed === 0) return;
    this.moveMap(this.layout1, this.speed);
    this.moveMap(this.layout2, this.speed >> 1);
    this.moveMap(this.layout3, this.speed >> 3);
  }

  moveMap(nodes: readonly Node[], dx: number): void {
    const { mapWidth } = this;
    for (const node of nodes) {
      node.x += dx;
      if (node.x < -mapWidth) node.x += 2 * mapWidth;
      else if (node.x > mapWidth) node.x -= 2 * mapWidth;
    }
  }

  reset(): void {
    for (const nodes of [this.layout1, this.layout2, this.layout3]) this.resetLayer(nodes);
  }

  resetLayer(nodes: readonly Node[]): void {
    for (const [i, node] of nodes.entries()) node.x = i * this.mapWidth;
  }
}
