import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { DAY, dayNumber, dayStart, weekDay } from '#startup/game-calendar';
import { getSecond, getTimeTxt } from '#state/utils';

const SUNDAY = 7;

/** On the way into the arena: on Sundays, how long the week still goes. */
export class JjcEntance extends Component {
  jccCountDown = ref(Label);

  override start(): void {
    this.schedule(this.countDwonJccEntanceTimer, 1);
    this.countDwonJccEntanceTimer();
  }

  countDwonJccEntanceTimer = (): void => {
    const isSunday = this.hasPassedThisSundayNoonPrecise();
    this.jccCountDown.node.active = isSunday;
    if (isSunday) this.jccCountDown.text = getTimeTxt(this.getSundayEndTime() - getSecond());
  };

  /** The coming Sunday has begun, by the calendar of the game. */
  hasPassedThisSundayNoonPrecise(): boolean {
    return weekDay(getSecond()) === SUNDAY;
  }

  getSundayEndTime(): number {
    const now = getSecond();
    return dayStart(dayNumber(now) + SUNDAY - weekDay(now)) + DAY;
  }
}
