/*
 * Fills a window from one push about stages passed offline: the title and number of the new stage,
 * the number of the earlier one, and the coins and boxes won. The caller supplies the earlier
 * stage id, and closing emits an event for listeners elsewhere.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { PushOf } from '#messages/pushes';
import { overallEventTarget } from '#state/overall-event-target';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';

const { ItemIdBox, ItemIdCoin } = ItemIdStatic;

/** Stages that the hero has passed while the player was away. */
export class LevelOffline extends ViewObject {
  currLevel = ref(Label);
  prveLevel = ref(Label);
  nextLevel = ref(Label);
  gold = ref(Label);
  box = ref(Label);

  /** Only shows: the home screen has stored it all when it came. */
  init({ rewards = [], newStageId = 0 }: PushOf<'onStageOfflinePass'>, stageBefore: number): void {
    const { sysLevel } = sysData;
    // Entries for one item are not summed: amounts of 5 and then 8 give 8. An item without an
    // entry gives 0.
    const won = (id: number) => rewards.findLast(({ itemId }) => itemId === id)?.amount ?? 0;
    this.currLevel.text = sysLevel.getStageTitle(newStageId);
    this.prveLevel.text = String(sysLevel.getLevelSort(stageBefore));
    this.nextLevel.text = String(sysLevel.getLevelSort(newStageId));
    this.gold.text = changeNumToK(won(ItemIdCoin), 2);
    this.box.text = String(won(ItemIdBox));
  }

  override close(): void {
    super.close();
    overallEventTarget.emit('GuideStrengMsg');
  }
}
