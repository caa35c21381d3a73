import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { ItemPair } from '#state/public-def/items';
import { XScrollView } from '../../lists/x-scroll-view';
import { HalfFullScreenView } from '../../views/half-full-screen-view';
import { CommonRewardPreItem } from './common-reward-pre-item';
import { CommonRewardTopItem } from './common-reward-top-item';

export interface RewardStep {
  id: number;
  /** What it takes to reach the step. */
  condit: number;
  reward: readonly ItemPair[];
  /** 1 for a step whose rewards stand above the list as well. */
  showReward?: number;
}

/** The rewards of a track of progress, opened at the first step that is not claimed yet. */
export class CommonRewardPreview extends HalfFullScreenView {
  item = ref(Prefab);
  scrollView = ref(ScrollView);
  topItem = ref(Prefab);
  topScrollView = ref(ScrollView);
  title = ref(Label);
  /** "#{1}" stands for what the step takes. */
  textTemp = '第#{1}次';
  floorTextTemp = '';
  #steps: XScrollView | null = null;
  #strip: XScrollView | null = null;

  /** `claimed` holds 1 for the ids of claimed steps. */
  init(
    steps: readonly RewardStep[],
    claimed: Readonly<Record<number, number>>,
    textTemp?: string | null,
    title?: string | null,
    floorTextTemp?: string | null,
  ): void {
    if (textTemp) this.textTemp = textTemp;
    if (title) this.title.text = title;
    if (floorTextTemp) this.floorTextTemp = floorTextTemp;
    this.#steps ??= new XScrollView(this.scrollView);
    this.#strip ??= new XScrollView(this.topScrollView);
    const isClaimed = ({ id }: RewardStep) => claimed[id] === 1;
    const best = steps
      .filter(({ showReward }) => showReward === 1)
      .flatMap(step => step.reward.map(pair => ({ step, pair })));
    this.topScrollView.node.active = best.length > 0;

    this.#steps.showRows(steps, this.item, CommonRewardPreItem, (row, step) =>
      row.initPreview(step.reward, written(this.textTemp, step), isClaimed(step)),
    );
    this.#strip.showRows(best, this.topItem, CommonRewardTopItem, (cell, { step, pair }) => {
      cell.init(...pair, written(this.floorTextTemp, step));
      cell.item.setGetIcon(isClaimed(step));
    });

    const done = steps.filter(isClaimed).length;
    const bestDone = best.filter(({ step }) => isClaimed(step)).length;
    // The lists take their size in the first frame.
    this.scheduleOnce(() =>
      this.scheduleOnce(() => {
        this.scrollView.scrollToPercentVertical(Math.max(0, 1 - (done + 1) / steps.length));
        if (best.length === 0) return;
        this.topScrollView.scrollToPercentHorizontal(Math.min(1, (bestDone + 1) / best.length));
      }),
    );
  }
}

const written = (template: string, { condit }: RewardStep) => template.replace('#{1}', String(condit));
