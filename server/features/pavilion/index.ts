/*
 * Hands out daily goods and one sign-in a day, with the state in `player.pavilion`. `day`, `goods`
 * and `hasSigned` belong together and start afresh on a new day, while `signs` goes on counting.
 * There is no timer for this: `renew` compares the day on each request, so it has to run before
 * anything else reads the state.
 */
import { dailyGroups, groupOn, roundsOf, standing } from '#features/pavilion/rows';
import { serverDay } from '#server/areas';
import { type Feature, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { dayNumber } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';

declare module '#server/players' {
  interface Player {
    pavilion: {
      /** On which he last had something, numbered as `dayNumber` does. */
      day: number;
      /** Goods that he has had on that day. */
      goods: number[];
      /**
       * Holds for `day` alone, so it means nothing before `renew` has run.
       */
      hasSigned: boolean;
      /** Sign-ins over all rounds. */
      signs: number;
    };
  }
}

/**
 * Both are worked out once, when the module loads.
 */
const groups = dailyGroups(tables.DailyPropsRef ?? []);
const rounds = roundsOf(tables.ContinuousCheckinRef ?? []);

function renew({ pavilion }: Player, now: number): void {
  const day = dayNumber(now);
  // Replaces `goods` with a new array, so it must be read from the pavilion after this call, not
  // before.
  if (pavilion.day !== day) Object.assign(pavilion, { day, goods: [], hasSigned: false });
}

/** Goods and sign-ins for whoever watches a video. */
export default {
  begin(player) {
    // Day 0 differs from today's number, so the first `renew` sets the real day.
    player.pavilion ??= { day: 0, goods: [], hasSigned: false, signs: 0 };
  },
  shopInfo(player, { now }) {
    renew(player, now);
    const { goods, hasSigned, signs } = player.pavilion;
    return {
      viewSignToday: hasSigned ? 1 : 0,
      viewSignDay: signs,
      viewDailys: Object.fromEntries(goods.map(id => [id, 1])),
    };
  },
  needs: Functions.PAVILION,
  services: [
    serve('connector.shopHandler.viewDailyGet', (player, { id }, context) => {
      renew(player, context.now);
      const { goods } = player.pavilion;
      // What is offered follows the area's server day, whereas the claims in `goods` lapse by
      // calendar day.
      const offers = groupOn(groups, serverDay(player, context)) ?? [];
      const row = offers.find(each => each.id === id) ?? refuse('not offered today');
      if (goods.includes(id)) refuse('claimed today');
      goods.push(id);
      return { rewards: giveAll(player, row.commodity) };
    }),
    serve('connector.shopHandler.viewSign', (player, _, { now }) => {
      renew(player, now);
      const { pavilion } = player;
      if (pavilion.hasSigned) refuse('signed today');
      // `signs` does not include today's sign-in yet: after 31 sign-ins, the reward is looked up
      // with 31, and 32 is stored.
      const { round, day } = standing(rounds, pavilion.signs, false);
      const row = rounds.get(round)?.[day] ?? refuse('no such day');
      Object.assign(pavilion, { hasSigned: true, signs: pavilion.signs + 1 });
      return { rewards: giveAll(player, row.gift) };
    }),
  ],
} satisfies Feature;
