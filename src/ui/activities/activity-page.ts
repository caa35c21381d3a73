import type { Node } from '#engine/node';
import { activityKind, renewActivity } from '#state/activities';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import { SysTips } from '../tips/sys-tips';
import { HomeEnterViewObject } from '../views/home-enter-view-object';
import { viewManage } from '../views/view-manage';
import type { ViewObject } from '../views/view-object';
import { AggSubActivityView } from './agg-sub-activity-view';

/** The page of one activity within a view of others. The view closes it when it closes itself. */
export class ActivityPage {
  constructor(
    readonly actId: number,
    readonly parentActId: number,
    readonly view: ViewObject,
  ) {}

  get #activity() {
    return playerData.activityData?.activityMap.get(this.actId);
  }

  get #kind() {
    return activityKind(this.#activity?.actType ?? 0);
  }

  /** Puts the page where it belongs, the first time. */
  place(content: Node, around: ViewObject): void {
    const { view, actId, parentActId } = this;
    if (this.#kind?.fillPage) this.#kind.fillPage(view, parentActId, actId);
    else if (view instanceof AggSubActivityView || view instanceof HomeEnterViewObject)
      view.init(parentActId, actId);
    this.refresh();
    if (view instanceof HomeEnterViewObject) {
      view._activityId = actId;
      view.setSubViewMode(content);
      view.setHomeEnterViewMode(around);
      view.show();
    } else content.addChild(view.node);
  }

  /** The page has come into sight. */
  refresh(): void {
    const { view, actId, parentActId } = this;
    if (this.#kind?.showPage) this.#kind.showPage(view, parentActId, actId);
    else if (view instanceof AggSubActivityView) view.refresh();
    renewActivity(actId);
  }
}

/** Loads the page of a running activity. False when there is none, or it can't be had. */
export async function loadActivityPage(
  actId: number,
  parentActId: number,
  loaded: (page: ActivityPage) => void,
): Promise<boolean> {
  const path = activityKind(playerData.activityData?.activityMap.get(actId)?.actType ?? 0)?.page;
  const ready = (view: unknown) => loaded(new ActivityPage(actId, parentActId, view as ViewObject));
  return !!path && (await viewManage.shortLoad(path, ready)) !== undefined;
}

/** Several views can close together, and one tip will do. */
let toldAt = 0;

export function tellEnd(): void {
  if (toldAt !== getSecond()) viewManage.showTips('活动已结束');
  toldAt = getSecond();
}

/** The same in a box, for views that stay until the player has read it. */
export function askToClose(view: ViewObject): void {
  const box = SysTips.show('活动已结束', '确定');
  if (!box) return;
  box.cbOk = () => {
    box.remove();
    if (view.valid) view.close();
  };
}

/** When the activity ends, the view says so and closes. One that is hidden waits until it is back. */
export function closeAtEnd(view: ViewObject, actId: number): void {
  const look = () => {
    const closeTime = playerData.activityData?.activityMap.get(actId)?.closeTime ?? 0;
    if (closeTime > getSecond() || !view.node.parent) return;
    view.unschedule(look);
    tellEnd();
    view.close();
  };
  view.schedule(look, 1);
}
