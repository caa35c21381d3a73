import { list, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { RankEntry } from '#messages/records/player-show';

/** Targets and rankings of the guild expedition. */
export const crossGuildTaoFaHandler = handler('cross.crossGuildTaoFaHandler', {
  onTargetList: route({}, { list: list(1, RankEntry) }),
  // `type` 2 ranks players, 3 guilds. Places count from 0. A `selfRank` of 0 is none.
  onRankGet: route(
    { type: uint32(1), startPos: uint32(2), endPos: uint32(3) },
    {
      list: list(1, RankEntry),
      selfInfo: record(2, RankEntry),
      selfRank: uint32(3),
      totalLen: uint32(4),
    },
  ),
});
