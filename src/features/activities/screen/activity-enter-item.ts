/*
 * Draws the home-screen button of one activity and opens the view behind it. `init` fills the
 * button from the activity, its table row and its kind; later news of dots only redraws the dot. A
 * tap goes to `openActivity`, which can also be called without a button: it looks the activity up
 * by id, brings a matching open view to the front, or else loads one and arranges its closing.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { type Activity, activityKind, hasActivityDot } from '#state/activities';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, getShortTimeTxt, setSprite } from '#state/utils';
import { closeAtEnd, tellEnd } from '#ui/activities/activity-page';
import { ActivityViewObject } from '#ui/activities/activity-view-object';
import { showEntryDot } from '#ui/home/side/entry-dot';
import { countDown } from '#ui/kit/count-down';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';

/** The button of an activity on the home screen. */
export class ActivityEnterItem extends Component {
  icon = ref(Sprite);
  activityName = ref(Label);
  duration = ref(Label);
  spineAni = ref(Node);
  #activity: Activity | null = null;

  override onLoad(): void {
    watchDots(this, this.setActivityRedPoint);
  }

  init(activity: Activity): void {
    this.#activity = activity;
    const row = sysData.sysActivity.activityConfigs.get(activity.actId)!;
    const { button = {} } = activityKind(activity.actType) ?? {};
    this.activityName.text = row.name;
    void setSprite(this.icon, DRD.icon.activityIcon + row.icon);
    this.duration.node.active = !!button.hasCountdown;
    this.spineAni.active = !!button.shines;
    this.refreshTimeTxt();
    this.setActivityRedPoint();
  }

  setActivityRedPoint = (): void => {
    // The watcher is set up in `onLoad`, which can run before `init` has given the button its
    // activity.
    if (!this.#activity) return;
    const isRed = hasActivityDot(this.#activity);
    showEntryDot(this.node, isRed);
    // Set both ways, so that such a button comes back when its dot does.
    if (activityKind(this.#activity.actType)?.button?.needsDot) this.node.active = isRed;
  };

  refreshTimeTxt(): void {
    // The end is read when the function is called, because `init` can run again on a standing
    // button with another activity object.
    countDown(this.duration, () => (this.#activity?.endTime ?? 0) - getSecond(), getShortTimeTxt);
  }

  /** Gives the view once it is there. */
  onclickButton(_event?: unknown, _data?: string, opensItself = false): Promise<ViewObject | undefined> {
    playerData.activityData.activityListView?.resetCloseExEnterTimer();
    return openActivity(this.#activity?.actId ?? 0, this, opensItself);
  }
}

/** Opens an activity that has a view of its own, and gives the view once it is there. */
export async function openActivity(
  actId: number,
  button?: Component,
  opensItself = false,
): Promise<ViewObject | undefined> {
  const activity = playerData.activityData.activityMap.get(actId);
  // A caller may hold an id whose activity has left the map since, so the player is told of the
  // end instead.
  if (!activity) {
    tellEnd();
    return undefined;
  }
  const path: string | undefined = activityKind(activity.actType)?.view;
  if (!path) return undefined;
  // Kinds can share a path, as the two with `view/aggActivityView` do, so the path alone does not
  // tell whose view is open. Views of other classes match by path.
  const isSame = (view: ViewObject) => !(view instanceof ActivityViewObject) || view._activityId === actId;
  const open = viewManage.bringToFront(path, isSame);
  if (open) return open;
  return viewManage.shortLoad(path, (view: ViewObject) => {
    // The view gets its activity before it is shown.
    if (view instanceof ActivityViewObject) view.init(actId, button, opensItself);
    view.show();
    if (!(view instanceof ActivityViewObject && view.endsItself)) closeAtEnd(view, actId);
  });
}
