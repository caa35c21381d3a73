import { activityKind } from '#state/activities';
import { tellActivityRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FullScreenView } from '../views/full-screen-view';
import { ViewEvent } from '../views/view-object';

/** The page of an activity in a view that several activities share. */
export class AggSubActivityView extends FullScreenView {
  _actId = 0;
  /** The activity around it; 0 for none. */
  _parentActId = 0;

  override onLoad(): void {
    overallEventTarget.on('ActivityRecordChange', this.#recordChanged, this);
    overallEventTarget.on('updateDayAlarmClock', this.refresh, this);
  }

  /** Once, before `refresh`. */
  init(parentActId: number, actId: number): void {
    this._parentActId = parentActId;
    this._actId = actId;
  }

  /** Draws the page: when it comes into sight, with each new day, and when the player's record of it has changed. */
  override refresh(): void {}

  /** Whether something is left for the player when he leaves the page. */
  getRedPoint(): boolean {
    const activity = playerData.activityData?.activityMap.get(this._actId);
    const record = playerData.actAlchemyData[this._actId] as object | undefined;
    return !!activity && (activityKind(activity.actType)?.isRed?.(activity, record) ?? false);
  }

  override sendEvent(event: ViewEvent): void {
    super.sendEvent(event);
    if (event !== ViewEvent.close || !playerData.activityData?.activityMap.has(this._actId)) return;
    tellActivityRed(this._actId, this.getRedPoint());
  }

  #recordChanged = (actId: number): void => {
    if (actId === this._actId) this.refresh();
  };
}
