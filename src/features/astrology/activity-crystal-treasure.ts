/*
 * Shows the gift packs of an astrology activity and how much of its material the player holds.
 * init has to come first, as the record and tables are found by the activity's id. After that a
 * changed record redraws the page, while a changed bag renews only the amount.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { showGifts } from '#features/activities/gifts';
import { DrawOption } from '#features/prize-draws/rows';
import { activityRecord } from '#state/activities';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { closeAtEnd } from '#ui/activities/activity-page';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { starTablesOf } from './star-lookup';

/** Sells the stones that astrology takes. */
export class ActivityCrystalTreasure extends HalfFullScreenView {
  itemTxt = ref(Label);
  content = ref(RowList);
  #actId = 0;

  init(actId: number): void {
    this.#actId = actId;
    overallEventTarget.on('ActivityRecordChange', this.refresh, this);
    overallEventTarget.on('BagItemChange', this.refreshItemTxt, this);
    closeAtEnd(this, actId);
    this.refresh();
  }

  get #record() {
    // Looked up at each use and not kept, so a refresh works with the record as it is then.
    return activityRecord(ACTIVITY_MODE_TYPE.WANXIANG_ZHANXING, this.#actId);
  }

  refreshItemTxt = (): void => {
    const star = this.#record && starTablesOf(this.#actId, this.#record).star;
    if (star) this.itemTxt.text = `${playerData.bag.getAmount(star.cost)}`;
  };

  /**
   * Called without an id, as init does, it takes its own and passes the check below. An event with
   * the id of another activity is ignored.
   */
  override refresh = (changed = this.#actId): void => {
    const actId = this.#actId;
    const record = this.#record;
    const star = record && starTablesOf(actId, record).star;
    if (!star || changed !== actId) return;
    this.refreshItemTxt();
    showGifts(this.content, {
      actId,
      gifts: star.gift,
      counts: record.giftpack,
      buyOption: DrawOption.buy,
    });
  };
}
