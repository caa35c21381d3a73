/*
 * Declares lookups across servers: ranges of two rankings, and the areas joined for a given
 * `type`.
 */
import { list, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ranking } from '#messages/records/ranking';

/**
 * Both ranking requests carry their range in fields 2 and 3; only `onRedisRank` declares a reply.
 */
export const crossHandler = handler('cross.crossHandler', {
  activityRankGet: route({ activityId: uint32(1), startPos: uint32(2), endPos: uint32(3) }),
  // Names of the areas that play together.
  getJoinServers: route({ type: uint32(1) }, { list: list(1, string) }),
  onRedisRank: route({ type: uint32(1), startPos: uint32(2), endPos: uint32(3) }, ranking),
});
