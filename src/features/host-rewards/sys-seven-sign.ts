import type { ItemPair } from '#state/public-def/items';
import type { Configuration } from '#state/tables/configuration';

/** A reward for starting the game on so many days from a place of the host. */
export interface HostRewardRow {
  id: number;
  /** Days. */
  task: number;
  reward: readonly ItemPair[];
  name: string;
}

/** What a new player gets on one of his first days; their ids count from 0. */
export interface SevenSignRow {
  id: number;
  reward: readonly ItemPair[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    sideAwardRef?: readonly HostRewardRow[];
    desktopAwardRef?: readonly HostRewardRow[];
    sevenSignAwardRef?: readonly SevenSignRow[];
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
  readonly sevenSignAwardRef: readonly SevenSignRow[];

  constructor({ sideAwardRef = [], desktopAwardRef = [], sevenSignAwardRef = [] }: Configuration) {
    this.tikTokSideAwardRef = sideAwardRef;
    this.tikTokDesktopAwardRef = desktopAwardRef;
    this.sevenSignAwardRef = sevenSignAwardRef;
  }
}
