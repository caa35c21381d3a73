/*
 * Lets the player pick a manure and an amount, and hands both to `onManureCb`; applying them is up
 * to the caller. `groundItem` has to be set before onLoad(), which shows the choice of amount only
 * for a single plot. The amount is kept between 1 and what is useful and in the bag, and falls
 * back to 1 whenever a row is selected.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ParkVideo } from '#features/home-park/park-videos';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { HomeManorItem } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { durationText, getSecond, showPropSourceView } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import type { GroundItem } from '../field/ground-item';
import { SeedChoice, SeedItem } from './seed-item';
import { VideoGift } from './video-gift';

const { Item_manure_1, Item_manure_2 } = HomeManorItem;
const kinds = [Item_manure_1, Item_manure_2];

/** How to make crops ripen sooner: one plot with so much of it, or all of them with one each. */
export class ManureView extends ViewObject {
  seedItems = refs(SeedItem);
  lookAdv = ref(VideoGift);
  addNode = ref(Node);
  mcount = ref(Label);
  mtime = ref(Label);
  /** Nothing for all plots at once. */
  groundItem: GroundItem | null = null;
  onManureCb: (manure: number, amount: number) => unknown = () => {};
  #choice!: SeedChoice;
  #amount = 1;

  override onLoad(): void {
    // The rows need their item ids before SeedChoice looks them up in the bag.
    this.#draw();
    this.addNode.active = this.groundItem !== null;
    // SeedChoice already reports a change from within its constructor, when `#choice` is still
    // unset. #set() reads `#choice`, so it is put off until the assignment is done.
    this.#choice = new SeedChoice(this.seedItems, () => this.scheduleOnce(() => this.#set(1)));
    const { manureAd } = sysData.sysHome.homeConfigRef;
    const take = () => playerData.manorData.takeGift('onAdManor');
    this.lookAdv.init({
      video: ParkVideo.manure,
      counter: CycleOperType.Day0_homeManorAd,
      gift: manureAd,
      take,
    });
    overallEventTarget.on('BagItemChange', this.#draw, this);
  }

  override refresh(): void {
    this.lookAdv.refresh();
  }

  #draw = (): void => {
    for (const [i, item] of kinds.entries())
      this.seedItems[i]!.init(item, `提前${durationText(sysData.sysHome.manureTimeOf(item))}成熟`);
  };

  /**
   * Seconds by which one piece of the selected manure shortens the growth.
   */
  get #saved(): number {
    return sysData.sysHome.manureTimeOf(this.#choice.selected.itemId);
  }

  /** More would be wasted. */
  get #most(): number {
    // With 1000 seconds left and 300 saved by each, four are useful; with three in the bag the
    // answer is 3. For all plots there is no end time, `left` is negative and the answer is 1. An
    // empty bag gives 1 as well.
    const left = (this.groundItem?.getManorCell()?.time ?? 0) - getSecond();
    const useful = Math.max(1, Math.ceil(left / this.#saved));
    return Math.max(1, Math.min(useful, playerData.bag.getAmount(this.#choice.selected.itemId)));
  }

  #set(amount: number): void {
    this.#amount = Math.min(this.#most, Math.max(1, amount));
    this.mcount.text = String(this.#amount);
    this.mtime.text = `提前${durationText(this.#amount * this.#saved)}`;
  }

  onclickAmount(_event: unknown, by: string): void {
    // Any text but 'most' is a number to add: '-1' at an amount of 1 gives 0, which #set() raises
    // to 1 again.
    this.#set(by === 'most' ? this.#most : this.#amount + Number(by));
  }

  async onclickManure(): Promise<void> {
    const { itemId } = this.#choice.selected;
    if (playerData.bag.getAmount(itemId) === 0) {
      showPropSourceView(itemId, false);
      return;
    }
    this.close();
    // Limited once more, because the crop has grown on since the amount was set and may need less
    // now.
    await this.onManureCb(itemId, Math.min(this.#amount, this.#most));
  }
}
