import { dayNumber } from '#startup/game-calendar';
import { calendarEntries, calendarEntry, isCalendarNew } from '#state/slots/calendar';
import { getSecond } from '#state/utils';

declare module '#state/player-data' {
  interface PlayerData {
    actCalendarData: ActivityCalendarData;
  }
}

/** Red points of the calendar. The feature of a row says when it has one. */
export class ActivityCalendarData {
  /** Rows whose red points show. Who sets one to `false` ends it for today: the player has been there. */
  readonly activityCalendarRedMap = new Map<number, boolean>();
  #today = 0;

  /** Rows of `ActivitySchedule` that can have one. */
  get checkRedACId(): number[] {
    return [...calendarEntries()].flatMap(([id, { isRed }]) => (isRed ? id : []));
  }

  isRed(id: number): boolean {
    const { activityCalendarRedMap: map } = this;
    const today = dayNumber(getSecond());
    if (today !== this.#today) map.clear();
    this.#today = today;
    if (map.get(id) === false) return false;
    const isRed = !!calendarEntry(id).isRed?.();
    if (isRed) map.set(id, true);
    else map.delete(id);
    return isRed;
  }

  /** True once on each device. */
  checkActivityCalendarRed(): boolean {
    return isCalendarNew();
  }
}
