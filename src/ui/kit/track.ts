import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import type { ItemPair } from '#state/public-def/items';
import { changeNumToK } from '#state/utils';
import { colors } from '../theme';
import { viewManage } from '../views/view-manage';
import { PropItem } from '../widgets/prop-item';
import { RowList } from './row-list';

/** A reward on the way, from `at` on. */
export interface TrackStep {
  at: number;
  reward: ItemPair;
  isClaimed: boolean;
}

const REACHED = '#ffe17a';
const AHEAD = '#7d7a9c';

export class TrackStepItem extends Component {
  item = ref(PropItem);
  num = ref(Label);
  /** Around what can be claimed. */
  light = ref(Node);
  dot = ref(Sprite);

  init(
    { at, reward: [itemId, amount], isClaimed }: TrackStep,
    isReached: boolean,
    claim: () => unknown,
  ): void {
    const canClaim = isReached && !isClaimed;
    this.item.setData({ itemId, amount });
    this.item.got.active = isClaimed;
    const tell = () => viewManage.showTips('已领取');
    this.item.clickHandler = canClaim ? claim : isClaimed ? tell : null;
    this.num.text = changeNumToK(at, 1);
    this.num.color = isReached ? REACHED : colors.textLight;
    this.dot.color = isReached ? REACHED : AHEAD;
    this.light.active = canClaim;
  }
}

/** Where rewards stand: in the middle of equal parts of the bar, at their ends, or from the beginning of the bar on. */
type Places = 'middle' | 'end' | 'ends';

/** Where the first of so many rewards stands, and how long the bar is; 1 is the way from one reward to the next. */
const spacings: Record<Places, (count: number) => [first: number, length: number]> = {
  middle: count => [0.5, count],
  end: count => [1, count],
  ends: count => [0, Math.max(1, count - 1)],
};

/** How far the player has come, with rewards on the way. They stand equally far apart, whatever they take. */
export class Track extends Component {
  places: Places = 'middle';
  /** Where the rewards stand if they aren't equally far apart, as parts of the bar. */
  marks: readonly number[] | null = null;
  label = ref(Label);
  total = ref(Label);
  bar = ref(ProgressBar);
  steps = ref(RowList);

  /**
   * `claim` runs when the player taps a step that he has reached and not claimed. `start` is the value at the beginning
   * of the way, where earlier steps are left out.
   */
  show<Step extends TrackStep>(
    value: number,
    steps: readonly Step[],
    claim: (step: Step) => unknown,
    start = 0,
  ): void {
    this.total.text = changeNumToK(value, 1);
    const goals = steps.map(({ at }) => at);
    const [first, length] = spacings[this.places](steps.length);
    const marks = this.marks ?? goals.map((_, place) => first + place);
    this.bar.progress = shareOf(value, goals, start, marks, this.marks ? 1 : length);
    const width = this.steps.content.width / steps.length;
    this.steps.showRows(steps, TrackStepItem, (row, step) => {
      row.node.width = width;
      row.init(step, value >= step.at, () => claim(step));
    });
  }
}

/**
 * How far a bar is filled that begins at the value `start`, and whose goals stand at `marks` on its `length`: not as far
 * apart as their values.
 */
export function shareOf(
  value: number,
  goals: readonly number[],
  start: number,
  marks: readonly number[],
  length = 1,
): number {
  const next = goals.findIndex(goal => value < goal);
  if (next < 0) return goals.length > 0 ? 1 : 0;
  const [from, mark] = next === 0 ? [start, 0] : [goals[next - 1]!, marks[next - 1]!];
  return (mark + ((value - from) / (goals[next]! - from)) * (marks[next]! - mark)) / length;
}
