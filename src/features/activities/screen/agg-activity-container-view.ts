/*
 * Opens the page of one activity in a full-screen view of its own. `openAlone` turns away an
 * activity that the player's map lacks, brings a view that already shows it to the front, or else
 * loads a new one. A new view gets `setParentActId`, `show` and `init` in that order, as `init`
 * passes the parent's id on at once. The page comes later by callback, and from then on
 * `sendEvent` hands it the view's events.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { type ActivityPage, closeAtEnd, loadActivityPage, tellEnd } from '#ui/activities/activity-page';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import type { ViewEvent } from '#ui/views/view-object';

/** Shows the page of one activity by itself. */
export class AggActivityContainerView extends FullScreenView {
  content = ref(Node);
  title = ref(Label);
  _actId = 0;
  _parentActId = 0;
  #page: ActivityPage | null = null;

  /** Before `init`, when the page is opened from the activity around it. */
  setParentActId(activityId: number): void {
    this._parentActId = activityId;
  }

  init(activityId: number): void {
    this._actId = activityId;
    this.title.text = sysData.sysActivity.activityConfigs.get(activityId)?.name ?? '';
    closeAtEnd(this, activityId);
    loadActivityPage(activityId, this._parentActId, page => {
      // The page comes by callback, and by then `content` may no longer be valid to hold it.
      if (!this.content.valid) return;
      this.#page = page;
      page.place(this.content, this);
    });
  }

  /** The page is closed, hidden and shown with this view. */
  override sendEvent(event: ViewEvent): void {
    super.sendEvent(event);
    // Until the page has come `#page` is null, and events reach this view alone.
    this.#page?.view.sendEvent(event);
  }
}

export function openAlone(activityId: number, parentActId = 0): void {
  if (!playerData.activityData.activityMap.has(activityId)) {
    tellEnd();
    return;
  }
  const path = DRD.viewObject.aggActivityContainerView;
  // `_actId` is 0 until `init`, so a view that is still loading doesn't match.
  const isSame = (view: AggActivityContainerView) => view._actId === activityId;
  if (viewManage.bringToFront(path, isSame)) return;
  viewManage.shortLoad(path, view => {
    view.setParentActId(parentActId);
    view.show();
    view.init(activityId);
  });
}
