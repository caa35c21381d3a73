import { runsOf } from '#server/activities';
import { type Feature, refuse } from '#server/feature';
import { giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';

const { SIGN_FUND } = ACTIVITY_MODE_TYPE;

const runOf = (player: Player, actId: number) =>
  runsOf(player, SIGN_FUND).find(({ row }) => row.id === actId);

/** Bought once, they bring something for each day of an activity, also for those that have passed. */
export default {
  activities: {
    [SIGN_FUND]: {
      begin: () => ({ buy: 0, getDays: [] }),
      /** One day, or all that have been reached for 0. */
      reward({ player, group, day: today, record }, _type, day) {
        if (!record.buy) refuse('not bought');
        const waiting = (tables.loginRechargeGiftRef ?? []).filter(
          row =>
            row.group === group &&
            row.day <= today &&
            (day === 0 || row.day === day) &&
            !record.getDays.includes(row.day),
        );
        if (waiting.length === 0) refuse('nothing to be taken');
        record.getDays.push(...waiting.map(row => row.day));
        return giveAll(
          player,
          waiting.flatMap(({ reward }) => reward.slice(0, 1)),
        );
      },
    },
  },
  goods: {
    [rechargeType.signFund]: {
      price(player, { typeId }) {
        const run = runOf(player, typeId);
        if (!run || run.isOver) refuse('no such fund runs');
        if (run.record.buy) refuse('bought already');
        const price = run.row.clientData?.[1];
        return tables.recharge.find(({ id }) => id === price) ?? refuse('without a price');
      },
      /** One that has ended since the player has paid counts for the next run. */
      deliver(player, { typeId }) {
        const run = runOf(player, typeId);
        if (run) run.record.buy = 1;
        return [];
      },
    },
  },
} satisfies Feature;
