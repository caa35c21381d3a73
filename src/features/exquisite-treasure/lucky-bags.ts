/*
 * Two views work in turn here. The first lists the bags of the activity's shop and draws the list
 * again when the activity's record changes. A purchase hands its rewards to `openBag`, which opens
 * the second view; that one plays the animation of a bag and then calls back to show the won
 * cards.
 */
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { showGifts } from '#features/activities/gifts';
import { DrawOption } from '#features/prize-draws/rows';
import { showWonCards } from '#features/prize-draws/won-cards';
import type { ItemChange } from '#messages/records/item-change';
import { activityRecord, secondsLeftIn } from '#state/activities';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { closeAtEnd } from '#ui/activities/activity-page';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';

const { EXQUISITE_TREASURE } = ACTIVITY_MODE_TYPE;

/** Sells the coins of the exquisite treasure in bags with other things. */
export class ActivityExquisiteLuckyBag extends HalfFullScreenView {
  timeTxt = ref(Label);
  content = ref(RowList);
  #actId = 0;

  init(actId: number): void {
    // Has to be set before `refresh` runs, which compares with it and reads the record and the
    // config by it.
    this.#actId = actId;
    overallEventTarget.on('ActivityRecordChange', this.refresh, this);
    closeAtEnd(this, actId);
    countDown(this.timeTxt, () => secondsLeftIn(actId));
    this.refresh();
  }

  /**
   * The event passes the id of the activity whose record changed; a call without one means this
   * activity. The list stays as it is when another activity changed, or when the record or the
   * shop row is missing.
   */
  override refresh = (changed = this.#actId): void => {
    const actId = this.#actId;
    const record = activityRecord(EXQUISITE_TREASURE, actId);
    const [group = 0] = sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];
    const shop = sysData.sysLinglongTreasure.getLinglongTreasureShopByGroup(group);
    if (!record || !shop || changed !== actId) return;
    const offers = { actId, gifts: shop.gift, counts: record.giftpack, buyOption: DrawOption.buy };
    showGifts(this.content, { ...offers, show: openBag });
  };
}

/** Shows how a bag opens, and then what was in it. */
function openBag(rewards: readonly ItemChange[]): void {
  viewManage.open('view/activity/activity_exquisite_treasure/activity_fudai_eff', view =>
    view.setData(() => showWonCards('福袋开启', rewards)),
  );
}

/** Seconds. */
const SHAKE = 0.8;
const BURST = 0.3;

/** A lucky bag opens. */
export class ActivityFudaiEff extends FullScreenView {
  bag = ref(Node);
  /**
   * Does nothing until `setData` replaces it, so the view also runs without data. It is read only
   * when the animation ends.
   */
  #opened: () => void = () => {};

  setData(opened: () => void): void {
    this.#opened = opened;
  }

  override onEnable(): void {
    void audioManage.playOneShot('sound/sound_3');
    const { bag } = this;
    tween(bag)
      .during(SHAKE, share => {
        // The swing widens with time up to 14 degrees; 40 radians make a little over six swings.
        bag.angle = 14 * share * Math.sin(share * 40);
        bag.setScale(1 + 0.2 * share);
      })
      .during(BURST, share => {
        // Goes on from the 1.2 at which the shaking ends, and reaches 2.7 as the bag fades out.
        bag.setScale(1.2 + 1.5 * share);
        bag.opacity = 255 * (1 - share);
      })
      .call(() => {
        // Closes first, so that the cards do not open beneath this view.
        this.close();
        this.#opened();
      })
      .start();
  }
}
