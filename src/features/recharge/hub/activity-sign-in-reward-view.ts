/*
 * Lists the entrances and sorts them anew whenever the view is enabled or the watched red points
 * change. Each row is handed to an `ActivityRGEnterItem`, which draws its own dot by the same
 * check that is used for sorting.
 */
import { ref } from '#engine/refs';
import { watchDots } from '#state/dots';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { RowList } from '#ui/kit/row-list';
import { HomeEnterViewObject } from '#ui/views/home-enter-view-object';
import { signInRewards } from '../activity-recharge-data';
import { ActivityRGEnterItem } from './activity-rg-enter-item';

/** The ways into what pays for recharges, those first where something waits. */
export class ActivitySignInRewardView extends HomeEnterViewObject {
  content = ref(RowList);

  override start(): void {
    watchDots(this, this.#build, [RedPointType.rechargeGift]);
  }

  override onEnable(): void {
    this.#build();
  }

  #build = (): void => {
    const isRed = (row: (typeof rows)[number]) => playerData.activityRechargeData.checkEntranceRed(row);
    const rows = signInRewards();
    // Filtering twice keeps the table's order within both groups: of A, B, C with only B waiting,
    // the result is B, A, C.
    const sorted = [...rows.filter(isRed), ...rows.filter(row => !isRed(row))];
    this.content.showRows(sorted, ActivityRGEnterItem, (item, row) => item.init(row));
  };
}
