import type { HourAndMinute } from '#features/activities/rows';
import type { ItemPair } from '#state/public-def/items';

/** The one record of `occupationPVPParameterRef`. Weekdays count from 1 for Monday, times are seconds. */
export interface TournamentParameter {
  occupationPVPStartDate: readonly number[];
  CrossOccupationPVPOpenTime: number;
  /** When players can sign up or guess, and when the first round begins. */
  signUpTime: HourAndMinute;
  raceTime: HourAndMinute;
  occupationPVPPreliminaryRounds: number;
  preliminaryWaitingTime: number;
  preliminaryBattleTime: number;
  occupationPVPFinalsWaitingTime: number;
  occupationPVPFinalsBattleTime: number;
  CrossQualifyTime: number;
  CrossOccupationPVPFinalsWaitingTime: number;
  CrossOccupationPVPFinalsBattleTime: number;
  /** The first one is told beforehand. */
  occupationPVPSupportRewards: readonly ItemPair[];
  CrossOccupationPVPSupportRewards: readonly ItemPair[];
}

/** Places of a tournament that share their rewards. */
export interface TournamentRewardRow {
  /** A `RaceType`. */
  type: number;
  /** The career, 1 to 3; 0 across servers. */
  occupation: number;
  rank: readonly [best: number, worst: number];
  rewards: readonly ItemPair[];
}

export const RaceType = { local: 1, cross: 2 } as const;
export type RaceType = (typeof RaceType)[keyof typeof RaceType];

declare module '#state/tables/configuration' {
  interface Configuration {
    occupationPVPParameterRef: TournamentParameter;
    occupationPVPRewardsRef: TournamentRewardRow[];
  }
}
