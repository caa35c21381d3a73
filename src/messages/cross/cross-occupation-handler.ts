import { list, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { FightRecord } from '#messages/records/fight-record';
import {
  CrossFinalist,
  GuessServer,
  RoundSupport,
  TournamentGroup,
  TournamentRound,
} from '#messages/records/tournament';

export const crossOccupationHandler = handler('cross.crossOccupationHandler', {
  // The window of guesses, and the start of the first round, in server seconds.
  getCrossOccPvPInfo: route(
    {},
    { guessOpenTime: uint32(1), guessCloseTime: uint32(2), raceOpenTime: uint32(3) },
  ),
  getCrossOccPvPPlayerInfo: route({}, { serverList: list(1, GuessServer) }),
  // The groups from which the finalists come; 0 for all.
  getCrossOccPvPFinalsGroupInfo: route({ group: uint32(1) }, { grouplist: list(1, TournamentGroup) }),
  // `winnerId` is 0 as long as there is no champion.
  getCrossOccPvPFinalsInfo: route(
    {},
    {
      winnerId: uint32(1),
      playerList: list(2, CrossFinalist),
      roundList: list(3, TournamentRound),
      roundAssistInfo: record(4, RoundSupport),
    },
  ),
  // `option` is the id of a player or of a server, by the kind of the guess.
  assistCrossOccPvPFinalsInfo: route(
    { assistType: uint32(1), option: uint32(2) },
    { assistType: uint32(1), option: uint32(2), optionCount: uint32(3) },
  ),
  // Group 0 are the finals.
  getCrossOccPvPFinalsReplayInfo: route(
    { group: uint32(1), round: uint32(2), opponent: uint32(3) },
    { replaylist: list(1, FightRecord) },
  ),
  assistCrossOccPvPFinalsWatchInfo: route({ option: uint32(1) }),
  enterWatch: route(),
});
