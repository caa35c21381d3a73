import type { TournamentParameter } from './rows';

// When what goes on in a tournament: the client and the server ask the same. All times are server seconds.

export const OccupationPVPStageTag = {
  /** The tournament across servers has its turn. */
  Crossing: 0,
  Unstart: 1,
  SignUp: 2,
  QualifyWait: 3,
  QualifyFight: 4,
  FinalRaceWait: 5,
  FinalRaceFight: 6,
  DisplayEnd: 7,
  End: 8,
} as const;
export type OccupationPVPStageTag = (typeof OccupationPVPStageTag)[keyof typeof OccupationPVPStageTag];

export const OccPVPCrossStageTag = {
  Unstart: 0,
  Guess: 1,
  QualifyFight: 2,
  FinalWait: 3,
  FinalFight: 4,
  DisplayEnd: 5,
  End: 6,
} as const;
export type OccPVPCrossStageTag = (typeof OccPVPCrossStageTag)[keyof typeof OccPVPCrossStageTag];

/** Final rounds, and sessions that a match of them can have. Who has won more than half of them wins the match. */
export const OccPVPFinalTotalRound = 3;
export const CrossOccPVPFinalTotalRound = 3;
export const LOCAL_SESSIONS = 3;
export const CROSS_SESSIONS = 5;
/** Rounds in which the eight of a group are brought down to one. */
export const CrossOccPVPQualifyTotalRound = 3;

export interface RoundTimes {
  round: number;
  startTime: number;
  startFightTime: number;
  endTime: number;
  /** Ends of the sessions; qualifying rounds have none. */
  session: number[];
}

/** Rounds follow each other without a gap: a time to wait, and one to fight, in equal sessions. */
export function roundTimes(
  base: number,
  round: number,
  wait: number,
  fight: number,
  sessions = 0,
): RoundTimes {
  const startTime = base + (wait + fight) * (round - 1);
  const startFightTime = startTime + wait;
  const session = Array.from({ length: sessions }, (_, i) => startFightTime + (fight / sessions) * (i + 1));
  return { round, startTime, startFightTime, endTime: startFightTime + fight, session };
}

export const preRound = (of: TournamentParameter, base: number, round: number): RoundTimes =>
  roundTimes(base, round, of.preliminaryWaitingTime, of.preliminaryBattleTime);

export const finalRound = (of: TournamentParameter, base: number, round: number): RoundTimes =>
  roundTimes(
    base,
    round,
    of.occupationPVPFinalsWaitingTime,
    of.occupationPVPFinalsBattleTime,
    LOCAL_SESSIONS,
  );

export const crossQualifyRound = (of: TournamentParameter, base: number, round: number): RoundTimes =>
  roundTimes(base, round, 0, of.CrossQualifyTime);

export const crossFinalRound = (of: TournamentParameter, base: number, round: number): RoundTimes =>
  roundTimes(
    base,
    round,
    of.CrossOccupationPVPFinalsWaitingTime,
    of.CrossOccupationPVPFinalsBattleTime,
    CROSS_SESSIONS,
  );

/** Where the finals begin, for a tournament whose first round begins at `base`. */
export const finalsStart = (of: TournamentParameter, base: number): number =>
  preRound(of, base, of.occupationPVPPreliminaryRounds).endTime;

export const crossFinalsStart = (of: TournamentParameter, base: number): number =>
  crossQualifyRound(of, base, CrossOccPVPQualifyTotalRound).endTime;

export interface StageRecord<Tag> {
  stage: Tag;
  /** From 1. */
  round?: number;
  /** Of what goes on now. */
  endTime?: number;
  /** The session that is fought, from 1. */
  session?: number;
}

/** The stage of a final round at a second within it. */
export function inFinalRound<Tag>(
  { round, startTime, startFightTime, endTime, session }: RoundTimes,
  now: number,
  tags: { wait: Tag; fight: Tag },
): StageRecord<Tag> | undefined {
  if (now < startTime || now >= endTime) return undefined;
  if (now < startFightTime) return { stage: tags.wait, round, endTime: startFightTime, session: 1 };
  return { stage: tags.fight, round, endTime, session: 1 + session.filter(end => end <= now).length };
}
