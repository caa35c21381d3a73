import type { AttrPair } from '#features/equipment/rows';
import type { HaloRecord, MountShow } from '#messages/records/mount';
import { entriesOf, mergeStatsData, type StatsEntry } from '#state/utils/attr-record';
import { HaloType } from './rows';
import { LINES, type Line, type SysHalo } from './sys-halo';

// What halos give. The server counts by these rules, and the client foretells by them.

export const lineLevel = (halo: HaloRecord, line: Line): number => halo[`lh_${line}_lv`] ?? 0;

/** The three lines together. */
export const refinedTotal = (halo: HaloRecord): number =>
  LINES.reduce((sum, line) => sum + lineLevel(halo, line), 0);

/** Stars of an advanced look; 0 while it is locked. */
export const starsOf = ({ adv_info = [] }: HaloRecord | MountShow, id: number): number =>
  adv_info.find(each => each.id === id)?.iLv ?? 0;

export function ownsLook(halo: HaloRecord, id: number, sys: SysHalo): boolean {
  const isAdvanced = sys.getHaloAppearanceById(id)?.type === HaloType.advanced;
  return isAdvanced ? starsOf(halo, id) > 0 : (halo.n_lv ?? 0) >= sys.getNormalHaloLv(id);
}

export function haloAttributes(halo: HaloRecord, sys: SysHalo): StatsEntry[] {
  const { n_lv = 0, adv_info = [], enhanced_info = [], skill_lv = 0 } = halo;
  const level = sys.getNormalInfoByLv(n_lv);
  const pairs: AttrPair[] = [
    ...(level ? [level.characteristic, ...level.magicList] : []),
    ...LINES.flatMap(line => sys.getRefineLevelAttr(lineLevel(halo, line))?.[`attribute${line}`] ?? []),
    ...adv_info.flatMap(({ id = 0, iLv = 0 }) => {
      const row = sys.getAdvanceCfgByLv(id, iLv);
      return row ? [row.magicList] : [];
    }),
    ...enhanced_info.flatMap(({ iLv = 0 }) => sys.getHaloStrengthenCfgByLv(iLv)?.magicList ?? []),
    ...(skill_lv > 0 ? (sys.getSpskillCfg(skill_lv)?.addAttr2 ?? []) : []),
  ];
  return mergeStatsData([], entriesOf(pairs));
}

/** What works in fights: the skill of the look that is used for it, and the one that all advanced looks share. */
export function buffsInUse(halo: HaloRecord, sys: SysHalo): number[] {
  const { use_id_skill = 0, skill_lv = 0 } = halo;
  const used = sys.getAdvanceCfgByLv(use_id_skill, starsOf(halo, use_id_skill));
  const shared = skill_lv > 0 ? sys.getSpskillCfg(skill_lv) : undefined;
  return [...(used ? [used.characteristicSkills] : []), ...(shared ? [shared.buffid] : [])];
}

/** Experience that a look gains by enhancement, level by level. Past the highest one nothing is left over. */
export function enhance(level: number, exp: number, sys: SysHalo): { level: number; exp: number } {
  const need = sys.getHaloStrengthenCfgByLv(level)?.exp ?? 0;
  if (level >= sys.getMaxHaloStrengthenLv()) return { level, exp: 0 };
  return exp < need ? { level, exp } : enhance(level + 1, exp - need, sys);
}

/** Experience that still fits into a look, up to the highest level. */
export function enhanceableBy(level: number, exp: number, sys: SysHalo): number {
  let room = -exp;
  for (let at = level; at < sys.getMaxHaloStrengthenLv(); at++) room += sys.getHaloStrengthenCfgByLv(at)!.exp;
  return Math.max(0, room);
}

/** In place of the one with the same id, or at the end: lists keep their order. */
export function withEntry<T extends { id?: number }>(entries: readonly T[] | undefined, entry: T): T[] {
  const isKnown = entries?.some(({ id }) => id === entry.id);
  return isKnown ? entries!.map(each => (each.id === entry.id ? entry : each)) : [...(entries ?? []), entry];
}
