/*
 * Puts the war order page on a screen of its own and decides which war order that is. An id found
 * by openWarOrder is handed to the view, which translates it into the activity id that the page
 * works with.
 */
import { ref } from '#engine/refs';
import { renewActivity } from '#state/activities';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { closeAtEnd, tellEnd } from '#ui/activities/activity-page';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { WarOrderPage } from './war-order-page';

/** A war order on a screen of its own. */
export class ActivityWarOrderView extends FullScreenView {
  page = ref(WarOrderPage);

  init(warOrderId: number): void {
    const actId = sysData.sysActRechargeGift.getWarOrderActId(warOrderId);
    // There is no parent page here, hence the 0. The page has to know its activity before it is
    // refreshed.
    this.page.init(0, actId);
    this.page.refresh();
    renewActivity(actId);
    closeAtEnd(this, actId);
  }

  onclickClose(): void {
    tellRed(RedPointType.rechargeGift);
    this.close();
  }
}

/** The first that runs, unless one is named. */
export function openWarOrder(warOrderId?: number): void {
  const { battleConfigs } = sysData.sysActRechargeGift;
  const runs = (id: number) =>
    playerData.activityData.activityTimeMap.has(sysData.sysActRechargeGift.getWarOrderActId(id));
  // A named id passes the same test as the rest, so one whose activity has no time ends in the
  // message below, not in an empty screen.
  const id = (warOrderId === undefined ? [...battleConfigs.keys()] : [warOrderId]).find(runs);
  if (id === undefined) {
    tellEnd();
    return;
  }
  viewManage.open(DRD.viewObject.activityWarOrder, view => view.init(id));
}
