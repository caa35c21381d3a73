import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { sysData } from '#state/sys-data';

/** How far the player has come. */
export const progress = {
  get chapter(): number {
    const { tdChapterConfig } = sysData.sysTowerDefend;
    const known = playerData.role._roleData.copyLevel?.[FbId.towerDefend] || 1;
    return Math.min(known, tdChapterConfig.length);
  },

  /** Those before have been passed, and of those after it nothing has. */
  wavesOf(chapterId: number): number {
    if (chapterId > this.chapter) return 0;
    if (chapterId < this.chapter) return Number.POSITIVE_INFINITY;
    return playerData.role._roleData.copyScore?.[FbId.towerDefend] ?? 0;
  },

  isReached(chapterId: number): boolean {
    return chapterId <= this.chapter;
  },
};
