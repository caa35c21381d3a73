/*
 * Asks whether the player wants to watch an ad for a free draw. `init` fills in the texts and
 * remembers where the offer came from; after the video, the rewards go out as 'ShopLookAdsRef'.
 * `isRewardView` travels along unchanged, and by it either ShopReward or SummonView takes up the
 * event.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { ViewObject } from '#ui/views/view-object';
import { watchVideo } from '#ui/widgets/video';
import type { DrawType } from '../sys-shop';
import { adsOf, drawForAd, isAdLeft } from './draw';

/** The places of the ads, by the type of the draw. */
const places: Record<DrawType, number> = { 1: 1601, 2: 1602 };

/** Offers a draw for an ad. */
export class ShopIsVideo extends ViewObject {
  text = ref(Label);
  label_ads = ref(Label);
  #type: DrawType = 1;
  #isRewardView = false;

  init(type: DrawType, count: number, isRewardView = false): void {
    this.#type = type;
    this.#isRewardView = isRewardView;
    this.text.text = `观看广告，免费召唤${count}次`;
    const { left, most } = adsOf(type);
    this.label_ads.text = `今日剩余${left}/${most}`;
  }

  onclickWatch(): void {
    const id = this.#type;
    const isRewardView = this.#isRewardView;
    this.close();
    // Counted afresh, because the number shown dates from `init`.
    if (!isAdLeft(id)) return;
    watchVideo(places[id], () =>
      drawForAd(id, rewards => overallEventTarget.emit('ShopLookAdsRef', { id, rewards, isRewardView })),
    );
  }
}
