import { DAY } from '#startup/game-calendar';
import type { World } from '../feature';
import { FIRST_ID, NOBODY, type Player } from '../players';
import { placeOf, REGULARS, RESIDENTS, residentId } from './residents';

interface Area {
  serverId: number;
}

const regularsOf = ({ serverId }: Area): number[] =>
  Array.from({ length: REGULARS }, (_, place) => residentId(serverId, place));

/** Those who chat, make friends, and join teams, as whole players. What they do is for each feature to say. */
export const townsfolkOf = ({ players }: World, area: Area): Player[] =>
  regularsOf(area).map(id => players.find(id)!);

/** Who of these is online now. */
export const peopleAbout = ({ players, now }: World, area: Area): Player[] =>
  regularsOf(area)
    .filter(id => isAbout(id, now))
    .map(id => players.find(id)!);

/** Days since those who have moved away were there last. */
const goneDays = [2, 4];

/** Those who once lived there: they never come back, and do nothing. */
export const goneFrom = ({ players }: World, { serverId }: Area): Player[] =>
  goneDays.map((_, i) => players.find(residentId(serverId, RESIDENTS + i))!);

/** Somebody of the town who has not moved away. Old saves also have townsfolk with ids of players, who are gone. */
export const livesThere = (id: number): boolean => id < FIRST_ID && placeOf(id) < RESIDENTS;

/** Players without an account: all residents. */
export const isTownsman = ({ userId }: Player): boolean => userId === NOBODY;

// Who is online

/** Seconds after which others are about. */
const TURN = 600;
/** Everybody stays for so many turns. */
const PRESENT = 3;
/** He comes again so many turns after he came: three of the regulars are always there. */
const back = { regular: 6, other: 36 };

const turnAt = (now: number) => Math.floor(now / TURN);

function isThere(id: number, turn: number): boolean {
  const place = placeOf(id);
  const every = place < REGULARS ? back.regular : back.other;
  return (every + (place % every) - (turn % every)) % every < PRESENT;
}

/** Whether a resident is online. */
export const isAbout = (id: number, now: number): boolean => livesThere(id) && isThere(id, turnAt(now));

/** When he was online last, in server seconds. */
export function lastSeen(id: number, now: number): number {
  const days = goneDays[placeOf(id) - RESIDENTS];
  if (days) return now - days * DAY;
  let turn = turnAt(now);
  while (!isThere(id, turn)) turn--;
  return Math.min(now, (turn + 1) * TURN);
}
