import { CCError } from '#startup/cc-log';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import type {
  ElfRow,
  TFBuffRow,
  TFChapterRow,
  TFMonsterRow,
  TFRandomRow,
  TFTermRow,
  TFWaveRow,
} from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysTFGame: SysTFGame;
  }
}

/** The tables of the fairies. Their prices and limits stand among the parameters of halos. */
export class SysTFGame {
  static readonly byPosition = ['haloElfChapterRef', 'haloElfExpRef'] as const;
  /** By kind; the row of level n stands at n - 1. */
  readonly haloElfRef: ReadonlyMap<number, readonly ElfRow[]>;
  readonly haloElfMonsterRef: ReadonlyMap<number, TFMonsterRow>;
  readonly haloElfBuffRef: ReadonlyMap<number, TFBuffRow>;
  readonly haloElfChapterRef: readonly TFChapterRow[];
  readonly haloElfExpRef: readonly { exp: number }[];
  readonly haloElfTermRef: readonly TFTermRow[];
  readonly haloRandomRef: readonly TFRandomRow[];
  /** By chapter; wave n stands at n - 1. */
  readonly haloWaveRef: ReadonlyMap<number, readonly TFWaveRow[]>;
  /** Of the places in the line-up, the chapters that open them. */
  readonly unlockPos = new Map<number, number>();

  constructor(config: Configuration) {
    this.haloElfRef = groupBy(config.haloElfRef, ({ id }) => id);
    this.haloElfMonsterRef = new Map(config.haloElfMonsterRef.map(row => [row.id, row]));
    this.haloElfBuffRef = new Map(config.haloElfBuffRef.map(row => [row.id, row]));
    this.haloElfChapterRef = config.haloElfChapterRef;
    this.haloElfExpRef = config.haloElfExpRef;
    this.haloElfTermRef = config.haloElfTermRef;
    this.haloRandomRef = config.halorandom;
    this.haloWaveRef = groupBy(config.halowave, ({ type }) => type);
  }

  getElfRef(id: number, sortId: number): ElfRow | undefined {
    return this.haloElfRef.get(id)?.find(row => row.sortId === sortId);
  }

  getElfRefById(sortId: number): ElfRow | undefined {
    return [...this.haloElfRef.values()].flat().find(row => row.sortId === sortId);
  }

  getChapterRef(chapter: number): TFChapterRow | undefined {
    return this.haloElfChapterRef[chapter - 1];
  }

  getExpRef(level: number): { exp: number } | undefined {
    return this.haloElfExpRef[level - 1];
  }

  getRandomRef(id2: number): TFRandomRow | undefined {
    return this.haloRandomRef.find(row => row.id2 === id2);
  }

  getChapterWaveRef(chapter: number, wave: number): TFWaveRow | undefined {
    return this.haloWaveRef.get(chapter)?.[wave - 1];
  }

  /** Places in the line-up. The table may leave out those that are open from the start. */
  get positions(): number {
    return sysData.sysHalo.haloParameter.positionUnlock.at(-1)?.[0] ?? 0;
  }

  /** The chapter that must be reached; -1 for a place that is open from the start. */
  getPosNeedPassId(position: number): number {
    const { positionUnlock } = sysData.sysHalo.haloParameter;
    const last = this.positions;
    if (position > last) {
      CCError('getPosNeedPassId 超过配置设置最大阵列位置');
      return 0;
    }
    if (!this.unlockPos.has(last))
      for (const [place, chapter] of positionUnlock) this.unlockPos.set(place, chapter);
    return this.unlockPos.get(position) || -1;
  }
}
