/*
 * Puts made-up replies behind the routes that the two quiz views ask, so that each can be looked
 * at in a fixed state. An entry is keyed by its view, hands its replies to `sampleReplies` and
 * only then opens the view, which would otherwise ask before they are there.
 */
import type { Samples } from '#debug/samples';
import { leadSampleGuild, sampleFolk, sampleGuilds, sampleReplies } from '#features/guild/tests/sample-guild';
import { GameRoute } from '#messages/game-route';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import type { GuildAnswerRank } from '../guild-answer-rank';
import type { GuildAnswerView } from '../guild-answer-view';
import { QuizStatus } from '../timetable';

/**
 * The folk repeat once they run out, so each copy gets an id of its own, 900 to 933.
 */
const crowd = Array.from({ length: 34 }, (_, i) => ({ ...sampleFolk[i % sampleFolk.length]!, id: 900 + i }));

export default {
  'view/guildAnswerView': (view: GuildAnswerView) => {
    leadSampleGuild();
    const own = playerData.getPlayerShow();
    // `lastTime` lies the waiting time and 7 seconds back, so by `quizTimes` the first question
    // has been open for 7 seconds.
    const basic = {
      status: QuizStatus.question,
      round: 1,
      question: 1,
      questionId: 7,
      questionTotal: 10,
      roundFinalQuestion: [5],
      lastTime: getSecond() - sysData.sysGuild.guildParameter.AnsweringWaitingTime - 7,
      selfInfo: { option: 1, failed: 0, score: 6 },
    };
    const ids = crowd.map(({ id }) => id);
    // Index 0 is option 0 with 17 players, index 1 is option 1 with 17 and the player, as
    // `selfInfo.option` says.
    const sides = [ids.slice(17), [...ids.slice(0, 17), own.id!]].map(playerIdList => ({ playerIdList }));
    sampleReplies({
      [GameRoute.cross_crossQuizContestHandler_getBasicInfo]: { basic, optionPlayerCount: [96, 128] },
      [GameRoute.area_areaHandler_joinQuizContest]: {},
      [GameRoute.cross_crossQuizContestHandler_getJoinPlayerList]: { optionList: sides },
      [GameRoute.cross_crossQuizContestHandler_getJoinPlayerShowInfoList]: {
        playerShowInfoList: [...crowd, own],
      },
    });
    view.show();
  },
  'view/guildAnswerRank': (view: GuildAnswerRank) => {
    const list = sampleGuilds.map(({ name, flag1, flag2 }, i) => ({
      name,
      flag1,
      flag2,
      score: 128 >> i,
      leader: sampleFolk[i],
    }));
    // The own guild is the second entry, hence rank 2 and a score of 128 >> 1 = 64.
    sampleReplies({
      [GameRoute.cross_crossQuizContestHandler_getGuildTopList]: { list, selfInfo: list[1], selfRank: 2 },
    });
    view.init();
  },
} satisfies Samples;
