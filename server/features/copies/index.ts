/*
 * Hands the requests about copies to the shared code and adds the rules of the box copy. Its three
 * hooks work together: enter turns away levels that are cleared, price reads today's counter to
 * find what a sweep costs, and ended raises that counter. The other two kinds have empty entries
 * and thus no rules of their own here.
 */
import { clearedOf, countKill, end, enter, type Level, type Way } from '#server/copies';
import { beginTickets, freeTickets, ticketForVideo, ticketsDue } from '#server/copies/copy-tickets';
import { buyCard } from '#server/copies/reward-cards';
import { type Feature, refuse, serve } from '#server/feature';
import { type Cost, giveAll } from '#server/items';
import { tables } from '#server/tables';
import { CopyType } from '#state/public-def/copies';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic } from '#state/public-def/items';

const { CopyTypeBox, CopyTypeDiamond, CopyTypeZhenfa } = CopyType;
const { Day0_copyBoxSweep, Day0_copyBoxSweepAd } = CycleOperType;

/** The box copy has no tickets: each level is fought once, and sweeps cost more from time to time. */
function boxPrice({ player }: Level, { isAd, isSweep }: Way): Cost[] {
  // Fighting a level is free; only sweeps have a price and a daily limit.
  if (!isSweep) return [];
  const { potCopyAd, potCopyCost } = tables.copyParamRef;
  const counter = isAd ? Day0_copyBoxSweepAd : Day0_copyBoxSweep;
  const used = player.cycles[counter] ?? 0;
  // The counter starts at 0, so with three prices the values 0 to 2 pass and 3 is refused. Sweeps
  // for videos have a counter and a limit of their own.
  if (used >= (isAd ? potCopyAd : potCopyCost.length)) refuse('no sweeps are left today');
  // The number of sweeps used picks the price: prices of 0, 20 and 50 make the first free and the
  // third cost 50. A price of 0 becomes an empty list, not a cost of nothing.
  return isAd || !potCopyCost[used] ? [] : [[ItemIdStatic.ItemIdGold, potCopyCost[used]]];
}

/** Copies that are entered alone or by teams; what is special about one says its feature in `copies`. */
export default {
  begin: (player, { now }) => beginTickets(player, now),
  copies: {
    [CopyTypeDiamond]: {},
    [CopyTypeZhenfa]: {},
    [CopyTypeBox]: {
      enter({ player, level }) {
        // With level 4 cleared, levels 1 to 4 are refused and 5 may be entered.
        if (level <= clearedOf(player, CopyTypeBox)) refuse('the level has been cleared');
        return {};
      },
      price: boxPrice,
      ended({ player }, { isAd, isSweep }, reply) {
        // Must pick the same counter as boxPrice, or the price and the limit would not move with
        // the sweeps made. Raising it here and not there means that asking for a price uses
        // nothing up.
        const counter = isAd ? Day0_copyBoxSweepAd : Day0_copyBoxSweep;
        if (isSweep) player.cycles[counter] = (player.cycles[counter] ?? 0) + 1;
        return reply;
      },
    },
  },
  services: [
    serve('connector.copyHandler.enterCopy', (player, { copyType, copyLevel }) =>
      enter(player, copyType, copyLevel),
    ),
    serve('connector.copyHandler.copyFight', (player, { monsterId }) => ({
      isPass: countKill(player, monsterId) ? 1 : 0,
    })),
    serve('connector.copyHandler.copyEnd', (player, { copyType, copyLevel, isSweep, isAd, ...report }) =>
      end(player, copyType, copyLevel, { isSweep: isSweep === 1, isAd: isAd === 1, ...report }),
    ),
    serve('connector.copyHandler.copyBuyReward', player => buyCard(player)),
    serve('connector.copyHandler.copyAdItem', (player, { copyType }) => ({
      rewards: ticketForVideo(player, copyType),
    })),
    serve('connector.copyHandler.copyItemGet', (player, { copyType }) => freeTickets(player, copyType)),
    serve('connector.playerHandler.copyItemRefresh', (player, _, { now }) => ({
      rewards: giveAll(player, ticketsDue(player, now)),
      allEd: player.ticketTimes,
    })),
  ],
} satisfies Feature;
