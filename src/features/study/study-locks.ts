import type { Lent } from '#state/parts';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

declare module '#features/home-park/sys-home' {
  interface SysHome extends Lent<StudyLocks> {}
}

/** What the player may study. */
export class StudyLocks {
  /** True once the talents before it have come far enough. */
  getIsLock(id: number): boolean {
    const row = sysData.sysHome.getTalentCfg(id);
    return row !== undefined && sysData.sysHome.isTalentOpen(row, playerData.study.getLvById);
  }
}
