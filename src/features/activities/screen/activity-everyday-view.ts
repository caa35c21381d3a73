/*
 * Shows the running members of a gathering activity as tabs and loads the page of each when it is
 * first chosen. `_childActId` holds the choice that the other steps go by: a tap sets it at once,
 * before the page is there, so an answer that comes late can be checked against it. Loaded pages
 * are kept and merely hidden until their activity ends. When the list of activities changes, the
 * tabs are compared with it and, if they differ, drawn anew.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { activityKind, hasActivityDot } from '#state/activities';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { type ActivityPage, loadActivityPage, tellEnd } from '#ui/activities/activity-page';
import { ActivityViewObject } from '#ui/activities/activity-view-object';
import { CommonFloor } from '#ui/common/controls/common-floor';
import { ViewEvent } from '#ui/views/view-object';
import { runningMembersOf } from '../activity-list-data';
import { tellGroupDot } from './agg-activity-view';

/** Activities of the day as tabs of one view, with the page of the chosen one below. */
export class ActivityEverydayView extends ActivityViewObject {
  floor = ref(CommonFloor);
  activityNode = ref(Node);
  /** The activity whose page shows; 0 for none. */
  _childActId = 0;
  /**
   * In the order of the buttons on `floor`, since `onBtnClickCB` gets only a position and looks up
   * the id here.
   */
  #tabs: readonly number[] = [];
  readonly #pages = new Map<number, ActivityPage>();

  override init(activityId: number): void {
    super.init(activityId);
    this.refreshAllBtn();
    watchDots(this, this.#showDots);
    overallEventTarget.on('HomeEnterUpdate', this.#followList, this);
  }

  get #membersWithPage(): readonly number[] {
    return runningMembersOf(this._activityId).filter(id => {
      const activity = playerData.activityData.activityMap.get(id)!;
      const kind = activityKind(activity.actType);
      return kind?.page && (kind.hasPage?.(activity) ?? true);
    });
  }

  refreshAllBtn(): void {
    const { activityMap } = playerData.activityData;
    this.#tabs = this.#membersWithPage;
    const buttons = this.#tabs.map(actId => {
      const { icon, name } = sysData.sysActivity.activityConfigs.get(actId)!;
      return {
        actId,
        icon: DRD.icon.activityIcon + icon,
        name,
        redPoint: hasActivityDot(activityMap.get(actId)!),
      };
    });
    // Keeps the choice when positions shift: if 12 is chosen in 11, 12, 13 and 11 ends, its
    // position goes from 1 to 0. A choice that is not among the tabs gives -1, which becomes the
    // first tab.
    const selected = Math.max(0, this.#tabs.indexOf(this._childActId));
    this.floor.init(buttons, this.onBtnClickCB, selected);
  }

  onBtnClickCB = async (position: number): Promise<void> => {
    const actId = this.#tabs[position] ?? 0;
    if (!actId || actId === this._childActId) return;
    this.#pages.get(this._childActId)?.view.sendEvent(ViewEvent.close);
    this._childActId = actId;
    const known = this.#pages.get(actId);
    if (known) {
      known.refresh();
      this.#showChosen();
      return;
    }
    const isThere = await loadActivityPage(actId, this._activityId, page => {
      // The view may have closed during loading. Going from one tab to another and back can also
      // load the same page twice; the copy that comes second is destroyed, so that each activity
      // has one page.
      if (!this.activityNode.valid || this.#pages.has(actId)) {
        page.view.node.destroy();
        return;
      }
      this.#pages.set(actId, page);
      page.place(this.activityNode, this);
      page.view.whenSeen(this.#showChosen);
    });
    // If another tab was chosen meanwhile, its choice must not be reset by this failure.
    if (isThere || !this.valid || this._childActId !== actId) return;
    // The next tap asks for it again.
    this._childActId = 0;
    this.#showChosen();
  };

  /** Goes to the tab of an activity. */
  override changeToSubActivity(actId: number): void {
    const tab = this.floor.btnMap.get(actId);
    if (tab) this.floor.onHandleBtnCB(tab);
  }

  /** The first tab of a kind; false if there is none. */
  onclickModelType(modelId: number): boolean {
    const { activityMap } = playerData.activityData;
    const actId = this.#tabs.find(id => activityMap.get(id)?.actType === modelId);
    if (actId) this.changeToSubActivity(actId);
    return !!actId;
  }

  override sendEvent(event: ViewEvent): void {
    super.sendEvent(event);
    this.#pages.get(this._childActId)?.view.sendEvent(event);
    if (event === ViewEvent.close) tellGroupDot(this._activityId);
  }

  /** What has begun comes. What has ended goes, and whoever is looking at it is told. */
  #followList = (): void => {
    const running = this.#membersWithPage;
    // Compared as text, so a new order counts as a change too: `11,12` is not `12,11`.
    if (String(running) === String(this.#tabs)) return;
    const ended = this.#tabs.filter(id => !running.includes(id));
    for (const id of ended) {
      this.#pages.get(id)?.view.node.destroy();
      this.#pages.delete(id);
    }
    if (ended.includes(this._childActId)) {
      tellEnd();
      // Cleared before the tabs are drawn, so that the first one left is selected.
      this._childActId = 0;
    }
    this.refreshAllBtn();
  };

  /** Until a new page can be seen, the one before stays. */
  #showChosen = (): void => {
    for (const [actId, { view }] of this.#pages) view.node.active = actId === this._childActId;
  };

  #showDots = (): void => {
    for (const actId of this.#tabs) {
      const activity = playerData.activityData.activityMap.get(actId);
      // An activity that has left the map while its tab still stands shows no dot.
      this.floor.refreshBtnRedPoint(actId, !!activity && hasActivityDot(activity));
    }
  };
}
