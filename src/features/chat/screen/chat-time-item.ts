/*
 * Shows a time above messages: only the clock for today, with month and day before it otherwise.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { calendarTime, dayNumber } from '#startup/game-calendar';
import { add0, getSecond } from '#state/utils';

/** When the messages below it were sent. */
export class ChatTimeItem extends Component {
  time = ref(Label);

  init(time: number): void {
    const { month, day, hour, minute } = calendarTime(time);
    const clock = `${add0(hour)}:${add0(minute)}`;
    // Compares days, not hours passed: after midnight, even a minute-old message can get its date.
    this.time.text = dayNumber(time) === dayNumber(getSecond()) ? clock : `${month}月${day}日 ${clock}`;
  }
}
