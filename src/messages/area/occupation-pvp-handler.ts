import { list, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { FightRecord } from '#messages/records/fight-record';
import { PlayerShow } from '#messages/records/player-show';
import { Finalist, QualifyEntry, TournamentGroup } from '#messages/records/tournament';

/** All times are server seconds. */
export const occupationPvPHandler = handler('area.occupationPvPHandler', {
  // The window of signing up, and that of the next tournament; `crossMode` 1 while the one across servers has its turn.
  getAreaOccPvPInfo: route(
    {},
    {
      openTime: uint32(1),
      closeTime: uint32(2),
      nextOpenTime: uint32(3),
      crossMode: uint32(4),
      viewStatus: uint32(5),
    },
  ),
  joinAreaOccPvP: route(),
  // `opponents` are those of the player's present pairing; 0 for a bye. Scores and ranks are before and after the last round.
  getAreaOccPvPPreInfo: route(
    {},
    {
      raceStartTime: uint32(1),
      isJoin: uint32(2),
      round: uint32(3),
      opponents: list(4, uint32),
      opponentlist: list(5, PlayerShow),
      score: uint32(6),
      lastScore: uint32(7),
      rank: uint32(8),
      lastRank: uint32(9),
    },
  ),
  // Of the player's career; places count from 1.
  getAreaOccPvPPreRankList: route(
    { startPos: uint32(1), endPos: uint32(2) },
    { list: list(1, QualifyEntry), selfInfo: record(2, QualifyEntry) },
  ),
  getAreaOccPvPFinalsInfo: route({}, { raceTime: uint32(1) }),
  // `group` is a career, or 0 for all.
  getAreaOccPvPFinalsGroupInfo: route({ group: uint32(1) }, { grouplist: list(1, TournamentGroup) }),
  getAreaOccPvPFinalsWatchInfo: route(
    {},
    {
      round: uint32(1),
      opponents: list(2, uint32),
      opponentlist: list(3, PlayerShow),
      resultlist: list(4, uint32),
      assistlist: list(5, uint32),
      option: uint32(6),
      playerlist: list(7, Finalist),
    },
  ),
  // `opponent` is one player of the match.
  getAreaOccPvPFinalsReplayInfo: route(
    { round: uint32(1), opponent: uint32(2) },
    { replaylist: list(1, FightRecord) },
  ),
  assistAreaOccPvPFinalsWatchInfo: route({ option: uint32(1) }),
  assistAreaOccPvPUpdateViewStatus: route({ viewStatus: uint32(1) }),
});
