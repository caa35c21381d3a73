import type { CopyTableRow } from '#features/copies/rows';
import { ticketsOfDay } from '#features/copies/ticket-limit';
import type { ItemChange } from '#messages/records/item-change';
import { HOUR } from '#startup/game-calendar';
import { CopyType } from '#state/public-def/copies';
import { CycleOperType } from '#state/public-def/counters';
import { refuse } from '../feature';
import { type Cost, giveAll, held } from '../items';
import type { Player } from '../players';
import { cardBonus } from '../privilege-cards';
import { tables } from '../tables';

declare module '../players' {
  interface Player {
    /** When the next ticket comes, by copy; nothing for copies whose tickets are all there. */
    ticketTimes: Record<number, number>;
  }
}

const REFILL = 2 * HOUR;

/** Tickets that players fetch themselves each day, by the counters of them; those of other copies come with time. */
const fetched: Record<number, number> = {
  [CopyType.CopyTypeTeam]: CycleOperType.Day0_copyTeamItem,
  [CopyType.CopyTypeSingle]: CycleOperType.Day0_copySingleItem,
};

/** Videos watched for tickets. */
const watched: Record<number, number> = {
  [CopyType.CopyTypeDiamond]: CycleOperType.Day0_copyTypeDiamond,
  [CopyType.CopyTypeTeam]: CycleOperType.Day0_copyTypeTeam,
  [CopyType.CopyTypeZhenfa]: CycleOperType.Day0_copyTypeZhenfa,
  [CopyType.CopyTypeSingle]: CycleOperType.Day0_copySingleAd,
};

const limitOf = (player: Player, copy: CopyTableRow): number =>
  ticketsOfDay(copy, (card, effect) => cardBonus(player, card, effect));

const lacking = (player: Player, copy: CopyTableRow): number =>
  Math.max(0, limitOf(player, copy) - held(player, copy.item ?? 0));

const refilled = tables.copyRef.filter(({ id, item }) => item && !fetched[id]);

/** A ticket has been spent, or the player is new. */
export function awaitTicket(player: Player, copy: CopyTableRow, now: number): void {
  if (refilled.includes(copy) && lacking(player, copy) > 0) player.ticketTimes[copy.id] ??= now + REFILL;
}

/** A privilege card lets him hold more of them. */
export function awaitTickets(player: Player, now: number): void {
  for (const copy of refilled) awaitTicket(player, copy, now);
}

/** What has come since he was asked last. */
export function ticketsDue(player: Player, now: number): Cost[] {
  return refilled.flatMap(copy => {
    const next = player.ticketTimes[copy.id];
    if (next === undefined || next > now) return [];
    const room = lacking(player, copy);
    const count = Math.min(room, 1 + Math.floor((now - next) / REFILL));
    if (count < room) player.ticketTimes[copy.id] = next + count * REFILL;
    else delete player.ticketTimes[copy.id];
    return count > 0 ? [[copy.item!, count] as const] : [];
  });
}

/** Somebody new begins with all of them. */
export function beginTickets(player: Player, now: number): void {
  if (!player.ticketTimes) {
    player.ticketTimes = {};
    for (const { item = 0, upperLimit = 0 } of refilled) player.items[item] = upperLimit;
  }
  for (const [item, count] of ticketsDue(player, now)) player.items[item] = held(player, item) + count;
}

const copyOf = (copyType: number): CopyTableRow =>
  tables.copyRef.find(({ id }) => id === copyType) ?? refuse('no such copy');

export function ticketForVideo(player: Player, copyType: number): ItemChange[] {
  const { item = 0, advertisementCound = 0 } = copyOf(copyType);
  const counter = watched[copyType] ?? refuse('no tickets for videos');
  const used = player.cycles[counter] ?? 0;
  if (used >= advertisementCound) refuse('no videos are left today');
  player.cycles[counter] = used + 1;
  return giveAll(player, [[item, 1]]);
}

/** All of today's at once. */
export function freeTickets(player: Player, copyType: number) {
  const copy = copyOf(copyType);
  const limit = limitOf(player, copy);
  const counter = fetched[copyType] ?? refuse('its tickets come by themselves');
  const left = limit - (player.cycles[counter] ?? 0);
  if (left <= 0) refuse('today is fetched');
  player.cycles[counter] = limit;
  return { rewards: giveAll(player, [[copy.item ?? 0, left]]), newCount: limit };
}
