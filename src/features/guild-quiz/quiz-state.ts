/*
 * Holds the guild's quiz record and answers questions about it: who stands on which side, whether
 * the quiz is on, and when its parts begin and end. The record is made on first need, filled by
 * replies, and shared with the push handlers, which write into the same object. Both classes are
 * registered on import with the guild's state and tables, whose types are widened to match.
 */
import { GameRoute } from '#messages/game-route';
import type { QuizBasic } from '#messages/records/quiz-contest';
import { gameApi, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import type { Lent } from '#state/parts';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { getSecond } from '#state/utils';
import type { GuildData } from '../guild/state/guild-data';
import { guildParts, guildTables } from '../guild/state/guild-parts';
import type { QuizQuestionRow } from './rows';
import { QuizStatus, quizTimes } from './timetable';

declare module '#features/guild/state/guild-data' {
  interface GuildData extends Lent<GuildQuizState> {}
}
declare module '#features/guild/sys-guild' {
  interface SysGuild extends Lent<QuizTables> {}
}

export class QuizTables {
  readonly guildQuestionBankRef: readonly QuizQuestionRow[];

  constructor({ guildQuestionBankRef = [] }: Configuration) {
    this.guildQuestionBankRef = guildQuestionBankRef;
  }

  findQuestionById(questionId: number | undefined): QuizQuestionRow | undefined {
    return this.guildQuestionBankRef.find(({ id }) => id === questionId);
  }
}

interface Contestant {
  playerId: number;
  option: number;
}

export interface QuizRecord {
  basic?: QuizBasic;
  /** By player id. */
  playerList: Record<number, Contestant>;
  /** Contestants on side 0 and on side 1. */
  optionPlayerCount: number[];
}

/** The quiz in which guilds of several servers take part. */
export class GuildQuizState {
  guildAnswerData: QuizRecord | undefined;
  readonly #guild: GuildData;

  constructor(guild: GuildData) {
    this.#guild = guild;
  }

  /**
   * Hands out the one record, so that a push arriving before any reply has somewhere to write.
   * basic may still be missing in it.
   */
  initAnswerData(): QuizRecord {
    this.guildAnswerData ??= { playerList: {}, optionPlayerCount: [0, 0] };
    return this.guildAnswerData;
  }

  async requestAnswerData(): Promise<void> {
    // Resolves without asking; callers go on with whatever record there is, perhaps none.
    if (!this.#guild.isguild.guildId || !sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD_QUIZ)) return;
    const reply = await gameApi.ask(GameRoute.cross_crossQuizContestHandler_getBasicInfo, {});
    // Without a reply the last record stays as it was.
    if (!reply) return;
    const data = this.initAnswerData();
    data.basic = reply.basic;
    // Counts already held outlive a reply that brings none, whereas basic is replaced in any case.
    data.optionPlayerCount = reply.optionPlayerCount ?? data.optionPlayerCount;
    overallEventTarget.emit('QuizContestGetBasic');
  }

  async requestAnswerPlayerList(): Promise<void> {
    const data = this.initAnswerData();
    const reply = replyOf(await gameApi.guildApi.onGetJoinPlayerList());
    // Emptied only after the wait; if no lists came, it stays empty.
    data.playerList = {};
    // The place in optionList is the side: with 7 in the first list and 9 in the second, player 7
    // gets option 0 and player 9 option 1.
    for (const [option, { playerIdList = [] }] of (reply?.optionList ?? []).entries())
      for (const playerId of playerIdList) data.playerList[playerId] = { playerId, option };
  }

  getPlayerOption(playerId: number): number | undefined {
    return this.guildAnswerData?.playerList[playerId]?.option;
  }

  /** Only those on the stage are told how it goes on; all others know when it ends. */
  isQuizOn(): boolean {
    const {
      status = QuizStatus.none,
      questionTotal = 0,
      roundFinalQuestion = [],
    } = this.guildAnswerData?.basic ?? {};
    const [perRound = 0] = roundFinalQuestion;
    if (status === QuizStatus.none || status === QuizStatus.over || !perRound) return false;
    // With 10 questions and 5 to a round, this takes the end of question 5 in round 2. The check
    // on perRound has ruled out dividing by 0.
    const { endTime = 0 } = this.getAnswerCurTimeInfo(questionTotal / perRound, perRound);
    return getSecond() < endTime;
  }

  getAnswerCurTimeInfo(round: number, question: number) {
    const { lastTime = 0, roundFinalQuestion = [] } = this.guildAnswerData?.basic ?? {};
    return quizTimes(sysData.sysGuild.guildParameter, lastTime, roundFinalQuestion, round, question);
  }
}

guildParts.push(GuildQuizState);
guildTables.push(QuizTables);
