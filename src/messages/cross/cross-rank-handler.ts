/*
 * Declares a request for a span of positions in a ranking, answered with the shared `ranking`
 * field set.
 */
import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ranking } from '#messages/records/ranking';

export const crossRankHandler = handler('cross.crossRankHandler', {
  // Positions count from 0.
  RankGetList: route(
    { rankType: uint32(1), startPos: uint32(2), endPos: uint32(3), rankGroup: uint32(4) },
    ranking,
  ),
});
