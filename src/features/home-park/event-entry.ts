import { Component } from '#engine/component';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { openAlone } from '#features/activities/screen/agg-activity-container-view';
import { eventOf } from '#features/activities/system-events';
import { secondsLeftIn } from '#state/activities';
import { DRD } from '#state/drd';
import { SystemActiveType } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { getShortTimeTxt, setSprite } from '#state/utils';
import { countDown } from '#ui/kit/count-down';

/** Seconds between two looks. */
const LOOK = 10;

/** The way into the event that counts what players do in a place of the park; it is there while that runs. */
export class EventEntry extends Component {
  icon = ref(Sprite);
  label = ref(Label);
  /** How long the event still runs. */
  time = optional(Label);
  system: SystemActiveType = SystemActiveType.homeReap;

  override start(): void {
    this.schedule(this.#look, LOOK);
    const secondsLeft = () => secondsLeftIn(eventOf(this.system)?.actId ?? 0);
    if (this.time) countDown(this.time, secondsLeft, getShortTimeTxt);
    this.#look();
  }

  #look = (): void => {
    const activity = eventOf(this.system)?.actId ?? 0;
    const row = sysData.sysActivity.activityConfigs.get(activity);
    this.node.active = !!row && secondsLeftIn(activity) > 0;
    if (!row) return;
    void setSprite(this.icon, DRD.icon.activityIcon + row.icon);
    this.label.text = row.name;
  };

  open(): void {
    const activity = eventOf(this.system);
    if (activity) openAlone(activity.actId);
  }
}
