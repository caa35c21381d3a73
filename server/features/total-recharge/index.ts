/*
 * Rewards the steps that a player's payments reach within one day. Payments raise a task value for
 * display and tasks, which `showSum` sets anew from `paidOn` at the beginning and on each new day.
 * The rewards themselves are checked against `paidOn` directly, and `takenToday` keeps which steps
 * are used up.
 */
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { paidOn } from '#server/features/payments/index';
import { giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { dayNumber } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';

declare module '#server/players' {
  interface Player {
    /** Steps of the day's payments whose rewards he has taken. */
    paidSteps?: { day: number; taken: number[] };
  }
}

const { total_rechargeDaily } = TaskConditionType;

function takenToday(player: Player, now: number): number[] {
  const day = dayNumber(now);
  // A missing record counts as one of another day. The list returned is the player's own, so
  // pushing to it is what marks a step as taken.
  if (player.paidSteps?.day !== day) player.paidSteps = { day, taken: [] };
  return player.paidSteps.taken;
}

function showSum(player: Player, { now }: Pick<Context, 'now'>): void {
  const sum = paidOn(player, dayNumber(now));
  player.info.taskConditions = { ...player.info.taskConditions, [total_rechargeDaily]: sum };
}

/** Rewards for what a player pays on one day. */
export default {
  begin: showSum,
  newDay: showSum,
  paid: (_player, yuan, { count }) => count(total_rechargeDaily, yuan),
  needs: Functions.TOTAL_RECHARGE,
  otherNeeds: {
    'connector.shopHandler.foreverExpenseInfo': null,
  },
  services: [
    serve('connector.shopHandler.foreverExpenseInfo', (player, _, { now }) => ({
      gets: takenToday(player, now).join(','),
    })),
    serve('connector.shopHandler.foreverExpenseReward', (player, { id }, { now }) => {
      const step = tables.perpetualEverydayExpense?.find(each => each.id === id) ?? refuse('no such step');
      const taken = takenToday(player, now);
      if (taken.includes(id)) refuse('taken already');
      // Reaching the sum exactly is enough: a step of 30 opens with 30 paid.
      if (paidOn(player, dayNumber(now)) < step.condition) refuse('not reached yet');
      taken.push(id);
      return { rewards: giveAll(player, step.reward) };
    }),
  ],
} satisfies Feature;
