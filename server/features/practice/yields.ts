import { LONGEST, paidMinutes, ROOM_PAUSE, TIRED } from '#features/practice/rules';
import type { World } from '#server/feature';
import { strengthen } from '#server/features/halos/index';
import type { Cost } from '#server/items';
import type { Player } from '#server/players';
import { luckOf } from '#server/random';
import { dayNumber, dayStart } from '#startup/game-calendar';
import { encounters, findHalo, keyOf, leave, type Place, type Practising } from './rooms';

/** Of hours in which a halo comes upon something, without any luck. */
const ENCOUNTERS = 0.3;

/** What a halo has earned so far. */
export function earned(point: Practising, now: number) {
  const { time, pid, mid, luck, before } = point;
  const elapsed = Math.min(now - time, LONGEST);
  const minutes = paidMinutes(elapsed, before, dayStart(dayNumber(time) + 1) - time);
  const finds = Array.from({ length: Math.floor(elapsed / 3600) }, (_, hour): Cost[] => {
    const chance = luckOf('encounter', pid, mid, time, hour);
    const found = chance.next() * 100 < ENCOUNTERS * (100 + luck) ? chance.pick(encounters) : undefined;
    return found ? [found] : [];
  }).flat();
  return { money: point.money * minutes, experience: point.experience * minutes, finds };
}

/** What it earns in a minute now, in whole numbers. */
export function ratesOf({ time, before, money, experience }: Practising, now: number): number[] {
  const isTired = before + now - time >= TIRED && dayNumber(now) === dayNumber(time);
  return [money, experience].map(rate => (isTired ? Math.floor(rate / 2) : rate));
}

/** Of a practice, the seconds that belong to today. */
const partOfToday = ({ time }: Practising, now: number): number =>
  Math.max(0, Math.min(now, time + LONGEST) - Math.max(time, dayStart(dayNumber(now))));

/** Seconds of today, by halos, in the practices that have ended. */
export function endedToday({ practice }: Player, now: number): Record<number, number> {
  const day = dayNumber(now);
  if (practice.today.day !== day) practice.today = { day, seconds: {} };
  return practice.today.seconds;
}

/** The same with those under way. */
export function practisedToday(world: World, player: Player): Record<number, number> {
  const seconds = { ...endedToday(player, world.now) };
  for (const mid of Object.keys(player.practice.places).map(Number)) {
    const { point } = findHalo(world, player.id, mid) ?? {};
    if (point) seconds[mid] = (seconds[mid] ?? 0) + partOfToday(point, world.now);
  }
  return seconds;
}

/** The halo leaves its point, and its experience goes to it. */
export function endPractice(world: World, player: Player, place: Place, point: Practising) {
  const { now } = world;
  const { mid } = point;
  const won = earned(point, now);
  leave(world, place, point);
  const { practice } = player;
  delete practice.places[mid];
  const seconds = endedToday(player, now);
  seconds[mid] = (seconds[mid] ?? 0) + partOfToday(point, now);
  if (place.master !== player.id) practice.pauses[keyOf(place)] = now + ROOM_PAUSE;
  const { iLv: lv, iExp: exp } = strengthen(player, mid, won.experience);
  return { ...won, lv, exp };
}
