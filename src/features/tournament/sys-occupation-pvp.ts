/*
 * Keeps the tournament's parameters and reward rows within the shared SysData, and sorts the
 * reward rows by the kind of race.
 */
import type { Configuration } from '#state/tables/configuration';
import { RaceType, type TournamentParameter, type TournamentRewardRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysOccupationPVP: SysOccupationPVP;
  }
}

export class SysOccupationPVP {
  readonly occupationPVPParameter: TournamentParameter;
  readonly occupationPVPRewards: readonly TournamentRewardRow[];

  constructor({
    occupationPVPParameterRef,
    occupationPVPRewardsRef,
  }: Pick<Configuration, 'occupationPVPParameterRef' | 'occupationPVPRewardsRef'>) {
    this.occupationPVPParameter = occupationPVPParameterRef;
    this.occupationPVPRewards = occupationPVPRewardsRef;
  }

  /** The local rows have type 1; any other means all servers. */
  rewardsOf(race: RaceType): TournamentRewardRow[] {
    // Both comparisons must agree: a local race gets the local rows, and any other race gets all
    // the rest, whatever their exact type.
    return this.occupationPVPRewards.filter(
      ({ type }) => (type === RaceType.local) === (race === RaceType.local),
    );
  }
}
