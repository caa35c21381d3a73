/*
 * Keeps the monster tables in a form that is quick to search and works out the attributes, skills
 * and buffs of a monster from its row. For attributes it finds the band of the growth type that
 * holds the level, grows the band's values, adds them to the row and then derives the final
 * values. Tables absent from the configuration count as empty.
 */
import { CCError } from '#startup/cc-log';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { BuffData } from '../buffs/buff-data';
import { FSkillData } from '../units/casts/f-skill-data';
import { calAttr, type FightAttr, getInitAttr, sumAttr, WHOLE } from '../units/damage/fight-attr';
import type { MonsterCampEntry, MonsterRow } from './monster-rows';

/** Values of an attribute at `lvMin`; `lv_` before its name, what it grows by from level to level. */
type Grown = Partial<Record<keyof FightAttr | `lv_${string}`, number>>;

/**
 * The list of skills is taken out of `Grown` because every value there is a single number.
 */
export interface MonsterLevelRow extends Omit<Grown, 'monsterSkillIist'> {
  growthType: number;
  lvMin: number;
  lvMax: number;
  monsterAtkId?: number;
  monsterSkillIist?: number[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    monsterRef?: Record<string, MonsterRow>;
    monsterLevelRef?: MonsterLevelRow[];
    monsterCampRef?: Record<string, { Monstercamp: MonsterCampEntry[] }>;
    monsterConfigRef?: { textCd: number[] };
    monsterTextRef?: unknown;
  }
}

declare module '#state/sys-data' {
  interface SysData {
    sysMonster: SysMonster;
  }
}

/** Which monsters there are, how they grow, and which of them come together. */
export class SysMonster {
  readonly monsterRef: Readonly<Record<string, MonsterRow>>;
  readonly monsterLevelRef: ReadonlyMap<number, readonly MonsterLevelRow[]>;
  readonly monsterCampRef: ReadonlyMap<string, readonly MonsterCampEntry[]>;
  readonly textInterval: readonly number[];
  readonly monsterTextRef: unknown;

  constructor(configuration: Configuration) {
    const { monsterRef = {}, monsterLevelRef = [], monsterCampRef = {} } = configuration;
    this.monsterRef = monsterRef;
    this.monsterLevelRef = groupBands(monsterLevelRef);
    // Keys stay strings, as `Object.entries` gives them, which is why `findCampById` converts its
    // id.
    this.monsterCampRef = new Map(Object.entries(monsterCampRef).map(([id, row]) => [id, row.Monstercamp]));
    this.textInterval = configuration.monsterConfigRef?.textCd ?? [];
    this.monsterTextRef = configuration.monsterTextRef;
  }

  findMonsterById(id: number): MonsterRow | undefined {
    return this.monsterRef[id];
  }

  /**
   * The wrapper is there even for an unknown id; callers have to check `Monstercamp` itself.
   */
  findCampById(id: number): { Monstercamp: readonly MonsterCampEntry[] | undefined } {
    return { Monstercamp: this.monsterCampRef.get(String(id)) };
  }

  /** What the level adds to the monster's own row. */
  findLevelData(growthType: number, level: number): FightAttr {
    const bands = this.monsterLevelRef.get(growthType) ?? [];
    // Both ends belong to the band. Where bands overlap, the first in the table wins.
    let band = bands.find(({ lvMin, lvMax }) => lvMin <= level && level <= lvMax);
    if (!band) {
      CCError('表格配置错误:monsterLevelRef:', growthType, level);
      // The last in table order, not the one nearest to the level. Its growth is still counted
      // from its own `lvMin`, so a lower level shrinks the values.
      band = bands.at(-1);
    }
    const attr: FightAttr = getInitAttr();
    // A growth type without bands adds only the initial values.
    if (!band) return attr;
    attr.monsterAtkId = band.monsterAtkId;
    attr.monsterSkillIist = band.monsterSkillIist;
    // The names come from a fresh initial record, so columns such as `lvMin` or `lv_atk` never end
    // up among the attributes.
    for (const name of Object.keys(getInitAttr()) as (keyof ReturnType<typeof getInitAttr>)[]) {
      const base = band[name];
      // With attack 100, `lv_atk` 5,000 and `lvMin` 1, level 3 gives 100 × 1.05² = 110.25. A base
      // of 0 or none leaves the initial value alone.
      if (base) attr[name] = base * power(1 + (band[`lv_${name}`] ?? 0) / WHOLE, level - band.lvMin);
    }
    return attr;
  }

  getMonsterAttr(row: MonsterRow, level: number): FightAttr {
    const { growthType = 0 } = row;
    const grown = growthType > 0 ? [this.findLevelData(growthType, level)] : [];
    // The row takes part in the sum as a whole, so its name, model and other columns are carried
    // into the result.
    const attr = sumAttr(getInitAttr(), row, ...grown)!;
    // Must follow the sum: the `fin_` values are worked out from the totals of row and band.
    calAttr(attr);
    return attr;
  }

  /**
   * Skills are at level 1 whatever the level of the monster. Ids without a row are left out.
   */
  getMonsterSkill(row: MonsterRow): FSkillData[] {
    const { sysSkill } = sysData;
    return (row.skill ?? []).flatMap(id => {
      const skill = sysSkill?.findById(id);
      return skill ? new FSkillData(skill, sysSkill?.findByIdSkilllV(id, 1)) : [];
    });
  }

  getBuff(row: MonsterRow): BuffData[] {
    return (row.buff_id ?? []).map(id => new BuffData(sysData.sysSkill?.findBuffById(id)));
  }
}

/**
 * Bands of one growth type keep their table order, which the fallback to the last band in
 * `findLevelData` relies on.
 */
function groupBands(bands: readonly MonsterLevelRow[]): Map<number, MonsterLevelRow[]> {
  const groups = new Map<number, MonsterLevelRow[]>();
  for (const band of bands) groups.set(band.growthType, [...(groups.get(band.growthType) ?? []), band]);
  return groups;
}

/** By products alone: the last digits of `Math.pow` differ between engines, and replays with them. */
function power(base: number, exponent: number): number {
  // The exponent has to be a whole number, since the loop would round a fraction up. An exponent
  // of 0 gives 1, and −2 with base 2 gives 1 / 4.
  let result = 1;
  for (let i = 0; i < Math.abs(exponent); i++) result *= base;
  return exponent < 0 ? 1 / result : result;
}
