/*
 * Lists the cards of two families and runs the free daily gift. `init` fills the list and also
 * handles `UpdateActivityRecharge`, so each such event redraws the rows with records read anew.
 * The dot on the gift button and the click on it both ask `getPrivilegeDayFreeRed`, so they agree
 * on whether a gift waits.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { dropItems, showRedPoint } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { HomeEnterViewObject } from '#ui/views/home-enter-view-object';
import { viewManage } from '#ui/views/view-manage';
import type { CardRow } from '../rows';
import { PrivilegeCardItem } from './privilege-card-item';

/** The month card and the lifetime card, as `type` names them. */
const families = [2, 3];

/** The great cards, and a free gift each day. */
export class PrivilegeCardView extends HomeEnterViewObject {
  cards = ref(RowList);
  dayGiftBtn = ref(Node);

  override onLoad(): void {
    overallEventTarget.on('UpdateActivityRecharge', this.init, this);
    watchDots(this, this.#showDot);
  }

  override init(): void {
    this.cards.showRows(this.getDisplayPrivilegeCardConfig(), PrivilegeCardItem, (item, config) =>
      item.init({ config, cardVo: playerData.activityRechargeData.getCardVoById(config.id) }),
    );
    this.#showDot();
  }

  /** Of each card the levels in force, or the first one. */
  getDisplayPrivilegeCardConfig(): CardRow[] {
    // With levels 1 and 2 in force both are listed; with none in force, the first row alone. A
    // family without rows adds nothing.
    return families.flatMap(family => {
      const levels = sysData.sysActRechargeGift.powerCardConfTypeDic[family] ?? [];
      const active = levels.filter(
        ({ id }) => playerData.activityRechargeData.getCardVoById(id).effect === 1,
      );
      return active.length > 0 ? active : levels.slice(0, 1);
    });
  }

  /**
   * An arrow field, because `watchDots` gets the bare function and `this` must still be the view.
   */
  #showDot = (): void => {
    showRedPoint(this.dayGiftBtn, playerData.activityRechargeData.getPrivilegeDayFreeRed());
  };

  onclickDayGift(): void {
    const data = playerData.activityRechargeData;
    if (!data.getPrivilegeDayFreeRed()) viewManage.showTips('今日已领取');
    else {
      data.requestGetDayGift(result => {
        // The view may have closed before the answer comes.
        if (this.valid) dropItems(result.data?.reward, this.dayGiftBtn, true);
      });
    }
  }
}
