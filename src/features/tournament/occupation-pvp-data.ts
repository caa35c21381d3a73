/*
 * Keeps the server's latest answers about both tournaments and works out from them which stage
 * runs, what the player should be told and whether a red point is due. The request methods store a
 * successful answer through `keep` and hand the whole result back to the caller. The stage methods
 * join those fields with the times of the parameter table at each call, so a stage moves on with
 * the clock alone. `getPVPPreInfo` has to come before `getPVPFinalsInfo`, which may derive the
 * start of the finals from it, and `crossMode` from `getPVPInfo` decides which tournament has its
 * turn.
 */
import type { PlayerShow } from '#messages/records/player-show';
import type {
  CrossFinalist,
  GuessCount,
  GuessPlayer,
  GuessServer,
  TournamentGroup,
} from '#messages/records/tournament';
import type { ReplyOf, RouteName } from '#messages/routes';
import { gameApi, MsgCode, type ResultOf } from '#startup/game-api';
import { DAY, dayNumber, dayStart, timeOn, weekDay } from '#startup/game-calendar';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { CrossOccPvPAssistType, OccPVPViewStatus } from './kinds';
import { parseOpponent } from './matches';
import type { TournamentParameter } from './rows';
import {
  CrossOccPVPFinalTotalRound,
  CrossOccPVPQualifyTotalRound,
  crossFinalRound,
  crossFinalsStart,
  crossQualifyRound,
  finalRound,
  inFinalRound,
  OccPVPCrossStageTag,
  OccPVPFinalTotalRound,
  OccupationPVPStageTag,
  preRound,
  type RoundTimes,
  type StageRecord,
} from './stages';

declare module '#state/player-data' {
  interface PlayerData {
    occupationPVPData: OccupationPVPData;
  }
}

const Tag = OccupationPVPStageTag;
const CrossTag = OccPVPCrossStageTag;
/**
 * The first kind is a guess on a player and is counted in his entry; the other two are guesses on
 * a server and are counted in that of the server.
 */
const { WhoIsWinner, WhichServerIsWinner, WhichServerIsWeakly } = CrossOccPvPAssistType;

/** With the name of his server, which the list of servers tells. */
export type Candidate = GuessPlayer & { serverName?: string };

/**
 * Looked up at each call, so the tables need not be there yet when this module loads.
 */
const parameter = (): TournamentParameter => sysData.sysOccupationPVP.occupationPVPParameter;
const isOpen = (functionId: number): boolean => sysData.sysFuncOpen.IsOpenFunction(functionId);

/** Both tournaments, as the server told of them last. What goes on now follows from that and from the clock. */
export class OccupationPVPData {
  pvpInfo: ReplyOf<'area.occupationPvPHandler.getAreaOccPvPInfo'> | null = null;
  pvpPreInfo: ReplyOf<'area.occupationPvPHandler.getAreaOccPvPPreInfo'> | null = null;
  prvpPreRankList: ReplyOf<'area.occupationPvPHandler.getAreaOccPvPPreRankList'> | null = null;
  pvpFinalsInfo: ReplyOf<'area.occupationPvPHandler.getAreaOccPvPFinalsInfo'> | null = null;
  pvpFinalsGroupInfo: ReplyOf<'area.occupationPvPHandler.getAreaOccPvPFinalsGroupInfo'> | null = null;
  pvpFinalsWatchInfo: ReplyOf<'area.occupationPvPHandler.getAreaOccPvPFinalsWatchInfo'> | null = null;
  pvpFinalsReplayInfo: ReplyOf<'area.occupationPvPHandler.getAreaOccPvPFinalsReplayInfo'> | null = null;
  pvpFinalsAssistWatchInfo: object | null = null;
  /** Something has happened that the player has not looked at. */
  redPoint4Check = false;
  crossInfo: ReplyOf<'cross.crossOccupationHandler.getCrossOccPvPInfo'> | null = null;
  crossPlayerInfo: { serverList: readonly GuessServer[] } | null = null;
  /**
   * By server id. The values are the very objects of `crossPlayerInfo.serverList`, as are the
   * players in `crossPlayerMap`, so a change made through a map shows in the list too.
   */
  readonly crossServerMap = new Map<number, GuessServer>();
  readonly crossPlayerMap = new Map<number, Candidate>();
  crossFinalsGroupInfos: readonly TournamentGroup[] | null = null;
  crossFinalsInfo: ReplyOf<'cross.crossOccupationHandler.getCrossOccPvPFinalsInfo'> | null = null;
  /** Guesses that the player has made, by their kinds. */
  readonly crossIsSupported = new Map<number, boolean>();
  crossFinalsReplayInfo: ReplyOf<'cross.crossOccupationHandler.getCrossOccPvPFinalsReplayInfo'> | null = null;

  /** Seeds of fights that have been shown by themselves: who comes back to their page sees them no second time. */
  readonly seenFights = new Set<number>();

  // Rounds

  getPrePVPRoundTime(base: number, round: number): RoundTimes {
    return preRound(parameter(), base, round);
  }

  getFinalPVPRoundTime(base: number, round: number): RoundTimes {
    return finalRound(parameter(), base, round);
  }

  /**
   * `base` is `raceOpenTime` here, while `getCrossFinalRoundTime` takes the start of the finals
   * from `getCrossFinalRoundStartTime`. Mixing them up would shift the rounds.
   */
  getCrossQualifyRoundTime(base: number, round: number): RoundTimes {
    return crossQualifyRound(parameter(), base, round);
  }

  getCrossFinalRoundTime(base: number, round: number): RoundTimes {
    return crossFinalRound(parameter(), base, round);
  }

  getCrossFinalRoundStartTime(): number {
    return crossFinalsStart(parameter(), this.crossInfo?.raceOpenTime ?? 0);
  }

  /** The day after, nobody speaks of it any more. */
  getPVPDisplayEndTime(): number {
    // Without an answer yet this counts from time 0, which is long past, so `getStageByTime` then
    // gives `DisplayEnd` and not `End`.
    return endOfDay(this.pvpInfo?.openTime ?? 0);
  }

  getCrossPVPDisplayEndTime(): number {
    return endOfDay(this.crossInfo?.guessOpenTime ?? 0);
  }

  /** When players can guess again. */
  getCrossPVPStartTimeFromRef(): number {
    const { CrossOccupationPVPOpenTime, signUpTime } = parameter();
    const now = getSecond();
    // Days until the weekday of the opening. On day 3 with an opening on day 1 this is (1 - 3 + 7)
    // % 7 = 5; on the day itself it is 0. Adding 7 keeps the remainder from being negative.
    const days = (CrossOccupationPVPOpenTime - weekDay(now) + 7) % 7;
    const time = timeOn(dayNumber(now) + days, signUpTime);
    // A result of 0 days may still name an hour that has gone by, or this very second; then the
    // opening of the next week counts.
    return time > now ? time : time + 7 * DAY;
  }

  // Stages

  getStageByTime(now: number): StageRecord<OccupationPVPStageTag> {
    // The blocks follow the course of the tournament and the first window that fits wins, so their
    // order matters. A block whose answer has not arrived is passed over, and the later ones are
    // tried.
    const { pvpInfo, pvpPreInfo, pvpFinalsInfo } = this;
    if (pvpInfo) {
      const { crossMode, openTime = 0, closeTime = 0 } = pvpInfo;
      // Goes before the clock: while the other tournament has its turn, the times of this one
      // don't count, and there is no `endTime`.
      if (crossMode === 1) return { stage: Tag.Crossing };
      if (now < openTime) return { stage: Tag.Unstart, endTime: openTime };
      if (now < closeTime) return { stage: Tag.SignUp, endTime: closeTime };
    }
    if (pvpPreInfo) {
      const { raceStartTime = 0 } = pvpPreInfo;
      // Rounds count from 1. If round 1 fights from 100 to 160 and round 2 from 200, then 130 is
      // the fight of round 1 and 170 the wait for round 2. After the last window the search goes
      // on to the finals.
      for (let round = 1; round <= parameter().occupationPVPPreliminaryRounds; round++) {
        const { startFightTime, endTime } = this.getPrePVPRoundTime(raceStartTime, round);
        // Whatever lies between two windows is spent waiting for the next one.
        if (now < startFightTime) return { stage: Tag.QualifyWait, round, endTime: startFightTime };
        if (now < endTime) return { stage: Tag.QualifyFight, round, endTime };
      }
    }
    if (pvpFinalsInfo) {
      const { raceTime = 0 } = pvpFinalsInfo;
      const tags = { wait: Tag.FinalRaceWait, fight: Tag.FinalRaceFight };
      for (let round = 1; round <= OccPVPFinalTotalRound; round++) {
        const times = this.getFinalPVPRoundTime(raceTime, round);
        // The start is pulled back to `now` if it lies ahead, so the time before a round counts as
        // part of it and does not drop through to `End`. With a start at 1000 and `now` at 940,
        // 940 is used.
        const stage = inFinalRound({ ...times, startTime: Math.min(times.startTime, now) }, now, tags);
        if (stage) return stage;
      }
    }
    // Reached after the last final, but also when the answers that would tell of a running round
    // are not there.
    return { stage: now >= this.getPVPDisplayEndTime() ? Tag.DisplayEnd : Tag.End };
  }

  /**
   * Unlike `getStageByTime`, this has no stage for waiting before a qualifying round. A moment
   * between the end of the guesses and the first round therefore comes out as `End`, and whoever
   * needs the difference has to compare the time as well, as `getCurViewStatus` does.
   */
  getCrossStageByTime(now: number): StageRecord<OccPVPCrossStageTag> {
    if (this.crossInfo) {
      const { guessOpenTime = 0, guessCloseTime = 0, raceOpenTime = 0 } = this.crossInfo;
      if (now < guessOpenTime) return { stage: CrossTag.Unstart, endTime: guessOpenTime };
      if (now < guessCloseTime) return { stage: CrossTag.Guess, endTime: guessCloseTime };
      for (let round = 1; round <= CrossOccPVPQualifyTotalRound; round++) {
        const { startTime, endTime } = this.getCrossQualifyRoundTime(raceOpenTime, round);
        // Start included, end excluded: where one round ends in the second the next begins, that
        // second belongs to the next.
        if (now >= startTime && now < endTime) return { stage: CrossTag.QualifyFight, round, endTime };
      }
      const tags = { wait: CrossTag.FinalWait, fight: CrossTag.FinalFight };
      for (let round = 1; round <= CrossOccPVPFinalTotalRound; round++) {
        const stage = inFinalRound(
          this.getCrossFinalRoundTime(this.getCrossFinalRoundStartTime(), round),
          now,
          tags,
        );
        if (stage) return stage;
      }
    }
    return { stage: now >= this.getCrossPVPDisplayEndTime() ? CrossTag.DisplayEnd : CrossTag.End };
  }

  /** The tournament across servers has its turn. */
  isCrossNow(): boolean {
    return this.pvpInfo?.crossMode === 1;
  }

  /**
   * Rests on the numbers of the stages: whatever lies between these two counts as fighting, so a
   * new stage must be numbered with that in mind.
   */
  isInFighting(stage: OccupationPVPStageTag): boolean {
    return stage >= Tag.QualifyWait && stage <= Tag.FinalRaceFight;
  }

  isCrossInFighting(stage: OccPVPCrossStageTag): boolean {
    return stage >= CrossTag.QualifyFight && stage <= CrossTag.FinalFight;
  }

  /** What the player should be told next. */
  getCurViewStatus(): OccPVPViewStatus {
    const { None, SignUp, Guess, Fight, Result } = OccPVPViewStatus;
    const told = this.pvpInfo?.viewStatus ?? None;
    const now = getSecond();
    // Statuses are compared by number, so they have to rise in the order in which the player is
    // told of them. One that he has been told already, or one below it, gives `None`.
    const news = (status: OccPVPViewStatus): OccPVPViewStatus => (told < status ? status : None);
    if (this.isCrossNow()) {
      if (!isOpen(Functions.CROSS_TOURNAMENT)) return None;
      const { stage } = this.getCrossStageByTime(now);
      if (stage === CrossTag.Guess) return news(Guess);
      if (this.isCrossInFighting(stage)) return news(Fight);
      // Also between the guesses and the first round nothing goes on.
      const isOver = stage === CrossTag.End && now >= this.getCrossFinalRoundStartTime();
      return isOver ? news(Result) : None;
    }
    if (!isOpen(Functions.TOURNAMENT)) return None;
    const { stage } = this.getStageByTime(now);
    if (stage === Tag.SignUp) return news(SignUp);
    if (this.isInFighting(stage)) return news(Fight);
    return stage === Tag.End ? news(Result) : None;
  }

  // Matches

  parseOpponent = parseOpponent;

  /**
   * Searches the last answer only. Each request for a group replaces it, so after asking for a
   * single career the others may not be found; asking with 0 brings them all.
   */
  getOccupationGroup(career: number): TournamentGroup | undefined {
    return this.pvpFinalsGroupInfo?.grouplist?.find(({ group }) => group === career);
  }

  /** The winner of the last round, once its time is over: the server may tell the results before. */
  getOccupationChampion(career: number): PlayerShow | undefined {
    const { stage } = this.getStageByTime(getSecond());
    // Only the two stages of the finals hold the winner back. In the sign-up that follows, for
    // instance, he is still given if the group data holds him.
    if (stage === Tag.FinalRaceWait || stage === Tag.FinalRaceFight) return undefined;
    const { roundlist = [] } = this.getOccupationGroup(career) ?? {};
    const last = roundlist.find(({ round }) => round === OccPVPFinalTotalRound);
    const { infoA, infoB } = parseOpponent(last?.opponentlist?.[0] ?? {});
    // Undefined as well when the round is not in the data or neither side of its first match is
    // marked as the winner.
    return [infoA, infoB].find(side => side?.isWin)?.info;
  }

  getCrossPlayerInFinals(playerId: number): CrossFinalist | undefined {
    return this.crossFinalsInfo?.playerList?.find(({ playerInfo }) => playerInfo?.id === playerId);
  }

  getRoleCareerName(career: number): string {
    return sysData.sysHero.getRoleCareer(career)?.name ?? '';
  }

  // What the server tells. All of them end with its answer, whatever that is.

  /** One after the other: each rests on the last. */
  async fetch(): Promise<void> {
    // The results are not looked at, so a refusal in one step doesn't stop the next ones; they
    // then work with what was kept before.
    await this.getPVPInfo();
    await this.getPVPPreInfo();
    await this.getPVPFinalsInfo();
    await this.getCrossOccPvPInfo();
    // Has to come after `getPVPInfo`, whose `crossMode` it reads. Guesses are needed only while
    // the tournament across servers has its turn.
    if (this.isCrossNow()) await this.getCrossOccPvPPlayerInfo();
  }

  async getPVPInfo() {
    const result = await gameApi.occupationPVPApi.reqGetAreaOccPvPInfo();
    // Sent after the data is stored, because listeners read `pvpInfo` and not the event. A refusal
    // sends nothing.
    if (keep(result, data => (this.pvpInfo = data))) overallEventTarget.emit('OccPvPInfo');
    return result;
  }

  async getPVPPreInfo() {
    const result = await gameApi.occupationPVPApi.reqGetAreaOccPvPPreInfo();
    keep(result, data => (this.pvpPreInfo = data));
    return result;
  }

  async getPVPPreRankList(startPos: number, endPos: number) {
    const result = await gameApi.occupationPVPApi.reqGetAreaOccPvPPreRankList(startPos, endPos);
    keep(result, data => (this.prvpPreRankList = data));
    return result;
  }

  async getPVPFinalsInfo() {
    const result = await gameApi.occupationPVPApi.reqGetAreaOccPvPFinalsInfo();
    keep(result, data => {
      const last = parameter().occupationPVPPreliminaryRounds;
      const { raceStartTime = 0 } = this.pvpPreInfo ?? {};
      const usual = this.getPrePVPRoundTime(raceStartTime, last).endTime + 1;
      // A `raceTime` of 0 or none at all is replaced by the second after the last preliminary
      // round: if that ends at 5000, the finals start at 5001. This needs `pvpPreInfo`; without it
      // the rounds would be counted from time 0.
      this.pvpFinalsInfo = { ...data, raceTime: data.raceTime || usual };
    });
    return result;
  }

  async getAreaOccPvPFinalsGroupInfo(group: number) {
    const result = await gameApi.occupationPVPApi.reqGetAreaOccPvPFinalsGroupInfo(group);
    keep(result, data => (this.pvpFinalsGroupInfo = data));
    return result;
  }

  async getAreaOccPvPFinalsWatchInfo() {
    const result = await gameApi.occupationPVPApi.reqGetAreaOccPvPFinalsWatchInfo();
    keep(result, data => (this.pvpFinalsWatchInfo = data));
    return result;
  }

  async getAreaOccPvPFinalsReplayInfo(round: number, opponent: number) {
    const result = await gameApi.occupationPVPApi.reqGetAreaOccPvPFinalsReplayInfo(round, opponent);
    keep(result, data => (this.pvpFinalsReplayInfo = data));
    return result;
  }

  /** Side 0 or 1; `option` of the match counts them from 1. */
  async getAssistAreaOccPvPFinalsWatchInfo(side: number) {
    const result = await gameApi.occupationPVPApi.reqAssistAreaOccPvPFinalsWatchInfo(side);
    keep(result, data => {
      this.pvpFinalsAssistWatchInfo = data;
      // Brings the watch data up to date without another request: side 0 becomes option 1, side 1
      // becomes option 2. If no watch data was fetched, there is nothing to change.
      if (this.pvpFinalsWatchInfo) this.pvpFinalsWatchInfo.option = side + 1;
    });
    return result;
  }

  async getCrossOccPvPInfo() {
    const result = await gameApi.occupationPVPApi.reqGetCrossOccPvPInfo();
    keep(result, data => (this.crossInfo = data));
    return result;
  }

  async getCrossOccPvPPlayerInfo() {
    const result = await gameApi.occupationPVPApi.reqGetCrossOccPvPPlayerInfo();
    keep(result, ({ serverList = [] }) => this.#keepGuesses(serverList));
    return result;
  }

  #keepGuesses(serverList: readonly GuessServer[]): void {
    // The answer holds the complete state, so everything earlier goes first. Otherwise guesses of
    // a former tournament would still count as made, and no red point would call for new ones.
    this.crossServerMap.clear();
    this.crossPlayerMap.clear();
    this.crossIsSupported.clear();
    this.crossPlayerInfo = { serverList };
    // Zero counts for an entry that came without any. `updateSupported` only writes into entries
    // that exist, so without these the first guess on a player or server would not be shown in its
    // counts.
    const none = (...types: CrossOccPvPAssistType[]): GuessCount[] =>
      types.map(assistType => ({ assistType, assistCount: 0, selfAssistCount: 0 }));
    const note = (counts: readonly GuessCount[]) => {
      // One entry with a guess of the player's own is enough to mark its kind as used, whichever
      // player or server it was for.
      for (const { assistType = 0, selfAssistCount } of counts)
        if (selfAssistCount === 1) this.crossIsSupported.set(assistType, true);
    };
    for (const server of serverList) {
      this.crossServerMap.set(server.serverId!, server);
      for (const player of (server.playerList ?? []) as Candidate[]) {
        // Written into the answer's own object, so a player found through the map knows his server
        // without a second lookup.
        player.serverName = server.serverName ?? '';
        player.assistInfo ??= none(WhoIsWinner);
        this.crossPlayerMap.set(player.playerId!, player);
        note(player.assistInfo);
      }
      server.assistInfo ??= none(WhichServerIsWinner, WhichServerIsWeakly);
      note(server.assistInfo);
    }
    // Comes last, because `hasCrossRedPoint` reads `crossIsSupported`, which is complete only
    // after the loop.
    tellRed(RedPointType.crossOccPVP);
  }

  async getCrossOccPvPFinalsGroupInfo(group: number) {
    const result = await gameApi.occupationPVPApi.reqGetCrossOccPvPFinalsGroupInfo(group);
    keep(result, ({ grouplist = [] }) => (this.crossFinalsGroupInfos = grouplist));
    return result;
  }

  async getCrossOccPvPFinalsInfo() {
    const result = await gameApi.occupationPVPApi.reqGetCrossOccPvPFinalsInfo();
    keep(result, data => (this.crossFinalsInfo = data));
    return result;
  }

  /** Makes a guess, which can't be changed. */
  async getAssistCrossOccPvPFinalsInfo(type: CrossOccPvPAssistType, choice: number) {
    const result = await gameApi.occupationPVPApi.reqAssistCrossOccPvPFinalsInfo(type, choice);
    // What is noted comes from the answer and not from `type` and `choice`, so the counts are
    // those that the server reports.
    const isKept = keep(result, ({ assistType = 0, option = 0, optionCount = 0 }) =>
      this.updateSupported(assistType, option, optionCount),
    );
    if (isKept) tellRed(RedPointType.crossOccPVP);
    return result;
  }

  /**
   * Notes a guess in the stored counts. For `WhoIsWinner`, `option` is a player id and his first
   * entry is taken; otherwise it is a server id and the entry of that kind is taken. With option 3
   * and count 120, the matching entry of 3 gets `assistCount` 120 and `selfAssistCount` 1.
   */
  updateSupported(assistType: number, option: number, count: number): void {
    const counts =
      assistType === WhoIsWinner
        ? this.crossPlayerMap.get(option)?.assistInfo?.slice(0, 1)
        : this.crossServerMap.get(option)?.assistInfo?.filter(each => each.assistType === assistType);
    // `slice` and `filter` copy the array but not its entries, so this still changes the stored
    // ones.
    for (const entry of counts ?? []) Object.assign(entry, { assistCount: count, selfAssistCount: 1 });
    // Done even if the player or server is unknown here: the guess is used up all the same.
    this.crossIsSupported.set(assistType, true);
  }

  async getCrossOccPvPFinalsReplayInfo(group: number, round: number, opponent: number) {
    const result = await gameApi.occupationPVPApi.reqGetCrossOccPvPFinalsReplayInfo(group, round, opponent);
    keep(result, data => (this.crossFinalsReplayInfo = data));
    return result;
  }

  async getAssistCrossOccPvPFinalsWatchInfo(side: number) {
    const result = await gameApi.occupationPVPApi.reqAssistCrossOccPvPFinalsWatchInfo(side);
    keep(result, () => {
      const info = this.crossFinalsInfo;
      // The count of the chosen side is raised here, not read from the answer: side 1 turns [10,
      // 7] into [10, 8]. If no counts were known, `assists` stays undefined and only the option is
      // noted.
      const assists = info?.roundAssistInfo?.assists?.map((count, i) => (i === side ? count + 1 : count));
      if (info) info.roundAssistInfo = { option: side + 1, assists };
    });
    return result;
  }

  // Red points

  /** The player could sign up. */
  hasRedPoint(): boolean {
    // While `pvpPreInfo` is missing, the player counts as not signed up, so the point may show
    // until that answer arrives.
    const canJoin = this.getStageByTime(getSecond()).stage === Tag.SignUp && this.pvpPreInfo?.isJoin !== 1;
    return canJoin && isOpen(Functions.TOURNAMENT);
  }

  hasRedPoint4Check(): boolean {
    return this.redPoint4Check;
  }

  /** He could still guess. */
  hasCrossRedPoint(): boolean {
    if (!this.isCrossNow() || !isOpen(Functions.CROSS_TOURNAMENT)) return false;
    // One open kind is enough. Before the guesses are loaded the map is empty, so each kind counts
    // as open.
    const isLeft = Object.values(CrossOccPvPAssistType).some(type => !this.crossIsSupported.get(type));
    return isLeft && this.getCrossStageByTime(getSecond()).stage === CrossTag.Guess;
  }
}

/**
 * The first second of the following day, whatever the hour of `time`: any moment of day 100 gives
 * the start of day 101.
 */
const endOfDay = (time: number): number => dayStart(dayNumber(time) + 1);

/** False when there is nothing to keep. */
function keep<R extends RouteName>(result: ResultOf<R>, store: (data: ReplyOf<R>) => unknown): boolean {
  // Nothing is overwritten on a refusal, so pages go on showing the last good answer. Callers
  // still find the code in the result that they return.
  if (result.code !== MsgCode.OK) return false;
  store(result.data);
  return true;
}
