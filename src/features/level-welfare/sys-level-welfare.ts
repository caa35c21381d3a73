/*
 * Holds the level rewards for the client and adds them to the types of the configuration and of
 * sysData.
 */
import type { ItemPair } from '#state/public-def/items';
import type { Configuration } from '#state/tables/configuration';

/** What a player gets once, when he has reached a level. */
export interface LevelAwardRow {
  id: number;
  LV: number;
  award: ItemPair;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    LvWelfareAwardRef?: readonly LevelAwardRow[];
  }
}

declare module '#state/sys-data' {
  interface SysData {
    sysLevelWelfare: SysLevelWelfare;
  }
}

export class SysLevelWelfare {
  readonly lvWelfareAwardRef: readonly LevelAwardRow[];

  /**
   * A configuration without this table gives an empty list, so that callers can go through it
   * without a check.
   */
  constructor({ LvWelfareAwardRef = [] }: Configuration) {
    this.lvWelfareAwardRef = LvWelfareAwardRef;
  }
}
