// Each evening the guilds of several servers answer questions together. On the screen: 公会答题.

import type { ItemChange } from '#messages/records/item-change';
import type { PlayerShow } from '#messages/records/player-show';
import { tellRed } from '#state/dots';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import './quiz-state';
import { QuizStatus } from './timetable';

/**
 * Gives the quiz events their payload types. Those with an empty tuple carry nothing; their
 * listeners read the guild's quiz record instead.
 */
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

/**
 * One answer serves the dot, the calendar row and its red mark.
 */
const isOn = () => playerData.guild.isQuizOn();

export default feature({
  dots: { [Functions.GUILD_QUIZ]: isOn },
  calendar: { [CALENDAR_ROW]: { isOn, isRed: isOn } },
  atHome: { [Functions.GUILD_QUIZ]: () => playerData.guild.requestAnswerData() },
  returned: () => playerData.guild.requestAnswerData(),
  pushes: {
    // Fetched first, emitted second: the listeners read the record and would otherwise show the
    // old state. A new round and a new question keep the same order.
    async onQuizContestBegin() {
      await playerData.guild.requestAnswerData();
      overallEventTarget.emit('QuizContestBegin');
      tellRed(RedPointType.guild);
    },
    // This push brings its own counts, so nothing is fetched; without them both sides go to 0.
    onQuizContestUpdateInfo({ optionPlayerCount = [0, 0] }) {
      playerData.guild.initAnswerData().optionPlayerCount = optionPlayerCount;
      overallEventTarget.emit('QuizContestUpdateInfo');
    },
    async onQuizContestNewRound() {
      await playerData.guild.requestAnswerData();
      overallEventTarget.emit('QuizContestNewRound');
    },
    async onQuizContestNewQuestion() {
      await playerData.guild.requestAnswerData();
      overallEventTarget.emit('QuizContestNewQuestion');
    },
    // His score, and whether he is out, comes with the next question.
    onQuizContestQuestionCheck({ answer = 0 }) {
      const { basic } = playerData.guild.initAnswerData();
      if (basic) basic.status = QuizStatus.answer;
      // With no basic stored yet, option stays undefined and nothing is paid.
      const { option, failed = 0 } = basic?.selfInfo ?? {};
      // With answer 1, a player on side 1 who has not failed is paid; side 0, no choice or an
      // earlier failure gives an empty list.
      const isPaid = option === answer && failed === 0;
      const rewards = isPaid ? sysData.sysGuild.guildParameter.AnswerRewards : [];
      // Nobody tells how much he has now.
      for (const [itemId, amount] of rewards) playerData.bag.addPopNum(itemId, amount);
      // Emitted even when nothing was won. A pair such as [5, 200] becomes itemId 5 and amount
      // 200.
      overallEventTarget.emit('QuizContestQuestionCheck', {
        answer,
        rewards: rewards.map(([itemId, amount]) => ({ itemId, amount })),
      });
    },
    onQuizContestPlayerJoin: news => overallEventTarget.emit('QuizContestPlayerJoin', news),
    onQuizContestPlayerAnswer(news) {
      const { playerId = 0, optionId = 0 } = news;
      const { playerList, basic } = playerData.guild.initAnswerData();
      // Overwrites an earlier choice, so a player has one entry at most.
      playerList[playerId] = { playerId, option: optionId };
      // The player's own choice is held in basic as well, where the topic looks it up.
      if (playerId === playerData.getPlayerId() && basic)
        basic.selfInfo = { ...basic.selfInfo, option: optionId };
      // The news goes on as it came, without the defaults used above.
      overallEventTarget.emit('QuizContestPlayerAnswer', news);
    },
  },
});
