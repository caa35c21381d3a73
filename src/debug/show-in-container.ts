import type { Node } from '#engine/node';
import { playerData } from '#state/player-data';
import { ActivityPage } from '#ui/activities/activity-page';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';

/** Fills the page of an activity as the view around it would. */
export function showInContainer(page: Node, actId: number, record: object): void {
  playerData.actAlchemyData[actId] = record;
  const view = page.getComponent(ViewObject)!;
  new ActivityPage(actId, 0, view).place(viewManage.layer1, view);
}
