import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import type { ItemPair } from '#state/public-def/items';
import { TaskState } from '#state/task-progress';
import { Leaf } from '../kit/leaf';
import { PropItem } from '../widgets/prop-item';

const looks = {
  [TaskState.running]: 'next',
  [TaskState.claimable]: 'today',
  [TaskState.claimed]: 'done',
} as const;

/** A leaf of a calendar with rewards for one step, such as a level or some minutes. Each feature derives its own. */
export class RewardLeaf extends Component {
  leaf = ref(Leaf);
  items = ref(Node);
  getBtn = optional(Node);
  /** Says that it cannot be claimed yet. */
  notFinished = optional(Node);
  /** The last step has a look of its own until it is reached. */
  isLast = false;

  protected draw(title: string, rewards: readonly ItemPair[], state: TaskState): void {
    this.leaf.label.text = title;
    this.leaf.state = this.isLast && state === TaskState.running ? 'last' : looks[state];
    // Several can wait side by side: all keep the same size, and stay within the edges of a list.
    this.node.setScale(1);
    this.leaf.foot.active = false;
    PropItem.showItems(this.items, rewards);
    if (this.getBtn) this.getBtn.active = state === TaskState.claimable;
    if (this.notFinished) this.notFinished.active = state === TaskState.running;
  }
}
