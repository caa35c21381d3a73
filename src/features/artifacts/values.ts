/*
 * Works out what artifacts and soul stones give a hero, as attributes and as buffs for fights. The
 * functions look up levels and stars in the tables, and whatever has no row there adds nothing.
 */
import type { GodEquipInfo } from '#messages/records/god-equip';
import { entriesOf, mergeStatsData, type StatsEntry } from '#state/utils/attr-record';
import { SOUL_TYPES, type SoulStones } from './soul-stones';
import type { SysGodEquip } from './sys-god-equip';

/** What the hero has from his artifacts, without the soul stones. */
export function ownAttributes({ n_lv = 0, g_list = [], skill_lv = 0 }: GodEquipInfo, sys: SysGodEquip) {
  const level = sys.getNormalInfoByLv(n_lv);
  const stars = g_list.flatMap(({ id = 0, lv = 0 }) => sys.getAdvanceCfgByLv(id, lv) ?? []);
  // The test for 0 is needed, because getSpskillCfg treats 0 as level 1 and would give the skill
  // to a hero who lacks it.
  const ofSkill = skill_lv > 0 ? (sys.getSpskillCfg(skill_lv)?.addAttr2 ?? []) : [];
  const ofLevel = level ? [...level.attr, level.exclusiveAttr] : [];
  return mergeStatsData(entriesOf([...ofLevel, ...stars.map(({ attr }) => attr)]), entriesOf(ofSkill));
}

export function soulAttributes(stones: SoulStones, sys: SysGodEquip): StatsEntry[] {
  // An empty slot asks for level 0 and gives nothing unless the table has such a row.
  const worn = SOUL_TYPES.flatMap(type => sys.getSoulRef(type, stones.wornLevel(type)).soulLvRef?.attr ?? []);
  return mergeStatsData([], entriesOf(worn));
}

/** What artifacts do in fights: that of the one in use, and the skill that all share. */
export function buffsInUse(
  { c_buff = 0, g_list = [], skill_lv = 0 }: GodEquipInfo,
  sys: SysGodEquip,
): (readonly [buffId: number, ...values: number[]])[] {
  // c_buff chooses the artifact, and its star chooses the row. If it isn't in g_list, star 0 is
  // looked up.
  const star = g_list.find(({ id }) => id === c_buff)?.lv ?? 0;
  const used = sys.getAdvanceCfgByLv(c_buff, star)?.buffEffect;
  const shared = skill_lv > 0 ? sys.getSpskillCfg(skill_lv) : undefined;
  return [...(used ? [used] : []), ...(shared ? [[shared.buffid] as const] : [])];
}
