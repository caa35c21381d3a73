// Each evening the guilds of several servers answer questions together. On the screen: 公会答题.

import type { ItemChange } from '#messages/records/item-change';
import type { PlayerShow } from '#messages/records/player-show';
import { tellRed } from '#state/dots';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import './quiz-state';
import { QuizStatus } from './timetable';

declare module '#state/event-payloads' {
  interface EventPayloads {
    QuizContestPlayerJoin: [news: { option?: number; joinPlayerInfo?: PlayerShow }];
    QuizContestPlayerAnswer: [news: { playerId?: number; optionId?: number }];
    /** What the player gets is stored already. */
    QuizContestQuestionCheck: [news: { answer?: number; rewards: readonly ItemChange[] }];
    QuizContestNewQuestion: [];
    QuizContestNewRound: [];
    QuizContestUpdateInfo: [];
  }
}

/** Of the activity calendar. */
const CALENDAR_ROW = 2;

const isOn = () => playerData.guild.isQuizOn();

export default feature({
  dots: { [Functions.GUILD_QUIZ]: isOn },
  calendar: { [CALENDAR_ROW]: { isOn, isRed: isOn } },
  atHome: { [Functions.GUILD_QUIZ]: () => playerData.guild.requestAnswerData() },
  returned: () => playerData.guild.requestAnswerData(),
  pushes: {
    async onQuizContestBegin() {
      await playerData.guild.requestAnswerData();
      overallEventTarget.emit('QuizContestBegin');
      tellRed(RedPointType.guild);
    },
    onQuizContestUpdateInfo({ optionPlayerCount = [0, 0] }) {
      playerData.guild.initAnswerData().optionPlayerCount = optionPlayerCount;
      overallEventTarget.emit('QuizContestUpdateInfo');
    },
    onQuizContestNewRound({ round }) {
      const { basic } = playerData.guild.initAnswerData();
      if (basic) Object.assign(basic, { round, question: 0, status: QuizStatus.pause });
      overallEventTarget.emit('QuizContestNewRound');
    },
    onQuizContestNewQuestion({ round, question, questionId }) {
      const { basic } = playerData.guild.initAnswerData();
      if (basic) Object.assign(basic, { round, question, questionId, status: QuizStatus.question });
      overallEventTarget.emit('QuizContestNewQuestion');
    },
    onQuizContestQuestionCheck({ answer, rewards = [], score = 0, failed = 0 }) {
      const { basic } = playerData.guild.initAnswerData();
      if (basic) {
        basic.status = QuizStatus.answer;
        basic.selfInfo = { ...basic.selfInfo, score, failed };
      }
      if (rewards.length > 0) void playerData.bag.resultData(rewards);
      overallEventTarget.emit('QuizContestQuestionCheck', { answer, rewards });
    },
    onQuizContestPlayerJoin: news => overallEventTarget.emit('QuizContestPlayerJoin', news),
    onQuizContestPlayerAnswer(news) {
      const { playerId = 0, optionId = 0 } = news;
      const { playerList, basic } = playerData.guild.initAnswerData();
      playerList[playerId] = { playerId, option: optionId };
      if (playerId === playerData.getPlayerId() && basic)
        basic.selfInfo = { ...basic.selfInfo, option: optionId };
      overallEventTarget.emit('QuizContestPlayerAnswer', news);
    },
  },
});
