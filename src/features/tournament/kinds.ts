/** Notices of the timetable, which the detector raises. */
export const OccupationPVPTimeStage = {
  SignUpStart: 0,
  SignUpEnd: 1,
  PreRaceStart: 2,
  PreRaceEnd: 3,
  PreRaceFightStart: 4,
  PreRaceFightEnd: 5,
  PreRaceResultReq: 6,
  FinalRaceStart: 7,
  FinalRaceEnd: 8,
  FinalRaceFightStart: 9,
  FinalRaceFightEnd: 10,
} as const;
export type OccupationPVPTimeStage = (typeof OccupationPVPTimeStage)[keyof typeof OccupationPVPTimeStage];

export const OccPVPCrossTimeStage = {
  GuessStart: 0,
  GuessEnd: 1,
  QualifyStart: 2,
  QualifyEnd: 3,
  QualifyFightStart: 4,
  QualifyFightEnd: 5,
  FinalStart: 6,
  FinalEnd: 7,
  FinalFightStart: 8,
  FinalFightEnd: 9,
} as const;
export type OccPVPCrossTimeStage = (typeof OccPVPCrossTimeStage)[keyof typeof OccPVPCrossTimeStage];

/** Kinds of pushes of the own server's tournament. */
export const OccuPationPVPEventPush = {
  AREA_OCC_PVP_MATCH_OPPONENT: 'AREA_OCC_PVP_MATCH_OPPONENT',
  AREA_OCC_PVP_FIGHT_RESULT: 'AREA_OCC_PVP_FIGHT_RESULT',
  AREA_OCC_PVP_FINALS_NEW_ROUND: 'AREA_OCC_PVP_FINALS_NEW_ROUND',
  AREA_OCC_PVP_FINALS_FIGHT_RESULT: 'AREA_OCC_PVP_FINALS_FIGHT_RESULT',
} as const;

export const CrossOccPVPEventPush = {
  CROSS_OCC_PVP_MATCH_OPPONENT: 'CROSS_OCC_PVP_MATCH_OPPONENT',
  CROSS_OCC_PVP_FIGHT_RESULT: 'CROSS_OCC_PVP_FIGHT_RESULT',
  CROSS_OCC_PVP_FINALS_NEW_ROUND: 'CROSS_OCC_PVP_FINALS_NEW_ROUND',
  CROSS_OCC_PVP_FINALS_FIGHT_RESULT: 'CROSS_OCC_PVP_FINALS_FIGHT_RESULT',
  CROSS_OCC_PVP_THIRD_START: 'CROSS_OCC_PVP_THIRD_START',
  CROSS_OCC_PVP_THIRD_MATCH_OPPONENT: 'CROSS_OCC_PVP_THIRD_MATCH_OPPONENT',
  CROSS_OCC_PVP_THIRD_FIGHT_RESULT: 'CROSS_OCC_PVP_THIRD_FIGHT_RESULT',
  CROSS_OCC_PVP_THIRD_FINISH: 'CROSS_OCC_PVP_THIRD_FINISH',
} as const;

/** What players guess before a tournament across servers; the answer is a player or a server. */
export const CrossOccPvPAssistType = {
  WhoIsWinner: 1,
  WhichServerIsWinner: 2,
  WhichServerIsWeakly: 3,
} as const;
export type CrossOccPvPAssistType = (typeof CrossOccPvPAssistType)[keyof typeof CrossOccPvPAssistType];

/** What the player has been told of a tournament, in this order. */
export const OccPVPViewStatus = { None: 0, SignUp: 1, Guess: 2, Fight: 3, Result: 4 } as const;
export type OccPVPViewStatus = (typeof OccPVPViewStatus)[keyof typeof OccPVPViewStatus];
