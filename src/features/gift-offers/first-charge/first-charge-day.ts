/*
 * Turns the record of a first charge into a state for a day and draws the day's cell by it. The
 * view that owns the cells asks `dayStateOf` and hands the result to `show`; the cell itself keeps
 * no state.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Leaf } from '#ui/kit/leaf';
import { hasRewardOf } from './claims';

/**
 * The numbers serve as indexes into `looks` in `show`, where 2 picks 'today', so the order has to
 * match there.
 */
export const DayState = { offered: 0, waiting: 1, claimable: 2, claimed: 3 } as const;
export type DayState = (typeof DayState)[keyof typeof DayState];

/** Of a day, from 1, by the record of the first charge. */
export function dayStateOf(record: readonly number[], day: number): DayState {
  const [, , isBought, ...claimed] = record;
  // Comes first, since before the purchase neither claims nor dates count.
  if (!isBought) return DayState.offered;
  if (claimed.includes(day)) return DayState.claimed;
  return hasRewardOf(day, record) ? DayState.claimable : DayState.waiting;
}

/** What a day of the first charge brings. */
export class FirstChargeDay extends Component {
  leaf = ref(Leaf);
  items = ref(Node);
  txt_tips = ref(Node);
  txt_desc = ref(Label);
  btn_receive = ref(Node);
  /**
   * Does nothing until the owning view sets it.
   */
  claim: () => unknown = () => {};

  show(day: number, state: DayState, description: string): void {
    this.leaf.label.text = `第${day}天`;
    const looks = ['next', 'next', 'today', 'done'] as const;
    this.leaf.state = looks[state]!;
    this.leaf.foot.active = false;
    this.node.setScale(1);
    this.txt_tips.active = state === DayState.offered;
    this.txt_desc.text = description;
    this.txt_desc.node.active = state === DayState.offered || state === DayState.waiting;
    this.btn_receive.active = state === DayState.claimable;
  }

  onClickReward(): unknown {
    return this.claim();
  }
}
