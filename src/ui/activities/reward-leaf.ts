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

/** Cells of full size that a leaf has room for, side by side. */
const ROOM = 1.6;

/** The scale at which so many rewards have room on a leaf; `usual` is that of a few. */
export const scaleOnLeaf = (count: number, usual: number): number => Math.min(usual, ROOM / count);

/** A leaf of a calendar with rewards for one step, such as a level or some minutes. Each feature derives its own. */
export class RewardLeaf extends Component {
  leaf = ref(Leaf);
  items = ref(Node);
  getBtn = optional(Node);
  /** Says that it cannot be claimed yet. */
  notFinished = optional(Node);
  /** The last step has a look of its own until it is reached. */
  isLast = false;
  #scale = 0;

  protected draw(title: string, rewards: readonly ItemPair[], state: TaskState): void {
    this.leaf.label.text = title;
    this.leaf.state = this.isLast && state === TaskState.running ? 'last' : looks[state];
    // Several can wait side by side: all keep the same size, and stay within the edges of a list.
    this.node.setScale(1);
    this.leaf.foot.active = false;
    PropItem.showItems(this.items, rewards);
    this.#scale ||= this.items.scaleX;
    // The last one is as wide as the page.
    if (!this.isLast) this.items.setScale(scaleOnLeaf(rewards.length, this.#scale));
    if (this.getBtn) this.getBtn.active = state === TaskState.claimable;
    if (this.notFinished) this.notFinished.active = state === TaskState.running;
  }
}
