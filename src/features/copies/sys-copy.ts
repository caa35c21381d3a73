import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { getServerOpenDay, groupBy } from '#state/utils';
import type {
  BossPlace,
  ChapterRewardRow,
  CopyBuffRow,
  CopyLevelRow,
  CopyParams,
  CopyRow,
  DamageBoxRow,
  DamageRankRow,
} from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysCopy: SysCopy;
  }
}

const CHAPTERS_AHEAD = 5;
const USUAL_PLACE: BossPlace = { pos: [0, 0, 0], scale: [1, 1, 1] };

/** Which copies there are, and what their levels hold. */
export class SysCopy {
  static readonly byPosition = ['abyssBossRef'] as const;
  readonly copyParamRef: CopyParams;
  readonly copyBuffRef: readonly CopyBuffRow[];
  readonly abyssBossRef: NonNullable<Configuration['abyssBossRef']>;
  readonly #boxes: readonly DamageBoxRow[];
  readonly #ranks: readonly DamageRankRow[];
  /** The hub's pages, from 1. */
  readonly copyPosRefs: ReadonlyMap<number, readonly CopyRow[]>;
  /** By copy. */
  readonly copyChapterRewarList: ReadonlyMap<number, readonly ChapterRewardRow[]>;
  readonly #bossPlaces: Readonly<Record<number, BossPlace>>;
  readonly #copies: ReadonlyMap<number, CopyRow>;

  constructor({
    copyRef = [],
    copyLevelRef = [],
    copyChapterRewardRef = [],
    copyParamRef,
    copyBuffRef = [],
    copyBossPlaceRef = {},
    abyssBossRef = [],
    abyssBoxRef = [],
    abyssRankRef = [],
  }: Partial<Configuration>) {
    const levels = groupBy(copyLevelRef, ({ copyId }) => copyId as number);
    const copies = copyRef.map(
      (row): CopyRow => ({ ...row, copyLevelRefs: row.copyLevelRefs ?? levels.get(row.id) ?? [] }),
    );
    this.#copies = new Map(copies.map(row => [row.id, row]));
    this.copyPosRefs = groupBy(copies, ({ pos = 0 }) => pos);
    this.copyChapterRewarList = groupBy(copyChapterRewardRef, ({ copyId }) => copyId as number);
    this.copyParamRef = copyParamRef!;
    this.copyBuffRef = copyBuffRef;
    this.#bossPlaces = copyBossPlaceRef;
    this.abyssBossRef = abyssBossRef;
    this.#boxes = abyssBoxRef;
    this.#ranks = abyssRankRef;
  }

  getCopyRefById(id: number): CopyRow | undefined {
    return this.#copies.get(id);
  }

  /** Levels count from 1. */
  getLevelRef(id: number, level: number): CopyLevelRow | undefined {
    return this.getCopyRefById(id)?.copyLevelRefs[level - 1];
  }

  getCopyBuffRef(id: number): CopyBuffRow | undefined {
    return this.copyBuffRef.find(row => row.id === id);
  }

  /** From the last chapter whose reward has been claimed to the next few that the player will come to. */
  getShowCopyChapterRewards(id: number, cleared: number): ChapterRewardRow[] {
    const claimed = playerData.role._roleData.copyChapter?.[id] ?? 0;
    const rows = (this.copyChapterRewarList.get(id) ?? []).filter(({ index }) => index >= claimed);
    const ahead = rows.findIndex(({ level }) => level > cleared);
    return ahead < 0 ? rows : rows.slice(0, ahead + CHAPTERS_AHEAD);
  }

  /** How the boss of a level stands on the screen of its copy. */
  getSLBossPosAndScale(monsterId: number): BossPlace {
    return this.#bossPlaces[monsterId] ?? USUAL_PLACE;
  }

  // The abyss

  getRewardByOpenServer(openDay: number): DamageBoxRow[] {
    return rowsOfDay(this.#boxes, openDay);
  }

  getRankRewardByOpenServer(openDay: number): DamageRankRow[] {
    return rowsOfDay(this.#ranks, openDay);
  }

  /** Something waits behind the entrance of the copy; its feature says so, in `dots`. */
  getCopyRedPoint(id: number): boolean {
    const functionId = this.getCopyRefById(id)?.unlockingConditions ?? 0;
    return sysData.sysFuncOpen.IsOpenFunction(functionId) && hasDot(functionId);
  }

  /**
   * The hardest level that can be played by who has cleared so many: the next one, if the server has been open long
   * enough. A level without such a day ends the ladder, and so does one whose day lies before `firstDay`.
   */
  getMaxLevel(id: number, cleared: number, firstDay = 1, openDay = getServerOpenDay()): number {
    if (!cleared) return 1;
    const levels = this.getCopyRefById(id)?.copyLevelRefs ?? [];
    const { unlockingConditions: opens = Number.POSITIVE_INFINITY } = levels[cleared] ?? {};
    const isOpen = opens >= firstDay && openDay >= opens;
    return Math.min(isOpen ? cleared + 1 : cleared, levels.length);
  }
}

/** Rows count from a day of the server on: gives those of the latest such day. */
function rowsOfDay<Row extends { openDay: number }>(rows: readonly Row[], today: number): Row[] {
  const last = Math.max(...rows.map(({ openDay }) => openDay).filter(day => day <= today));
  return rows.filter(({ openDay }) => openDay === last);
}
