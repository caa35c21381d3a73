import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { copyNode } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ProgressBar } from '#engine/ui/progress-bar';

/** Between two dots, and what the bar is longer than all of them. */
const SPACING = 43;
const MARGIN = 40;
/** What its frame takes of the bar's length. */
const FRAME = 25;

/** How many waves a fight has, and which one is there: a bar with a dot between each two. */
export class CopyLevelDot extends Component {
  progressBar = ref(ProgressBar);
  /** The first dot; the others are copies. Its second child shines once the hero has come so far. */
  mNode = ref(Node);
  bossNode = ref(Node);
  readonly levelItems: Node[] = [];
  count = 4;

  init(count: number, step = SPACING, pad = MARGIN): void {
    this.node.active = count > 1;
    if (count <= 1) return;
    this.count = count;
    const { levelItems, mNode } = this;
    levelItems[0] ??= mNode;
    while (levelItems.length < count - 1) {
      const dot = copyNode(mNode);
      dot.name = `node_level_item${levelItems.length}`;
      mNode.parent?.insertChild(dot, mNode.siblingIndex + levelItems.length);
      levelItems.push(dot);
    }
    this.node.width = (count - 1) * step + pad;
    this.setWidth(this.progressBar.node, this.node.width - FRAME);
    for (const [i, dot] of levelItems.entries()) {
      dot.active = i < count - 1;
      dot.setPosition((i + 1 - count / 2) * step, dot.y);
    }
    this.bossNode.setPosition(this.node.width / 2, this.bossNode.y);
    this.setProgress(0);
  }

  /** The wave that comes, from 0. */
  setProgress(wave: number): void {
    if (this.levelItems.length === 0) return;
    const reached = Math.min(wave, this.count - 1);
    this.progressBar.progress = reached / (this.count - 1);
    for (const [i, dot] of this.levelItems.entries()) this.updateIcon(dot, i <= reached);
  }

  /** With the pictures that it is made of. */
  setWidth(bar: Node, width: number): void {
    for (const node of [bar, ...bar.children]) node.width = width;
  }

  updateIcon(dot: Node, isLit: boolean): void {
    dot.children[1]!.active = isLit;
  }
}
