/*
 * Builds one page of the anglers' ranking, by heaviest fish or by number caught. Players are
 * ranked by what they have caught, residents by figures worked out from their id, and both stand
 * in one list.
 */
import type { Context } from '#server/feature';
import { areasAround, ranked, rankingPage, timesOf } from '#server/people/rankings';
import type { Player } from '#server/players';
import { luckOf } from '#server/random';
import { tables } from '#server/tables';
import { DAY } from '#startup/game-calendar';
import { fishRow, weightFor } from './pond';

/** Residents have fished for so long. */
const SINCE = 10 * DAY;

const countOf = (id: number) => timesOf(id, 'fish', 40, SINCE);

/** The heaviest fish of a resident: who fishes often has had better luck. */
function bestOf(id: number) {
  // anglers asks once to rank a resident and again to name the fish, so both calls must come to
  // the same catch.
  const luck = luckOf('best catch', id);
  // One draw for each fish caught, up to 5: a count of 3 gives 3 draws, and 0 gives no best fish.
  const tries = Array.from({ length: Math.min(5, countOf(id)) }, () => {
    const fish = luck.weighted(tables.fishRef, ({ chance }) => chance)!;
    return { fishId: fish.id, fishWeight: weightFor(fish, luck.next()) };
  });
  return tries.sort((a, b) => b.fishWeight - a.fishWeight)[0];
}

/**
 * Sorts a copy, because caught belongs to the player's state.
 */
const heaviest = ({ fishing }: Player) =>
  [...fishing.caught].sort((a, b) => (b.fishWeight ?? 0) - (a.fishWeight ?? 0))[0];

const numberOf = ({ fishing }: Player) =>
  fishing.caught.reduce((sum, { fishCount = 0 }) => sum + fishCount, 0);

/** Places of the page count from 0. */
export function anglers(
  context: Context,
  player: Player,
  isByWeight: boolean,
  page: { startPos: number; endPos: number },
) {
  const places = ranked(
    context,
    areasAround(context, player),
    each => (isByWeight ? (heaviest(each)?.fishWeight ?? 0) : numberOf(each)),
    ({ id }) => (isByWeight ? (bestOf(id)?.fishWeight ?? 0) : countOf(id)),
  );
  const { list, totalLen } = rankingPage(context, places, player, page, value => ({
    valueStr: String(value),
  }));
  return {
    totalLen,
    list: list.map(playerInfo => {
      const known = context.players.list.find(({ id }) => id === playerInfo.id);
      // The heaviest fish is shown in the ranking by number too.
      const best = known ? heaviest(known) : bestOf(playerInfo.id!);
      return { fishId: fishRow(best?.fishId)?.id, playerInfo };
    }),
  };
}
