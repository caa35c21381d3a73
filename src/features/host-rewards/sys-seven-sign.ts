import type { Configuration } from '#state/tables/configuration';

/** A reward for starting the game on so many days from a place of the host. */
export interface HostRewardRow {
  id: number;
  /** Days. */
  task: number;
  reward: readonly (readonly [itemId: number, amount: number])[];
  name: string;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    sideAwardRef?: readonly HostRewardRow[];
    desktopAwardRef?: readonly HostRewardRow[];
    sevenSignAwardRef?: readonly object[];
  }
}

declare module '#state/sys-data' {
  interface SysData {
    sysSevenSign: SysSevenSign;
  }
}

export class SysSevenSign {
  readonly tikTokSideAwardRef: readonly HostRewardRow[];
  readonly tikTokDesktopAwardRef: readonly HostRewardRow[];
  readonly sevenSignAwardRef: readonly object[];

  constructor({ sideAwardRef = [], desktopAwardRef = [], sevenSignAwardRef = [] }: Configuration) {
    this.tikTokSideAwardRef = sideAwardRef;
    this.tikTokDesktopAwardRef = desktopAwardRef;
    this.sevenSignAwardRef = sevenSignAwardRef;
  }
}
