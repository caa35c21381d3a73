import { AttrNames, attrNameOf } from '../public-def/attributes';
import { WHOLE } from './number-texts';

/** The fight attributes of a unit. Ratios are in units of 100,000 = 100 %. */
export type AttrRecord = ReturnType<typeof getInitAttr>;

export function getInitAttr() {
  return {
    hp: 0,
    atk: 0,
    def: 0,
    spd: 0,
    atk_bonus: 0,
    def_bonus: 0,
    hp_bonus: 0,
    spd_bonus: 0,
    tha: 0,
    doe: 0,
    nomal_coe: 0,
    counter_coe: 0,
    combo_coe: 0,
    nomal_rat: 0,
    counter_rat: 0,
    nomal_avo: 0,
    counter_avo: 0,
    combo_avo: 0,
    skill_inc: 0,
    skll_avo: 0,
    pet_coe: 0,
    pet_spd: 0,
    pet_inc: 0,
    pet_avo: 0,
    counter_cd: 0,
    combo_cd: 0,
    cri: 0,
    skill_cri: 0,
    crd: 0,
    skill_crd: 0,
    crd_avo: 0,
    skill_crd_avo: 0,
    boss_inc: 0,
    all_inc: 0,
    all_avo: 0,
    rec: 0,
    cure: 0,
    cure_am: 0,
    swing: 0,
    stun: 0,
    stun_avo: 0,
    swing_cd: 0,
    stun_cd: 0,
    swing_time: 0,
    stun_time: 0,
    fin_hp: 0,
    fin_atk: 0,
    fin_def: 0,
    fin_spd: 0,
    fin_add_hp: 0,
    fin_add_atk: 0,
    fin_add_def: 0,
    fin_add_spd: 0,
    atk_bonus1: 0,
    def_bonus1: 0,
    hp_bonus1: 0,
    spd_bonus1: 0,
    bloodReservoir: 0,
    spd_mv_bonus1: 0,
    pvp_add_atk: 0,
    pvp_avo_atk: 0,
    add_rec: 0,
    summon_atk: 0,
    summon_atk_spd: 0,
    ignore_beat: 0,
    ignore_counter_hurt: 0,
  };
}

export interface StatsEntry {
  id: number;
  num: number;
}

type AttrPairs = readonly (readonly [id: number, num: number])[];

/** Tables and messages hold pairs. */
export const entriesOf = (pairs: AttrPairs): StatsEntry[] => pairs.map(([id, num]) => ({ id, num }));

export const pairsOf = (entries: readonly StatsEntry[]): [id: number, num: number][] =>
  entries.map(({ id, num }) => [id, num]);

type StatsList = readonly (StatsEntry | null | undefined)[];

/** One entry for each id, in the order in which the ids first come. The given lists, often rows of tables, stay. */
export function mergeStatsData(stats: StatsList, added: StatsList): StatsEntry[] {
  const merged = new Map<number, StatsEntry>();
  for (const entry of [...stats, ...added]) {
    if (!entry) continue;
    const sum = merged.get(entry.id);
    if (sum) sum.num += entry.num;
    else merged.set(entry.id, { id: entry.id, num: entry.num });
  }
  return [...merged.values()];
}

/** Final values are computed from the others, and bonuses for summons belong to fights. */
const NOT_ADDED: ReadonlySet<number> = new Set([
  AttrNames.fin_hp,
  AttrNames.fin_atk,
  AttrNames.fin_def,
  AttrNames.fin_spd,
  AttrNames.summon_atk,
  AttrNames.summon_atk_spd,
]);

export function StatsDataToAttr(stats: StatsList): AttrRecord {
  const attr = getInitAttr();
  for (const entry of stats) {
    const name = entry && !NOT_ADDED.has(entry.id) ? attrNameOf(entry.id) : undefined;
    if (name) attr[name] += entry!.num;
  }
  return attr;
}

const raised = (value = 0, bonus = 0, secondBonus = 0) =>
  Math.floor((((value * (WHOLE + bonus)) / WHOLE) * (WHOLE + secondBonus)) / WHOLE);

/** Derives the four final values from the others, in place. What a record lacks, such as one of a table, counts 0. */
export function calAttr(attr: AttrRecord): void {
  attr.fin_hp = raised(attr.hp, attr.hp_bonus, attr.hp_bonus1);
  attr.fin_atk = raised(attr.atk, attr.atk_bonus, attr.atk_bonus1);
  attr.fin_def = raised(attr.def, attr.def_bonus, attr.def_bonus1);
  attr.fin_spd = raised(attr.spd, attr.spd_bonus, attr.spd_bonus1);
}
