/*
 * Offers items for watching a video and hides itself when the day's share is used up. init() keeps
 * the offer and draws it, and refresh() compares its counter with the limit. After the video the
 * rewards are taken first, then counted, then shown.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import type { CycleOperType } from '#state/public-def/counters';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { dropItems } from '#state/utils';
import { ItemCell } from '#ui/kit/item-cell';
import { setItemIcon } from '#ui/widgets/item-icon';
import { watchVideo } from '#ui/widgets/video';

/**
 * What a view offers: `take` fetches the rewards, and an empty result means that nothing was
 * granted.
 */
interface Offer {
  video: number;
  counter: CycleOperType;
  gift: ItemPair;
  take(): Promise<Parameters<typeof dropItems>[0]>;
}

/** A video that brings something for the field, some times a day. */
export class VideoGift extends Component {
  item = ref(ItemCell);
  text = ref(Label);
  button = ref(Node);
  #offer!: Offer;

  init(offer: Offer): void {
    this.#offer = offer;
    const [itemId, amount] = offer.gift;
    setItemIcon(this.item.icon, itemId);
    this.item.quality = sysData.sysItem.qualityOf(itemId);
    this.item.count.text = `x${amount}`;
    overallEventTarget.on('updateDayAlarmClock', this.refresh, this);
    this.refresh();
  }

  refresh(): void {
    // The limit is common to the offers, while the counter is each one's own. With a limit of 5
    // and 2 watched, the text says 3/5.
    const most = sysData.sysHome.homeConfigRef.manorAds;
    const left = most - playerData.cycle.getCysNum(this.#offer.counter);
    this.text.text = `看视频免费领取（${left}/${most}）`;
    this.node.active = left > 0 && !playerData.isReview;
  }

  onclickVideo(): void {
    const { video, counter, take } = this.#offer;
    watchVideo(video, async () => {
      const rewards = await take();
      if (!rewards) return;
      // Counted only once the rewards are there, but before the check of `valid`, so that a view
      // closed meanwhile doesn't lose the count.
      playerData.cycle.countUp(counter);
      if (!this.valid) return;
      dropItems(rewards, this.button);
      this.refresh();
    });
  }
}
