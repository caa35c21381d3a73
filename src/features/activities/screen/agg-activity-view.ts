/*
 * Shows an activity that gathers others, with a countdown and one button for each member that
 * `runningMembersOf` returns. The view gives its own id to the buttons as their parent, and both a
 * click and `changeToSubActivity` end in `openAlone` with that id. Dots go two ways: a button
 * reads its member's dot from the player's activity map, whereas the view reports the dot of the
 * whole group when it closes.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { hasActivityDot, secondsLeftIn } from '#state/activities';
import { tellActivityRed, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getTimeTxt, setSprite, showRedPoint } from '#state/utils';
import { ActivityViewObject } from '#ui/activities/activity-view-object';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { ViewEvent } from '#ui/views/view-object';
import { runningMembersOf } from '../activity-list-data';
import { openAlone } from './agg-activity-container-view';

/** Leads to one of the activities. */
export class AggAcivityEnterItem extends Component {
  icon = ref(Sprite);
  label = ref(Label);
  #actId = 0;
  #parentActId = 0;

  override onLoad(): void {
    watchDots(this, this.#showDot);
  }

  init(actId: number, parentActId: number): void {
    this.#actId = actId;
    this.#parentActId = parentActId;
    const row = sysData.sysActivity.activityConfigs.get(actId)!;
    this.label.text = row.name;
    void setSprite(this.icon, DRD.icon.activityIcon + row.icon);
    // `watchDots` only reports later changes to an item that may have had no id yet, so the dot is
    // drawn again once the id is known.
    this.#showDot();
  }

  onclickEnter(): void {
    openAlone(this.#actId, this.#parentActId);
  }

  /**
   * An arrow function keeps `this` when `watchDots` calls it. An id that the map lacks turns the
   * dot off.
   */
  #showDot = (): void => {
    const activity = playerData.activityData.activityMap.get(this.#actId);
    showRedPoint(this.node, !!activity && hasActivityDot(activity));
  };
}

/** Gathers several activities behind one button. */
export class AggActivityView extends ActivityViewObject {
  actBg = ref(Sprite);
  icon = ref(Sprite);
  members = ref(RowList);
  title = ref(Label);
  countDown = ref(RichText);

  override init(activityId: number): void {
    super.init(activityId);
    const { name, icon, clientData } = sysData.sysActivity.activityConfigs.get(activityId)!;
    this.title.text = name;
    void setSprite(this.icon, DRD.icon.activityIcon + icon);
    // The second value of `clientData` completes the path of the background; without it the
    // picture stays as it is.
    if (clientData?.[1]) void setSprite(this.actBg, `${DRD.icon.aggBg}${clientData[1]}`);
    this.members.showRows(runningMembersOf(activityId), AggAcivityEnterItem, (item, member) =>
      item.init(member, activityId),
    );
    this.countDwonAggActivityTimer();
  }

  override changeToSubActivity(activityId: number): void {
    openAlone(activityId, this._activityId);
  }

  countDwonAggActivityTimer(): void {
    const words = (left: number) =>
      `<outline color=#4D3526 width=2><color=#FFFEEA>活动倒计时:</color><color=#FFF6B2>${getTimeTxt(left)}</color></outline>`;
    // The time left is passed as a function, so that it can be worked out anew instead of staying
    // at its first value.
    countDown(this.countDown, () => secondsLeftIn(this._activityId), words);
  }

  override sendEvent(event: ViewEvent): void {
    super.sendEvent(event);
    // Rewards may have been taken from members in the meantime, so the group's dot is worked out
    // again on closing.
    if (event === ViewEvent.close) tellGroupDot(this._activityId);
  }
}

/** The button of an activity that gathers others follows them. */
export function tellGroupDot(actId: number): void {
  tellActivityRed(actId, playerData.activityData.checkAggActivityRed(actId));
}
