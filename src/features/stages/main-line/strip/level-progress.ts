import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { copyNode } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';

/** How far the player is in a stage: a mark for each wave and a last one for the boss, on a bar. */
export class LevelProgress extends Component {
  levelName = ref(Label);
  barNode = ref(Node);
  bar = ref(ProgressBar);
  /** The first of the marks; the others are copies of it. */
  mark = ref(Sprite);
  /** Of a wave to come, and of one that has been reached. */
  marks = refs(SpriteFrame);
  boss = ref(Node);
  #marks: Sprite[] = [];

  /** Lengths are design units; `margin` is what the bar is longer than its marks. */
  init(count: number, spacing: number, margin: number): void {
    this.#marks[0] ??= this.mark;
    const { parent } = this.mark.node;
    while (this.#marks.length < count) {
      const copy = copyNode(this.mark.node);
      parent?.insertChild(copy, this.boss.siblingIndex);
      this.#marks.push(copy.getComponent(Sprite)!);
    }
    this.barNode.width = (count - 1) * spacing + margin;
    for (const [i, { node }] of this.#marks.entries()) {
      // The boss has a picture of its own.
      node.active = i < count - 1;
      node.setPosition((i - (count - 1) / 2) * spacing, node.y);
    }
    this.boss.setPosition(((count - 1) / 2) * spacing, this.boss.y);
  }

  setProgress(index: number): void {
    const count = this.#marks.filter(({ node }) => node.active).length;
    for (const [i, mark] of this.#marks.entries()) mark.frame = this.marks[i < index ? 1 : 0]!;
    this.bar.progress = count > 0 ? Math.min(1, index / count) : 0;
  }

  updateBarVisible(isShown: boolean): void {
    this.barNode.active = isShown;
  }
}
