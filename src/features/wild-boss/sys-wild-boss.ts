/*
 * Indexes the tables of bosses and ladder once, in the constructor, so that later lookups by id,
 * layer or model name are plain map reads. The maps by id and name hold the same row objects as
 * the lists, and an unknown key gives undefined. The ranking is different: it is filtered and
 * expanded anew on each call.
 */
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import type { SoloBossRow, WildBossConfigRow, WildBossModelRow, WildBossRankRow, WildBossRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysWildBoss: SysWildBoss;
  }
}

/** Wild bosses and the ladder, as the tables describe them. */
export class SysWildBoss {
  readonly wildBossMainConfig: WildBossConfigRow;
  readonly soloBossConfigList: readonly SoloBossRow[];
  readonly soloBossConfigMap: ReadonlyMap<number, SoloBossRow>;
  readonly wildBossConfigList: readonly WildBossRow[];
  readonly wildBossConfigMap: ReadonlyMap<number, WildBossRow>;
  /** Layers in the order of the table. */
  readonly wildBossLayerConfigMap: ReadonlyMap<number, readonly WildBossRow[]>;
  readonly wildBossRankConfigList: readonly WildBossRankRow[];
  readonly wildBossModelConfigList: readonly WildBossModelRow[];
  readonly wildBossModelConfigMap: ReadonlyMap<string, WildBossModelRow>;

  constructor(tables: Configuration) {
    // Only the ladder's table may be absent; its list and map are then empty.
    const { soloBoss = [], wildBoss, wildBossModel } = tables;
    this.wildBossMainConfig = tables.wildbossConfigRef;
    this.soloBossConfigList = soloBoss;
    this.soloBossConfigMap = new Map(soloBoss.map(row => [row.id, row]));
    this.wildBossConfigList = wildBoss;
    this.wildBossConfigMap = new Map(wildBoss.map(row => [row.id, row]));
    this.wildBossLayerConfigMap = groupBy(wildBoss, ({ layer }) => layer);
    this.wildBossRankConfigList = tables.wildBossHarmRanking;
    this.wildBossModelConfigList = wildBossModel;
    this.wildBossModelConfigMap = new Map(wildBossModel.map(row => [row.modle, row]));
  }

  getSoloBossConfigById(id: number): SoloBossRow | undefined {
    return this.soloBossConfigMap.get(id);
  }

  getWildBossConfigById(id: number): WildBossRow | undefined {
    return this.wildBossConfigMap.get(id);
  }

  getWildBossConfigByLayer(layer: number): readonly WildBossRow[] | undefined {
    return this.wildBossLayerConfigMap.get(layer);
  }

  /** One entry for each place of the ranking. */
  getWildBossRankConfigById(bossId: number): WildBossRankRow[] {
    // Rows cover ranges of places with both ends included, hence the + 1: a ranking of [4, 10]
    // gives 7 entries, all the same row object. They keep the order of the table, so an index is
    // the place minus 1 only while the rows of a boss start at place 1 without gaps.
    return this.wildBossRankConfigList
      .filter(({ id }) => id.includes(bossId))
      .flatMap(row => new Array<WildBossRankRow>(row.ranking[1] - row.ranking[0] + 1).fill(row));
  }

  getWildBossModelConfigByName(name: string): WildBossModelRow | undefined {
    return this.wildBossModelConfigMap.get(name);
  }
}
