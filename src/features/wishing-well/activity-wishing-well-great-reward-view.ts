import { ref } from '#engine/refs';
import { audioManage } from '#state/audio-manage';
import type { ItemPair } from '#state/public-def/items';
import { PrizeCard } from '#ui/kit/prize-card';
import { FullScreenView } from '#ui/views/full-screen-view';

/** Seconds for which the card keeps its secret. */
const SECRET = 0.5;

/** Celebrates a great reward. */
export class ActivityWishingWellGreatRewardView extends FullScreenView {
  card = ref(PrizeCard);
  #canClose = false;

  init([itemId, amount]: ItemPair): void {
    this.card.showItem(itemId, amount);
    this.scheduleOnce(() => {
      this.card.turn();
      void audioManage.playOneShot('sound/sound_3');
    }, SECRET);
    // The tap that opened it must not close it.
    this.scheduleOnce(() => {
      this.#canClose = true;
    });
  }

  onclickClose(): void {
    if (this.#canClose) this.close();
  }
}
