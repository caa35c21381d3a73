import { comeBack, DayState, type Days } from '#features/seven-day-sign-in/days';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { dayNumber } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';

declare module '#server/players' {
  interface Player {
    /** The first days on which he was there, and when the last of them was, as `dayNumber` counts. */
    firstDays?: { days: Days; last: number };
  }
}

function come(player: Player, { now }: Context): void {
  player.firstDays ??= { days: {}, last: 0 };
  const today = dayNumber(now);
  if (player.firstDays.last === today) return;
  player.firstDays.last = today;
  comeBack(player.firstDays.days);
}

/** Rewards for the first seven days on which a new player is there. */
export default {
  begin: come,
  newDay: come,
  playerInfo: ({ firstDays }) => ({ sevenSign: JSON.stringify(firstDays?.days ?? {}) }),
  needs: Functions.SIGN_IN,
  services: [
    serve('connector.sevenSignHandler.onRequestSignReward', (player, { id }) => {
      const { days } = player.firstDays ?? refuse('not there yet');
      const row = tables.sevenSignAwardRef?.find(each => each.id === id) ?? refuse('no such day');
      if (days[id] !== DayState.waiting) refuse('too early, or taken already');
      days[id] = DayState.taken;
      return { rewards: giveAll(player, row.reward) };
    }),
  ],
} satisfies Feature;
