/*
 * Decides which pieces pass a filter and in what order they are listed. Quality, suit and position
 * come from the table row of a piece, level and sub-attributes from its record. The payload of
 * UpdateWingFilter is declared here too, so that sender and listeners share one shape.
 */
import { sysData } from '#state/sys-data';
import { mainOf, subsOf, type WingRecord } from '../values';

/** What the player narrows pieces down to; 0 stands for any. */
export interface WingFilter {
  curPos: number;
  curSuit: number;
  curQuality: number;
  /** Attributes. */
  curMainAttr: number;
  subAttr1: number;
  subAttr2: number;
}

export const anyPiece: WingFilter = {
  curPos: 0,
  curSuit: 0,
  curQuality: 0,
  curMainAttr: 0,
  subAttr1: 0,
  subAttr2: 0,
};

/** Lists with a filter of their own. */
export const FilterOf = { bag: 1, decompose: 2 } as const;
export type FilterOf = (typeof FilterOf)[keyof typeof FilterOf];

declare module '#state/event-payloads' {
  interface EventPayloads {
    UpdateWingFilter: [filter: WingFilter, list: FilterOf];
  }
}

function fits(piece: WingRecord, filter: WingFilter): boolean {
  const { sysWing } = sysData;
  // A piece without a row counts as 0 in all three, so it passes only while none of them is asked
  // for.
  const { suitId = 0, quality = 0, type = 0 } = sysWing.getWingEquipCfg(piece.equip_id) ?? {};
  const subs = subsOf(piece, sysWing).map(([attr]) => attr);
  const isAsked = (wanted: number, value: number) => wanted === 0 || wanted === value;
  const hasSub = (attr: number) => attr === 0 || subs.includes(attr);
  return (
    isAsked(filter.curPos, type) &&
    isAsked(filter.curSuit, suitId) &&
    isAsked(filter.curQuality, quality) &&
    isAsked(filter.curMainAttr, mainOf(piece, sysWing)?.[0] ?? 0) &&
    hasSub(filter.subAttr1) &&
    hasSub(filter.subAttr2)
  );
}

export interface WingEntry {
  info: WingRecord;
  sort: { level: number; quality: number; atrrCunt: number };
}

/** Those that fit, the highest level first, then the best. */
export function filterPieces(pieces: readonly WingRecord[], filter: WingFilter): WingEntry[] {
  const entryOf = (info: WingRecord): WingEntry => {
    const quality = sysData.sysWing.getWingEquipCfg(info.equip_id)?.quality ?? 0;
    // Worked out once for each piece, so that sorting needs no table lookups. A piece of level 5
    // and quality 7 comes before one of level 3 and quality 9.
    return { info, sort: { level: info.level, quality, atrrCunt: Object.keys(info.sub_attr).length } };
  };
  // filter makes a new array, so the sort leaves the caller's order alone.
  return pieces
    .filter(piece => fits(piece, filter))
    .map(entryOf)
    .sort(
      ({ sort: a }, { sort: b }) => b.level - a.level || b.quality - a.quality || b.atrrCunt - a.atrrCunt,
    );
}
