/*
 * Gathers the handlers into one readonly tuple, in which each keeps its own name and route types.
 * An import alone adds nothing: a new handler must also stand in the array.
 */
import { crossArenaHandler } from './cross-arena-handler';
import { crossFishingHandler } from './cross-fishing-handler';
import { crossGuildTaoFaHandler } from './cross-guild-tao-fa-handler';
import { crossGuildWarHandler } from './cross-guild-war-handler';
import { crossGVGHandler } from './cross-gvg-handler';
import { crossHandler } from './cross-handler';
import { crossOccupationHandler } from './cross-occupation-handler';
import { crossPokerHandler } from './cross-poker-handler';
import { crossQuizContestHandler } from './cross-quiz-contest-handler';
import { crossRankHandler } from './cross-rank-handler';
import { crossTeamChallengeHandler } from './cross-team-challenge-handler';
import { crossTeamHandler } from './cross-team-handler';
import { wildBossHandler } from './wild-boss-handler';

/**
 * `wildBossHandler` is the one named 'cross.wildBossHandler'. The fight messages export another
 * under the same identifier, told apart by its name string.
 */
export const crossHandlers = [
  crossTeamHandler,
  crossTeamChallengeHandler,
  wildBossHandler,
  crossArenaHandler,
  crossOccupationHandler,
  crossQuizContestHandler,
  crossFishingHandler,
  crossPokerHandler,
  crossGuildTaoFaHandler,
  crossHandler,
  crossRankHandler,
  crossGuildWarHandler,
  crossGVGHandler,
] as const;
