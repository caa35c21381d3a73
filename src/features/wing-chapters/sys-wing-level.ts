import type { Vec2 } from '#engine/vec3';
import type { Configuration } from '#state/tables/configuration';
import { below } from '#state/utils';
import {
  type FightEventRow,
  type HardRow,
  type WingAwardRow,
  type WingEventRow,
  type WingLevelConfig,
  WingLevelEeventType,
  type WingLevelRow,
  type WingNodeRow,
  type WingShopRow,
  type WingTextRow,
} from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysWingLevel: SysWingLevel;
  }
}

const { monsterSingle, monsterWeek } = WingLevelEeventType;

export const isFight = (row: WingEventRow | undefined): row is FightEventRow =>
  row?.type === monsterSingle || row?.type === monsterWeek;

/** The chapters that are explored, their maps, and what happens there. */
export class SysWingLevel {
  readonly LevelConfigRef: WingLevelConfig;
  readonly chapters: readonly WingLevelRow[];
  /** Where the nodes of the open map are, from its upper left corner, by chapter + "+" + node. */
  readonly mapNodePos = new Map<string, Vec2>();
  /** Nodes with events, by map. */
  readonly mapHasNodeNum: ReadonlyMap<number, number>;
  #events: ReadonlyMap<number, WingEventRow>;
  #nodes: readonly WingNodeRow[];
  #texts: readonly WingTextRow[];
  #awards: ReadonlyMap<number, WingAwardRow>;
  #goods: readonly WingShopRow[];
  #difficulties: readonly HardRow[];

  constructor({
    LevelConfigRef,
    wingLevelRef = [],
    wingEventRef = [],
    wingNodeRef = [],
    wingTextRef = [],
    wingAwardRef = [],
    wingShopRef = [],
    wingHardRef = [],
  }: Partial<Configuration>) {
    this.LevelConfigRef = LevelConfigRef!;
    this.chapters = wingLevelRef;
    this.#events = new Map(wingEventRef.map(row => [row.id, row]));
    this.#nodes = wingNodeRef;
    this.#texts = wingTextRef;
    this.#awards = new Map(wingAwardRef.map(row => [row.id, row]));
    this.#goods = wingShopRef;
    this.#difficulties = wingHardRef;
    const counts = new Map<number, number>();
    for (const { map, events } of wingNodeRef)
      if (events.length > 0) counts.set(map, (counts.get(map) ?? 0) + 1);
    this.mapHasNodeNum = counts;
  }

  get eventMonsterItems(): readonly number[] {
    return this.LevelConfigRef.monsterItems;
  }

  getLevelConf(chapterId: number): WingLevelRow | undefined {
    return this.chapters.find(({ id }) => id === chapterId);
  }

  getEeventConf(eventId: number): WingEventRow | undefined {
    return this.#events.get(eventId);
  }

  /** A text of the group, and which one it is: any without an index, and the first for one below 0. */
  getTextConf(group: number, index?: number): [row: WingTextRow | undefined, index: number] {
    const texts = this.#texts.filter(row => row.group === group);
    const chosen = index === undefined ? below(texts.length) : Math.max(0, index);
    return [texts[chosen], chosen];
  }

  getAwardConf(awardId: number): WingAwardRow | undefined {
    return this.#awards.get(awardId);
  }

  getShopConf(shopId: number): readonly WingShopRow[] {
    return this.#goods.filter(({ shop }) => shop === shopId);
  }

  /** Nothing for a chapter without difficulties. */
  getHardConf(model: number): HardRow | undefined {
    return this.#difficulties.find(([id]) => id === model);
  }

  /** Of all weekly monsters of an event: the level of the chapter, and what their first row adds to it. */
  getBossLevel(eventId: number, bossLevel: number): number {
    const row = this.getEeventConf(eventId);
    return Math.max(1, bossLevel + ((isFight(row) && row.effect[0]?.[1]) || 0));
  }

  getNodeInfoByMapAndNodeId(mapId: number, nodeId: number): WingNodeRow | undefined {
    return this.#nodes.find(({ map, node }) => map === mapId && node === nodeId);
  }

  nodesOf(mapId: number): readonly WingNodeRow[] {
    return this.#nodes.filter(({ map }) => map === mapId);
  }

  getLogTitByEid(_eventId: number, name: string): string {
    return name;
  }
}
