/*
 * Indexes the three treasure tables by group once, when it is constructed, and afterwards only
 * answers lookups. Prizes and milestones have a list of rows for each group, the shop has a single
 * row. A group that no row names gives undefined, which callers have to handle.
 */
import type { MilestoneRow, PrizeRow } from '#features/prize-draws/rows';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import type { TreasureShopRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysLinglongTreasure: SysLinglongTreasure;
  }
}

/** The tables of the exquisite treasure, by the group of its activity. */
export class SysLinglongTreasure {
  readonly #prizes: ReadonlyMap<number, PrizeRow[]>;
  readonly #milestones: ReadonlyMap<number, MilestoneRow[]>;
  readonly #shops: ReadonlyMap<number, TreasureShopRow>;

  /**
   * A table that is missing from the configuration counts as empty.
   */
  constructor({
    linglongTreasureRef = [],
    linglongTreasureReward = [],
    linglongTreasureShop = [],
  }: Configuration) {
    this.#prizes = groupBy(linglongTreasureRef, ({ group }) => group);
    this.#milestones = groupBy(linglongTreasureReward, ({ group }) => group);
    // If two shop rows had the same group, the later one would win.
    this.#shops = new Map(linglongTreasureShop.map(row => [row.group, row]));
  }

  getLinglongTreasureRefByGroup(group: number): readonly PrizeRow[] | undefined {
    return this.#prizes.get(group);
  }

  getLinglongTreasureRewardByGroup(group: number): readonly MilestoneRow[] | undefined {
    return this.#milestones.get(group);
  }

  getLinglongTreasureShopByGroup(group: number): TreasureShopRow | undefined {
    return this.#shops.get(group);
  }
}
