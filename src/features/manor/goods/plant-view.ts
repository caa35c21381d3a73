/*
 * Lists the crops with the growth time and harvest they have in the player's own manor, and hands
 * the chosen seed to `plantCb`. A change of the bag redraws the rows but leaves the selection
 * alone. A video can bring more seeds.
 */
import { ref, refs } from '#engine/refs';
import { ParkVideo } from '#features/home-park/park-videos';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { sysData } from '#state/sys-data';
import { durationText, showPropSourceView } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { growthTimeIn, harvestIn } from '../manor';
import { SeedChoice, SeedItem } from './seed-item';
import { VideoGift } from './video-gift';

/** What to sow. */
export class PlantView extends ViewObject {
  seedItems = refs(SeedItem);
  gift = ref(VideoGift);
  plantCb: (seed: number) => unknown = () => {};
  #choice!: SeedChoice;

  override onLoad(): void {
    // Has to precede SeedChoice, whose constructor checks the bag for the item id of each row.
    this.#draw();
    this.#choice = new SeedChoice(this.seedItems);
    const { seedAd } = sysData.sysHome.homeConfigRef;
    const take = () => playerData.manorData.takeGift('onAdSeedReward');
    this.gift.init({ video: ParkVideo.seeds, counter: CycleOperType.Day0_homeSeedAd, gift: seedAd, take });
    overallEventTarget.on('BagItemChange', this.#draw, this);
  }

  override refresh(): void {
    this.gift.refresh();
  }

  #draw = (): void => {
    const { record } = playerData.manorData;
    for (const [i, row] of sysData.sysHome.homeFincaAwardRefs.entries()) {
      const time = durationText(growthTimeIn(record, row.id));
      // Crops beyond the rows that the view has are passed over.
      this.seedItems[i]?.init(row.seed, `${time}成熟，收获${harvestIn(record, row.id)}个供品`);
    }
  };

  async onclickPlant(): Promise<void> {
    const { itemId } = this.#choice.selected;
    // Without the seed the player is shown where to get it, and this view stays open for another
    // choice.
    if (playerData.bag.getAmount(itemId) === 0) {
      showPropSourceView(itemId, false);
      return;
    }
    this.close();
    await this.plantCb(itemId);
  }
}
