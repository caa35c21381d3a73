import type { AttrPair } from '#features/equipment/rows';
import { Wing } from '#messages/records/wing';
import { keyToNumber } from '#messages/uint64';
import { entriesOf, mergeStatsData, type StatsEntry } from '#state/utils/attr-record';
import { WHOLE } from '#state/utils/number-texts';
import type { WingTables } from './wing-lookup';

/** What wings give. The server counts by these rules, and the client foretells by them. */

/** A piece as the server sends it, with nothing missing. */
export interface WingRecord {
  /** Unique key. */
  id: number;
  /** Of its row, and of its item. */
  equip_id: number;
  level: number;
  main_id: number;
  main_val: number;
  /** By their libraries. */
  sub_attr: Record<number, number>;
  /** 1 for a locked piece. */
  lock_status: number;
  /** 1 until the player has looked at it. */
  state: number;
  pos: number;
}

export function recordOf(piece: Wing): WingRecord {
  const whole = Wing.complete(piece);
  return { ...whole, id: keyToNumber(whole.id) };
}

/** Any piece of the kind, before anything is rolled. */
export function plainPiece(equipId: number): WingRecord {
  return recordOf({ id: equipId, equip_id: equipId });
}

export function mainOf(piece: WingRecord, tables: WingTables): AttrPair | undefined {
  const row = tables.getMainAttrByLibId(piece.main_id);
  return row && [row.attr, piece.main_val];
}

/** A sub-attribute with the most that it can be. */
export type SubAttr = readonly [attr: number, value: number, most: number, library: number];

export function subsOf({ sub_attr }: WingRecord, tables: WingTables): SubAttr[] {
  return Object.entries(sub_attr).flatMap(([library, value]): SubAttr[] => {
    const row = tables.getSubAttrByLibId(Number(library));
    return row ? [[row.attr, value, row.maxValue, row.id]] : [];
  });
}

export function attributesOf(piece: WingRecord, tables: WingTables): AttrPair[] {
  const main = mainOf(piece, tables);
  return [...(main ? [main] : []), ...subsOf(piece, tables).map(([id, value]): AttrPair => [id, value])];
}

export interface WornScheme {
  worn: readonly WingRecord[];
  suitIdList: number[];
}

/** All schemes count at the same time, and a set that two of them have counts twice. */
export function totalsOfSchemes(schemes: readonly WornScheme[], tables: WingTables): StatsEntry[] {
  const pieces = schemes.flatMap(({ worn }) => worn.flatMap(piece => attributesOf(piece, tables)));
  const sets = schemes.flatMap(({ suitIdList }) =>
    suitIdList.flatMap(id => tables.getSuitInfoBySetId(id)?.attribute ?? []),
  );
  return mergeStatsData([], entriesOf([...pieces, ...sets]));
}

/** What fuses with main pieces of the quality add for good, and how many of them count. */
export function fuseMaster(
  quality: number,
  { wingParameter }: WingTables,
): { gains: readonly AttrPair[]; times: number } {
  const { fuseMasterFen, fuseMasterCai, fuseMasterEternal } = wingParameter;
  const { fuseMasterFenTimes, fuseMasterCaiTimes, fuseMasterEternalTimes } = wingParameter;
  if (quality === 8) return { gains: fuseMasterFen, times: fuseMasterFenTimes };
  if (quality === 9) return { gains: fuseMasterCai, times: fuseMasterCaiTimes };
  if (quality === 10) return { gains: fuseMasterEternal, times: fuseMasterEternalTimes };
  return { gains: [], times: 1000 };
}

export function totalsOfFuses(counts: Readonly<Record<number, number>>, tables: WingTables): StatsEntry[] {
  const gains = Object.entries(counts).flatMap(([quality, count]) =>
    fuseMaster(Number(quality), tables).gains.map(([id, value]): AttrPair => [id, value * count]),
  );
  return mergeStatsData([], entriesOf(gains));
}

/** Buffs of active sets, each once. */
export function buffsOfSets(sets: readonly number[], tables: WingTables): number[] {
  return [...new Set(sets.flatMap(id => tables.getSuitInfoBySetId(id)?.buff?.[0] ?? []))];
}

/** Strengthening material that a piece becomes. */
export function yieldOf({ equip_id, level }: WingRecord, tables: WingTables): number {
  const row = tables.getWingEquipCfg(equip_id);
  if (!row?.DecomposeToObtain) return 0;
  const spent = tables.getCostNumByUpLevel(level, row.quality);
  return row.DecomposeToObtain + Math.floor((spent * tables.wingParameter.decomposeReturn) / WHOLE);
}
