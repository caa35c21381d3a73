import { SysOccupationPVP } from '#features/tournament/sys-occupation-pvp';
import type { World } from '#server/feature';
import { tables } from '#server/tables';
import { type Timer, timer } from '#server/timers';
import { dayNumber, dayStart, timeOn, weekDay } from '#startup/game-calendar';

export const rows = new SysOccupationPVP(tables);
export const parameter = rows.occupationPVPParameter;

export const isLocal = (day: number) => parameter.occupationPVPStartDate.includes(weekDay(dayStart(day)));
export const isCross = (day: number): boolean =>
  parameter.CrossOccupationPVPOpenTime === weekDay(dayStart(day));

/** The first such day from there on. */
function next(day: number, isWanted: (day: number) => boolean): number {
  let found = day;
  while (!isWanted(found)) found++;
  return found;
}

/** Today's, or the one that comes next. */
export const localDay = (now: number): number => next(dayNumber(now), isLocal);
export const localAfter = (day: number): number => next(day + 1, isLocal);
export const crossDay = (now: number): number => next(dayNumber(now), isCross);

/** When players sign up or guess, and when the first round begins. */
export const openOf = (day: number): number => timeOn(day, parameter.signUpTime);
export const raceOf = (day: number): number => timeOn(day, parameter.raceTime);

/** Something that happens on a day of a tournament, in server seconds. */
export interface Step {
  at: number;
  run(world: World, serverId: number): void;
}

interface Place {
  serverId: number;
  day: number;
  step: number;
}

/**
 * Lets all steps of a day happen one after the other, and then those of the next one. It begins with the last one that has
 * been, as far as the area is that old, so that there are champions from the beginning.
 */
export function course(
  name: string,
  isWanted: (day: number) => boolean,
  stepsOf: (day: number) => readonly Step[],
): (world: World, serverId: number) => void {
  const wait = (world: World, place: Place) =>
    world.after(Math.max(0, stepsOf(place.day)[place.step]!.at - world.now), go, place);
  const go: Timer<Place> = timer(name, (world, { serverId, day, step }) => {
    stepsOf(day)[step]?.run(world, serverId);
    const isOver = step + 1 >= stepsOf(day).length;
    wait(
      world,
      isOver ? { serverId, day: dayAfter(world, day), step: 0 } : { serverId, day, step: step + 1 },
    );
  });
  /** The last one that has been since a day, or else the one that comes. Those between them nobody has seen. */
  const dayAfter = ({ now }: World, since: number): number => {
    const hasBeen = (day: number) => isWanted(day) && stepsOf(day).at(-1)!.at <= now;
    const today = dayNumber(now);
    for (let day = today; day > since; day--) if (hasBeen(day)) return day;
    return next(Math.max(today, since + 1), isWanted);
  };
  return (world, serverId) => {
    const opening = dayNumber(world.areas.find(area => area.serverId === serverId)?.openDt ?? world.now);
    wait(world, { serverId, day: dayAfter(world, opening - 1), step: 0 });
  };
}
