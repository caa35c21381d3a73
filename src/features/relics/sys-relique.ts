/*
 * Indexes the relic tables once, when constructed, and answers lookups by id, item, slot, star and
 * total level. Nothing is changed afterwards. Stars and levels are found by position, so their
 * rows must run upwards from 1 without a gap. A lookup that finds nothing gives undefined, 0 or an
 * empty list instead of an error, and callers use this: a closed slot at level 0 simply has no
 * row.
 */
import type { ItemChange } from '#messages/records/item-change';
import type { ItemPair } from '#state/public-def/items';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import {
  DrawKind,
  type RelicDrawSettings,
  type RelicMasterRow,
  type RelicOddsRow,
  type RelicPool,
  type RelicRow,
  type RelicSlotRow,
  type RelicStarRow,
  type RelicTypeRow,
} from './rows';

/**
 * Extends the type only; it creates nothing at run time.
 */
declare module '#state/sys-data' {
  interface SysData {
    sysRelique: SysRelique;
  }
}

/** Of this quality on, a drawn relic is presented in a window of its own. */
const VALUED = 7;

/** The tables of relics. The server reads them too. */
export class SysRelique {
  readonly reliqueCfgRef: RelicDrawSettings;
  readonly reliqueTypeRef: readonly RelicTypeRow[];
  readonly reliqueStrengthMaster: readonly RelicMasterRow[];
  readonly #relics: ReadonlyMap<number, RelicRow>;
  readonly #byItem: ReadonlyMap<number, RelicRow>;
  /** Star n stands at n - 1, as does level n of a slot. */
  readonly #stars: ReadonlyMap<number, readonly RelicStarRow[]>;
  readonly #levels: ReadonlyMap<number, readonly RelicSlotRow[]>;
  readonly #odds: readonly RelicOddsRow[];

  constructor(tables: Configuration) {
    this.reliqueCfgRef = tables.reliqueCfgRef;
    this.reliqueTypeRef = tables.reliqueTypeRef;
    this.reliqueStrengthMaster = tables.reliqueStrengthMaster;
    this.#relics = new Map(tables.reliqueRef.map(row => [row.id, row]));
    // If two relics named the same item, the later row would win.
    this.#byItem = new Map(tables.reliqueRef.map(row => [row.unlock, row]));
    this.#stars = groupBy(tables.reliqueStarRef, ({ id }) => id);
    this.#levels = groupBy(tables.reliqueStrengthRef, ({ slot }) => slot);
    this.#odds = tables.reliqueProbRef;
  }

  getReliqueCfg(id: number): RelicRow | undefined {
    return this.#relics.get(id);
  }

  getReliqueStarCfg(id: number, star: number): RelicStarRow | undefined {
    // Star 0 asks for place -1 and finds nothing, just as a star past the last does.
    return this.#stars.get(id)?.[star - 1];
  }

  getReliqueStrengthCfg(slot: number, level: number): RelicSlotRow | undefined {
    return this.#levels.get(slot)?.[level - 1];
  }

  getReliqueIdByItem(itemId: number): number {
    // As 0 stands for no relic, no relic may have it as its id.
    return this.#byItem.get(itemId)?.id ?? 0;
  }

  getReliqueTypeByItemId(itemId: number): number {
    return this.#byItem.get(itemId)?.type ?? 0;
  }

  getReliqueListByType(type: number): RelicRow[] {
    return [...this.#relics.values()].filter(row => row.type === type);
  }

  getReliqueListByQuality(quality: number): RelicRow[] {
    return [...this.#relics.values()].filter(row => row.quality === quality);
  }

  getReliqueTypeCfg(id: number): RelicTypeRow | undefined {
    return this.reliqueTypeRef.find(row => row.id === id);
  }

  getMaxReliqueStarById(id: number): number {
    // The number of rows is the highest star, as long as no star is left out.
    return this.#stars.get(id)?.length ?? 0;
  }

  getMaxStrengthLvByType(type: number): number {
    return this.#levels.get(type)?.length ?? 0;
  }

  getMasterCfg(total: number): RelicMasterRow | undefined {
    // Takes the last step within reach, so the steps must rise. With requirements of 70, 140 and
    // 210, a total of 207 gives the second.
    return this.reliqueStrengthMaster.findLast(({ requirement }) => requirement <= total);
  }

  getMasterLvByStrLv(total: number): number {
    return this.getMasterCfg(total)?.level ?? 0;
  }

  /** The stars at which the talent rises. */
  getReliqueTalentList(id: number): { skill_lv: number; star_lv: number }[] {
    const stars = this.#stars.get(id) ?? [];
    // Talent levels 1, 1, 2, 2, 3 give stars 1, 3 and 5. Before the first star the level counts as
    // 0.
    return stars
      .filter(({ skillLv }, i) => skillLv > (stars[i - 1]?.skillLv ?? 0))
      .map(({ skillLv, star }) => ({ skill_lv: skillLv, star_lv: star }));
  }

  /** What a single draw takes, or one of five; nothing where the table names no pair. */
  getDrawCost(kind: DrawKind): ItemPair | undefined {
    const { drawConsume, moreDrawConsume } = this.reliqueCfgRef;
    // Draws for an ad and by the hundred get an empty list and so no price.
    const costs = kind === DrawKind.one ? drawConsume : kind === DrawKind.five ? moreDrawConsume : [];
    const [cost] = costs;
    return cost?.length === 2 ? cost : undefined;
  }

  /** What it takes to look for the next relic: always the same. */
  getReliqueDrawCfg(_owned: number): { consume?: ItemPair | undefined } {
    return { consume: this.getDrawCost(DrawKind.one) };
  }

  getMaxReliqueNum(): number {
    return this.#relics.size;
  }

  getValuedReliqueIds(rewards: readonly ItemChange[]): number[] {
    // Items that bring no relic find no row and drop out in the next step.
    const won = rewards.map(({ itemId = 0 }) => this.#byItem.get(itemId));
    // A relic won twice is named once, at the place of its first win.
    return [...new Set(won.flatMap(row => (row && row.quality >= VALUED ? row.id : [])))];
  }

  getLuckyProbList(pool: RelicPool): { list: RelicOddsRow[]; weight: number } {
    const list = this.#odds.filter(row => row.pool === pool);
    // The sum turns a weight into a chance: 30 of 60 + 30 + 10 is 30 percent.
    return { list, weight: list.reduce((sum, { weight }) => sum + weight, 0) };
  }
}
