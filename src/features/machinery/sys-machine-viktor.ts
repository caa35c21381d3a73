/*
 * Indexes the machinery tables once, at construction, so that later lookups go through maps
 * instead of scanning whole tables. Most rows are filed under their group joined with a second
 * number, and the getters build the same string to find them again; awards are filed by group
 * alone. Getters of lists answer an empty array for an unknown key, while those of a single row
 * answer null or undefined.
 */
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import type { MachineAwardRow, MachineConfig, MachineEventRow, MachineMapRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysMachineViktor: SysMachineViktor;
  }
}

/**
 * The plus sign keeps pairs apart: 1 and 23 give "1+23", 12 and 3 give "12+3", where bare digits
 * would give "123" for both.
 */
const key = (group: number, other: number) => `${group}+${other}`;

/** What can be researched, and what it brings. */
export class SysMachineViktor {
  readonly constRef: MachineConfig;
  readonly mapsRef: ReadonlyMap<string, readonly MachineMapRow[]>;
  readonly eventRef: ReadonlyMap<string, MachineEventRow>;
  readonly rewardRef: ReadonlyMap<number, readonly MachineAwardRow[]>;
  readonly shopIdRef: ReadonlyMap<string, readonly number[]>;

  constructor({
    activityMachineryConfigRef,
    activityMachineryMapRef = [],
    activityMachineryEventRef = [],
    activityMachineryAwardRef = [],
    activityMachineryShopRef = [],
  }: Partial<Configuration>) {
    this.constRef = activityMachineryConfigRef!;
    this.mapsRef = groupBy(activityMachineryMapRef, ({ group, mapGroup }) => key(group, mapGroup));
    // If two rows share group and id, the later one stays, as a Map keeps the last value set for a
    // key.
    this.eventRef = new Map(activityMachineryEventRef.map(row => [key(row.group, row.id), row]));
    this.rewardRef = groupBy(activityMachineryAwardRef, ({ group }) => group);
    this.shopIdRef = new Map(activityMachineryShopRef.map(row => [key(row.group, row.type), row.gift]));
  }

  getMapByGroup(group: number, mapGroup: number): readonly MachineMapRow[] {
    return this.mapsRef.get(key(group, mapGroup)) ?? [];
  }

  getMapConf(group: number, mapGroup: number, num: number): MachineMapRow | null {
    return this.getMapByGroup(group, mapGroup).find(row => row.num === num) ?? null;
  }

  getEventByGroup(group: number, id: number): MachineEventRow | undefined {
    return this.eventRef.get(key(group, id));
  }

  getRewardByGroup(group: number): readonly MachineAwardRow[] {
    return this.rewardRef.get(group) ?? [];
  }

  /**
   * The day has to equal a row's `type`: with rows for days 1 and 8, day 5 gives an empty list,
   * not the goods of day 1.
   */
  getShopIdByDay(group: number, day: number): readonly number[] {
    return this.shopIdRef.get(key(group, day)) ?? [];
  }
}
