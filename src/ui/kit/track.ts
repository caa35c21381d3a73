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
    this.item.gray.active = !isReached;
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

/** How far the player has come, with rewards on the way. They stand equally far apart, whatever they take. */
export class Track extends Component {
  places: Places = 'middle';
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
    this.bar.progress = shareOf(value, steps, start, this.places);
    const width = this.steps.content.width / steps.length;
    this.steps.showRows(steps, TrackStepItem, (row, step) => {
      row.node.width = width;
      row.init(step, value >= step.at, () => claim(step));
    });
  }
}

function shareOf(value: number, steps: readonly TrackStep[], start: number, places: Places): number {
  const next = steps.findIndex(({ at }) => value < at);
  if (next < 0) return steps.length > 0 ? 1 : 0;
  const from = next === 0 ? start : steps[next - 1]!.at;
  const part = (value - from) / (steps[next]!.at - from);
  if (places === 'end') return (next + part) / steps.length;
  if (places === 'ends') return next === 0 ? 0 : (next - 1 + part) / (steps.length - 1);
  return (next === 0 ? part / 2 : next - 0.5 + part) / steps.length;
}
