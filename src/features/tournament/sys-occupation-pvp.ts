import type { Configuration } from '#state/tables/configuration';
import type { TournamentParameter, TournamentRewardRow } from './rows';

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
}
