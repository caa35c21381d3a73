import type { Configuration } from '#state/tables/configuration';
import type { ChapterRow, DifficultyRow, MainLineConfig, ReelRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysLevel: SysLevel;
  }
}

/** The id before that of the first stage. */
const BEFORE_FIRST = 10_000;
/** Stages of a chapter, and chapters of a reel. */
const TEN = 10;
/** Chapters on each side of the one that a list is about. */
const AROUND = 15;

/** Stages, their chapters, and the settings of the main line. */
export class SysLevel {
  readonly lordLevelConfigRef: MainLineConfig;
  readonly lordLevelReelRef: readonly ReelRow[];
  readonly lordLevelChapterRef: readonly ChapterRow[];
  readonly difficultyBonusRef: readonly DifficultyRow[];

  constructor(configuration: Configuration) {
    this.lordLevelConfigRef = configuration.lordLevelConfigRef;
    this.lordLevelReelRef = configuration.lordLevelReelRef;
    this.lordLevelChapterRef = configuration.lordLevelChapterRef;
    this.difficultyBonusRef = configuration.difficultyBonusRef;
  }

  getChapterId(stageId: number): number {
    return Math.floor((stageId - BEFORE_FIRST - 1) / TEN) + 1;
  }

  isLast(stageId: number): boolean {
    return this.getLevelSort(stageId) === TEN * this.getMaxChapterLv();
  }

  /** The number that players see. */
  getLevelSort(stageId: number): number {
    return stageId - BEFORE_FIRST;
  }

  getlordLevelChapterRef(chapterId: number): ChapterRow {
    return clamped(this.lordLevelChapterRef, chapterId);
  }

  getLordLevelReelRef(reelId: number): ReelRow {
    return clamped(this.lordLevelReelRef, reelId);
  }

  getMaxChapterLv(): number {
    return this.lordLevelChapterRef?.length ?? 0;
  }

  /** At most 31 chapters in a row with this one among them. */
  getLestChapterList(chapterId: number): ChapterRow[] {
    const last = this.lordLevelChapterRef.length - 2 * AROUND;
    const first = Math.max(1, Math.min(chapterId - AROUND, last));
    return this.lordLevelChapterRef.slice(first - 1, first + 2 * AROUND);
  }

  getDifficultyBonusRef(bonus: number): DifficultyRow | undefined {
    return this.difficultyBonusRef.find(({ bonusInterval: [low, high] }) => low <= bonus && bonus <= high);
  }

  /** As "第123关 暮色森林 3-3". */
  getStageTitle(stageId: number): string {
    const stage = this.getLevelSort(stageId);
    const chapter = this.getChapterId(stageId);
    const { name } = this.getLordLevelReelRef(this.getlordLevelChapterRef(chapter).refId);
    return `第${stage}关 ${name} ${chapter % TEN || TEN}-${stage % TEN || TEN}`;
  }
}

/** Ids count from 1; beyond the ends stands the nearest row. */
function clamped<T>(rows: readonly T[], id: number): T {
  return rows[Math.min(Math.max(id, 1), rows.length) - 1]!;
}
