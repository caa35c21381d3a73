import { type Feature, refuse, serve } from '#server/feature';
import { paidOn } from '#server/features/payments/index';
import { type Cost, giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { calendarTime, dayNumber } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';

declare module '#server/players' {
  interface Player {
    monthSign?: {
      /** Day numbers of the first day of the month, and of his last sign-in. */
      firstDay: number;
      lastDay: number;
      /** Sign-ins, and those for which he has what comes on top for payers. */
      days: number;
      extras: number;
    };
  }
}

function signsOf(player: Player, now: number) {
  const firstDay = dayNumber(now) - calendarTime(now).day + 1;
  if (player.monthSign?.firstDay !== firstDay)
    player.monthSign = { firstDay, lastDay: 0, days: 0, extras: 0 };
  return player.monthSign;
}

function recordOf(player: Player, now: number) {
  const { firstDay, lastDay, days, extras } = signsOf(player, now);
  const today = dayNumber(now);
  let hasPaid = false;
  for (let day = firstDay; day <= today; day++) hasPaid ||= paidOn(player, day) > 0;
  return { isRecharge: Number(hasPaid), days, isSigned: Number(lastDay === today), extras };
}

/** Of the sign-ins after one and up to another. */
function rewardsOf(now: number, after: number, upTo: number, forPayers: boolean): Cost[] {
  const { month } = calendarTime(now);
  const isDue = (day: number) => day > after && day <= upTo;
  const rows = forPayers
    ? (tables.loginRechargeRef ?? []).filter(({ group }) => isDue(group))
    : (tables.loginMonthRef ?? []).filter(
        ({ group: [from, to], day }) => from <= month && month <= to && isDue(day),
      );
  return rows.flatMap(({ reward }) => reward);
}

/** A sign-in each day of the month. Whoever pays in that month gets more, also for the days before. */
export default {
  needs: Functions.MONTH_SIGN,
  otherNeeds: {
    'connector.sevenSignHandler.monthSignInfo': null,
  },
  services: [
    serve('connector.sevenSignHandler.monthSignInfo', (player, _, { now }) => recordOf(player, now)),
    serve('connector.sevenSignHandler.monthSign', (player, _, { now }) => {
      const signs = signsOf(player, now);
      const { isSigned, isRecharge } = recordOf(player, now);
      const days = isSigned ? signs.days : signs.days + 1;
      const extras = isRecharge ? days : signs.extras;
      if (days === signs.days && extras === signs.extras) refuse('nothing to be taken');
      const won = [...rewardsOf(now, signs.days, days, false), ...rewardsOf(now, signs.extras, extras, true)];
      Object.assign(signs, { days, extras, lastDay: dayNumber(now) });
      return { rewards: giveAll(player, won) };
    }),
  ],
} satisfies Feature;
