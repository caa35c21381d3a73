import { LONGEST, paidMinutes, ROOM_PAUSE } from '#features/practice/rules';
import type { World } from '#server/feature';
import { strengthen } from '#server/features/halos/index';
import type { Cost } from '#server/items';
import type { Player } from '#server/players';
import { luckOf } from '#server/random';
import { dayNumber } from '#startup/game-calendar';
import { encounters, keyOf, leave, type Place, type Practising } from './rooms';

/** Of hours in which a halo comes upon something, without any luck. */
const ENCOUNTERS = 0.3;

/** What a halo has earned so far. */
export function earned(point: Practising, now: number) {
  const { time, pid, mid, luck, before } = point;
  const elapsed = Math.min(now - time, LONGEST);
  const minutes = paidMinutes(elapsed, before);
  const finds = Array.from({ length: Math.floor(elapsed / 3600) }, (_, hour): Cost[] => {
    const chance = luckOf('encounter', pid, mid, time, hour);
    const found = chance.next() * 100 < ENCOUNTERS * (100 + luck) ? chance.pick(encounters) : undefined;
    return found ? [found] : [];
  }).flat();
  return { money: point.money * minutes, experience: point.experience * minutes, finds };
}

/** Seconds of today, by halos; running practices count from their end on. */
export function todayOf({ practice }: Player, now: number): Record<number, number> {
  const day = dayNumber(now);
  if (practice.today.day !== day) practice.today = { day, seconds: {} };
  return practice.today.seconds;
}

/** The halo leaves its point, and its experience goes to it. */
export function endPractice(world: World, player: Player, place: Place, point: Practising) {
  const { now } = world;
  const { mid, time } = point;
  const won = earned(point, now);
  leave(world, place, point);
  const { practice } = player;
  delete practice.places[mid];
  const seconds = todayOf(player, now);
  seconds[mid] = (seconds[mid] ?? 0) + Math.min(now - time, LONGEST);
  if (place.master !== player.id) practice.pauses[keyOf(place)] = now + ROOM_PAUSE;
  const { iLv: lv, iExp: exp } = strengthen(player, mid, won.experience);
  return { ...won, lv, exp };
}
