/*
 * Holds the map's configuration tables and answers questions about them. The constructor copies
 * the places with a road table added to each and groups the ranking rewards by kind; the other
 * tables are kept as they come. Path finding and travel times build on the road tables, while the
 * remaining lookups search the rows by id, map, level, place or day.
 */
import type { Configuration } from '#state/tables/configuration';
import { getServerOpenDay } from '#state/utils';
import type { Roads } from './graph';
import type {
  MapBossPowerRow,
  MapHelpRow,
  MapParameters,
  MapPlaceRow,
  MapRewardRow,
  TacticRow,
  TechLevelRow,
  TechRow,
} from './rows';

/**
 * Adds only the type of the field; the instance has to be assigned to `sysData` separately.
 */
declare module '#state/sys-data' {
  interface SysData {
    sysCrossGVG: SysCrossGVG;
  }
}

/** The tables of the guilds' map. */
export class SysCrossGVG {
  readonly crossGVGMainConfg: MapParameters;
  readonly crossGVGArchConfig = new Map<number, MapPlaceRow>();
  readonly crossGVGTechConfig: readonly TechRow[];
  readonly crossGVGTechLevelConfig: readonly TechLevelRow[];
  readonly crossGVGTacticalConfig: readonly TacticRow[];
  readonly crossGVGRankingRewardConfig: readonly MapRewardRow[];
  readonly crossGVGMonsterGroupConfig: readonly MapBossPowerRow[];
  readonly crossGVGGuideConfig: readonly MapHelpRow[];
  /** By their kind. */
  readonly crossGVGRankingRewardMap = new Map<number, MapRewardRow[]>();

  constructor(tables: Configuration) {
    this.crossGVGMainConfg = tables.crossGVGParameterRef;
    for (const row of tables.crossGVGArchitectureRef ?? [])
      this.crossGVGArchConfig.set(row.id, { ...row, vertex: this.createVertex(row) });
    this.crossGVGTechConfig = tables.crossGVGTechnologyRef ?? [];
    this.crossGVGTechLevelConfig = tables.crossGVGTechnologyLevelRef ?? [];
    this.crossGVGTacticalConfig = tables.crossGVGTacticalRef ?? [];
    this.crossGVGRankingRewardConfig = tables.crossGVGRankingRewardRef ?? [];
    this.crossGVGMonsterGroupConfig = tables.crossGVGMonsterGrowRef ?? [];
    this.crossGVGGuideConfig = tables.crossGVGGuide ?? [];
    for (const row of this.crossGVGRankingRewardConfig) {
      const { type } = row;
      // Rows keep the order of the table within their kind, and `getRankAward` takes the first
      // that fits.
      this.crossGVGRankingRewardMap.set(type, [...(this.crossGVGRankingRewardMap.get(type) ?? []), row]);
    }
  }

  // Places and roads

  getBuilderById(id: number): MapPlaceRow | undefined {
    // Map keys are compared by type as well, so an id that arrives as a string must become a
    // number first.
    return this.crossGVGArchConfig.get(Number(id));
  }

  createVertex({ near, moveTime }: Pick<MapPlaceRow, 'near' | 'moveTime'>): Record<number, number> {
    // The two lists run in parallel: near [2, 5] with moveTime [10, 20] gives { 2: 10, 5: 20 }.
    // They must be equally long.
    return Object.fromEntries(near.map((id, i) => [id, moveTime[i]!]));
  }

  /** All roads, but none out of the places that are left out. */
  getPracticable(without: readonly number[] = []): Roads {
    const places = [...this.crossGVGArchConfig.values()].filter(({ id }) => !without.includes(id));
    // Only the roads out of a place are dropped, those into it stay. With places 1-2-3 in a row
    // and 2 left out, 1 still leads to 2 but nothing leads on, so 2 can be a goal but no passage.
    return Object.fromEntries(places.map(({ id, vertex = {} }) => [id, vertex]));
  }

  /** In seconds. */
  getPathTime(path: readonly number[]): number {
    // `slice(1)` shifts the list by one, so `path[i]` is the place before `to`. For [1, 2, 3] with
    // roads of 10 and 20 the sum is 30; a path of one place or none takes 0. Each step must be an
    // existing road.
    return path.slice(1).reduce((sum, to, i) => sum + this.getBuilderById(path[i]!)!.vertex![to]!, 0);
  }

  // Technologies and tactics

  getTechConfig(id: number, mapId: number): TechRow | undefined {
    return this.crossGVGTechConfig.find(row => row.id === id && row.mapId === mapId);
  }

  getTechLvConfig(id: number, level: number): TechLevelRow | undefined {
    return this.crossGVGTechLevelConfig.find(row => row.talentTd === id && row.lv === level);
  }

  getTechMaxLv(id: number): number {
    return Math.max(
      0,
      ...this.crossGVGTechLevelConfig.filter(row => row.talentTd === id).map(({ lv }) => lv),
    );
  }

  getTacticalConfig(id: number, mapId: number): TacticRow | undefined {
    return this.crossGVGTacticalConfig.find(row => row.id === id && row.mapId === mapId);
  }

  // Rewards and beasts

  /** Of a place in a ranking; nothing without one. */
  getRankAward(type: number, place: number, mapId: number): MapRewardRow['reward'] {
    const rows = this.crossGVGRankingRewardMap.get(type) ?? [];
    // Both ends belong to the section: [4, 10] covers places 4 and 10 but not 11.
    const isOf = ({ section: [first, last], mapId: map }: MapRewardRow) =>
      map === mapId && first <= place && place <= last;
    return rows.find(isOf)?.reward ?? [];
  }

  getCurrentMonsterPower(monsterId: number): number {
    const day = getServerOpenDay();
    const row = this.crossGVGMonsterGroupConfig.find(
      ({ monsterID: [id], day: [first, last] }) => id === monsterId && first <= day && day <= last,
    );
    return row?.power ?? 0;
  }
}
