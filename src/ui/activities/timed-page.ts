import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { settings } from '#settings';
import { groupOf, secondsLeftIn } from '#state/activities';
import { sysData } from '#state/sys-data';
import { onLoadRemoteImg } from '#state/utils';
import { countDown } from '#ui/kit/count-down';
import { AggSubActivityView } from './agg-sub-activity-view';

/** The page of an activity with its title, and the time until it ends. */
export class TimedPage extends AggSubActivityView {
  title = ref(Label);
  timeTxt = ref(Label);
  /** The scenery behind the title, in place of which an activity can have a picture of its own. */
  banner = optional(Sprite);

  override init(parentActId: number, actId: number): void {
    super.init(parentActId, actId);
    const { name, iconText = name, showData = [] } = sysData.sysActivity.activityConfigs.get(actId)!;
    this.title.text = iconText;
    if (showData[0])
      void onLoadRemoteImg(this.banner, `${settings.resourceUrl}vesk/banner/${showData[0]}.png`);
    this.refreshTimeTxt();
  }

  /** By which the tables of the activity's kind go. */
  get group(): number {
    return groupOf(this._actId);
  }

  /** Shows the time from now on. At the end it keeps its last text. */
  refreshTimeTxt(): void {
    countDown(
      this.timeTxt,
      () => secondsLeftIn(this._actId),
      undefined,
      () => {},
    );
  }
}
