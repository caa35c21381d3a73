import { getLocalStorage, setLocalStorage } from '#state/utils';

declare module '#state/player-data' {
  interface PlayerData {
    actCalendarData: ActivityCalendarData;
  }
}

const SEEN = 'calendarRed';

/** Red points of the calendar. Features set those of their own rows. */
export class ActivityCalendarData {
  /** Rows of `ActivitySchedule` that can have one. */
  readonly checkRedACId: readonly number[] = [2, 3, 6, 7];
  readonly activityCalendarRedMap = new Map<number, boolean>();

  /** True once on each device. */
  checkActivityCalendarRed(): boolean {
    if (getLocalStorage(SEEN)) return false;
    setLocalStorage(SEEN, '1');
    return true;
  }
}
