import type { AttrPair } from '#features/equipment/rows';
import { type HolyEquip, HolyEquip as HolyEquipType } from '#messages/records/holy-equip';
import { keyToNumber } from '#messages/uint64';
import { entriesOf, mergeStatsData, type StatsEntry } from '#state/utils/attr-record';
import { WHOLE } from '#state/utils/number-texts';
import type { ByPosition } from './rows';
import type { SysHolyEquip } from './sys-holy-equip';

/** What holy equipment gives. The server counts by these rules, and the client foretells by them. */

/** A piece as the server sends it, with nothing missing. */
export interface HolyEquipRecord {
  /** Unique key. */
  id: number;
  /** Of its row, and of its item. */
  equip_id: number;
  pos: number;
  refine_lv: number;
  /** Rare attributes as they were rolled. */
  attr: Record<number, number>;
  /** 1 for a locked piece. */
  lock_status: number;
}

export function recordOf(piece: HolyEquip): HolyEquipRecord {
  const whole = HolyEquipType.complete(piece);
  return { ...whole, id: keyToNumber(whole.id) };
}

/** Whether pieces of a quality are decomposed as they come. */
export const AutoRecover = { off: 1, on: 2 } as const;
/** Kind of the notice that lists the pieces which went so. */
export const LISTED = 2;

export interface PieceValues {
  base: AttrPair[];
  rare: AttrPair[];
}

export const listAt = (row: ByPosition, position: number): AttrPair[] =>
  row[`attr${position}` as keyof ByPosition] ?? [];

/** What refining has brought the piece so far; nothing before the first step. */
const refinedOf = ({ refine_lv }: HolyEquipRecord, sys: SysHolyEquip) => sys.getHolyRefineCfg(refine_lv - 1);

export function valuesOf(piece: HolyEquipRecord, sys: SysHolyEquip): PieceValues {
  const row = sys.getHolyEquipCfg(piece.equip_id);
  if (!row) return { base: [], rare: [] };
  const refined = refinedOf(piece, sys);
  const added = refined ? listAt(refined, piece.pos) : [];
  const factor = refined ? refined.addRareAttrPercentage / WHOLE : 1;
  return {
    base: row.attr.map(([id, value], i) => [id, value + (added[i]?.[1] ?? 0)]),
    rare: Object.entries(piece.attr).map(([id, value]) => [Number(id), value * factor]),
  };
}

/** The highest strengthening level that counts with the piece. */
export function capOf(piece: HolyEquipRecord, sys: SysHolyEquip): number {
  const row = sys.getHolyEquipCfg(piece.equip_id);
  return row ? row.strLevelCap + (refinedOf(piece, sys)?.addStrLevelCap ?? 0) : 0;
}

export function scoreOfPiece(piece: HolyEquipRecord, sys: SysHolyEquip): number {
  const row = sys.getHolyEquipCfg(piece.equip_id);
  return row ? row.score + (refinedOf(piece, sys)?.addScore ?? 0) : 0;
}

const sum = (values: readonly number[]) => values.reduce((all, value) => all + value, 0);

export const totalScoreOf = (worn: readonly HolyEquipRecord[], sys: SysHolyEquip): number =>
  sum(worn.map(piece => scoreOfPiece(piece, sys)));

export const totalLevelOf = (levels: Readonly<Record<number, number>>): number => sum(Object.values(levels));

/** All that a worn set gives: its pieces, the levels of their positions, and both masters. */
export function totalsOfSet(
  worn: readonly HolyEquipRecord[],
  levels: Readonly<Record<number, number>>,
  sys: SysHolyEquip,
): StatsEntry[] {
  const pieces = worn.flatMap(piece => {
    const { base, rare } = valuesOf(piece, sys);
    return [...rare, ...base];
  });
  const strength = worn.flatMap(piece => {
    const level = Math.min(levels[piece.pos] ?? 0, capOf(piece, sys));
    const row = sys.getHolyEquipStrengthenCfg(level);
    return row ? listAt(row, piece.pos) : [];
  });
  const masters = [
    sys.getHolyStrengthMasterCfg(sys.getMasterLvByStrLv(totalLevelOf(levels))),
    sys.getHolyScoceMasterCfg(sys.getMasterLvByScore(totalScoreOf(worn, sys))),
  ].flatMap(row => row?.characteristic ?? []);
  return mergeStatsData([], entriesOf([...pieces, ...strength, ...masters]));
}
