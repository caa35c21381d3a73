/*
 * Holds the rows of targetGift and picks those of one group. They are filtered on each call, so a
 * group without rows gives an empty list.
 */
import type { Configuration } from '#state/tables/configuration';
import type { TargetGiftTaskRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysActDreams: SysActivityDreams;
  }
}

/** What there is to be reached. */
export class SysActivityDreams {
  readonly dailyReward: readonly TargetGiftTaskRow[];

  constructor({ targetGift }: Configuration) {
    this.dailyReward = targetGift;
  }

  getCfgByGroup(group = 0): TargetGiftTaskRow[] {
    return this.dailyReward.filter(row => row.group === group);
  }
}
