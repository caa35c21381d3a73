import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';

/** How far the player has come. */
export const progress = {
  get chapter(): number {
    const { tdChapterConfig } = sysData.sysTowerDefend;
    const known = playerData.role._roleData.copyLevel?.[FbId.towerDefend] || 1;
    return Math.min(known, tdChapterConfig.length);
  },

  /** Waves passed: all of earlier chapters, none of later ones. */
  wavesOf(chapterId: number): number {
    if (chapterId > this.chapter) return 0;
    if (chapterId < this.chapter) return Number.POSITIVE_INFINITY;
    return playerData.role._roleData.copyScore?.[FbId.towerDefend] ?? 0;
  },

  /** A run that the server has accepted. True if the player has come further; the last wave opens the next chapter. */
  add(chapterId: number, wave: number): boolean {
    if (chapterId !== this.chapter || wave <= this.wavesOf(chapterId)) return false;
    const { sysTowerDefend } = sysData;
    const role = playerData.role._roleData;
    const isLast = wave === sysTowerDefend.getTowerDefendWaveConfigs(chapterId)?.at(-1)?.level;
    const opensNext = isLast && chapterId < sysTowerDefend.tdChapterConfig.length;
    role.copyLevel = { ...role.copyLevel, [FbId.towerDefend]: opensNext ? chapterId + 1 : chapterId };
    role.copyScore = { ...role.copyScore, [FbId.towerDefend]: opensNext ? 0 : wave };
    return true;
  },

  /** What the player can still win in his chapter. */
  get rewards(): ItemPair[] {
    const { sysTowerDefend } = sysData;
    const { levelAward = [] } = sysTowerDefend.tdChapterConfig[this.chapter - 1] ?? {};
    const passed = this.wavesOf(this.chapter);
    const amounts = new Map<number, number>();
    for (const [wave, group] of levelAward) {
      for (const [itemId, amount] of wave > passed ? sysTowerDefend.awardOf(group) : [])
        amounts.set(itemId, (amounts.get(itemId) ?? 0) + amount);
    }
    return [...amounts];
  },

  isReached(chapterId: number): boolean {
    return chapterId <= this.chapter;
  },
};
