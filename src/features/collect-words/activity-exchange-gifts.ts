/*
 * Shows the trades of an activity's group as a list, with the used-up ones last, and tells the
 * player on opening which characters he holds. `init` opens that window once, while `refresh`
 * builds the rows anew and also runs after changes to the bag. Both get their trades from
 * `tradesOf`, which goes from the group's row to the rows of its shop.
 */
import { ref } from '#engine/refs';
import { activityRecord } from '#state/activities';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { isMarkedForToday, openHelpWindow, putLast } from '#state/utils';
import { closeAtEnd } from '#ui/activities/activity-page';
import { TimedPage } from '#ui/activities/timed-page';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ActivityEveryDaySVItem5 } from './activity-every-day-sv-item5';
import { QUIET_TODAY } from './collect-characters-view';
import { isUsedUp, type TradeRow } from './trades';

/** Words whose characters the player collects, and trades for rewards. */
export class ActivityExchangeGifts extends TimedPage {
  content = ref(RowList);

  override onLoad(): void {
    super.onLoad();
    overallEventTarget.on('BagItemChange', this.#bagChanged, this);
  }

  override init(parentActId: number, actId: number): void {
    super.init(parentActId, actId);
    // Stands here and not in `refresh`, or each change in the bag would open the window again.
    this.#showCharacters();
  }

  override refresh(): void {
    const record = activityRecord(ACTIVITY_MODE_TYPE.COLLECT_WORD, this._actId);
    if (!record) return;
    const trades = tradesOf(this.group);
    const isLast = (row: TradeRow) => isUsedUp(row, record);
    const rows = putLast(trades, isLast);
    this.content.showRows(rows, ActivityEveryDaySVItem5, (item, row) =>
      item.init(this._parentActId, this._actId, row),
    );
  }

  onTipsBtnClickCB(): void {
    openHelpWindow(sysData.sysActGeneric.getActivityGenericCollectRefByGroup(this.group)?.desc);
  }

  /** A trade changes several items at once. */
  #bagChanged = (): void => this.scheduleOnce(this.#refreshOnce);

  /**
   * A field, so that `scheduleOnce` gets the same function for each of the changes and not a new
   * one every time.
   */
  #refreshOnce = (): void => this.refresh();

  /** Tells what the player has collected, unless he wants to hear no more of it today. */
  #showCharacters(): void {
    if (isMarkedForToday(QUIET_TODAY)) return;
    // Words share characters, such as 花 in 花月 and 花好; the set keeps each item from being shown
    // twice.
    const ids = new Set(tradesOf(this.group).flatMap(({ material }) => material.map(([itemId]) => itemId)));
    const items = [...ids].map(itemId => ({ itemId, amount: playerData.bag.getAmount(itemId) }));
    const owned = items.filter(({ amount }) => amount > 0);
    // With no characters in the bag the window would be empty, so it isn't opened.
    if (owned.length === 0) return;
    viewManage.open('view/activity/activity_everyday/collect_characters', view => {
      view.init(owned);
      closeAtEnd(view, this._actId);
    });
  }
}

/**
 * An unknown group gives an empty list. An id without a row becomes an empty array, which
 * `flatMap` drops, so callers never meet undefined.
 */
export function tradesOf(group: number): TradeRow[] {
  const { sysActGeneric } = sysData;
  const ids = sysActGeneric.getActivityGenericCollectRefByGroup(group)?.shop ?? [];
  return ids.flatMap(id => sysActGeneric.getActivityGenericCollectShopRefById(id) ?? []);
}
