import { DAY, dayNumber, dayStart, HOUR, weekNumber, weekStart } from '#startup/game-calendar';
import type { MapParameters } from './rows';

/** Of the day on which a season begins. */
const BEGINS = 10;

export interface Season {
  /** Server seconds. */
  startDt: number;
  endDt: number;
  mapId: number;
  /** The first one of an area, in which only its own guilds meet. */
  isOwn: boolean;
}

type Rules = Pick<MapParameters, 'duration' | 'singleServerActivation' | 'crossServerActivationDate'>;

/** The season that runs, or else comes next, for an area that opened at `openDt`. The two maps take turns. */
export function seasonAt(now: number, openDt: number, rules: Rules): Season {
  const { duration, singleServerActivation, crossServerActivationDate } = rules;
  const length = duration * HOUR;
  const first = dayStart(dayNumber(openDt) + singleServerActivation) + BEGINS * HOUR;
  if (now < first + length) return { startDt: first, endDt: first + length, mapId: 1, isOwn: true };
  const inWeek = (week: number) => weekStart(week) + (crossServerActivationDate - 1) * DAY + BEGINS * HOUR;
  let week = weekNumber(now);
  while (inWeek(week) + length <= now || inWeek(week) < first + length) week++;
  const startDt = inWeek(week);
  return { startDt, endDt: startDt + length, mapId: 1 + (week % 2), isOwn: false };
}
