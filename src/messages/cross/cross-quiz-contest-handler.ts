/*
 * Declares the messages of a contest between two sides: its basic state, who joined which option,
 * the answer a player gives, and the rankings of guilds and players. The numbers travel on the
 * wire and the names do not, so renumbering a field breaks a peer while renaming it leaves the
 * bytes unchanged.
 */
import { list, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { PlayerShow } from '#messages/records/player-show';
import { QuizBasic, QuizGuild, QuizPlayer, QuizSide } from '#messages/records/quiz-contest';

export const crossQuizContestHandler = handler('cross.crossQuizContestHandler', {
  // Players on side 0 and on side 1.
  getBasicInfo: route({}, { basic: record(1, QuizBasic), optionPlayerCount: list(2, uint32) }),
  // By option.
  getJoinPlayerList: route({}, { optionList: list(1, QuizSide) }),
  getJoinPlayerShowInfoList: route(
    { playerIdList: list(1, uint32) },
    { playerShowInfoList: list(1, PlayerShow) },
  ),
  // 1 for right, 0 for wrong.
  answer: route({ answer: uint32(1) }),
  // A rank of 0 is none.
  getGuildTopList: route(
    {},
    { list: list(1, QuizGuild), selfInfo: record(2, QuizGuild), selfRank: uint32(3) },
  ),
  getPlayerTopList: route(
    { startPos: uint32(1), endPos: uint32(2) },
    { list: list(1, QuizPlayer), selfScore: uint32(2), selfRank: uint32(3) },
  ),
});
