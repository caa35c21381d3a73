/*
 * Boils the suits of a scheme down to at most three entries or three lines of text. Both functions
 * read the same grouping, walk its active sets by rising set id, and add single pieces after them.
 * The tables turn set ids and suit ids into the rows that are shown.
 */
import type { WingSetRow } from '../rows';
import type { WingEquipData } from '../wing-equip-data';
import type { WingTables } from '../wing-lookup';

/** What the screen tells of the suits of a scheme in its few lines. */

const SHOWN = 3;

/**
 * Active sets are kept by set id, then by quality, with the pieces of each; pieces that belong to
 * no active set stand in a separate list.
 */
type Grouping = ReturnType<WingEquipData['getCurSchemeActiveSuitIds']>;

export interface SuitEntry {
  setCfg: WingSetRow;
  num: number;
  maxNum: number;
}

const setsOf = ({ suit_equip_list }: Grouping) =>
  Object.entries(suit_equip_list)
    .map(([id, byQuality]) => ({
      id: Number(id),
      grades: Object.entries(byQuality).map(([quality, pieces]) => ({ quality: Number(quality), pieces })),
    }))
    .sort((a, b) => a.id - b.id);

const countOf = (grades: readonly { pieces: readonly number[] }[]) =>
  grades.reduce((sum, { pieces }) => sum + pieces.length, 0);

/** Suits with an active set first, then single pieces, the best ones first. */
export function suitEntries(grouping: Grouping, tables: WingTables): SuitEntry[] {
  const entryOf = (suitId: number, quality: number, num: number): SuitEntry[] => {
    const maxNum = tables.getWingMaxSuitNum(suitId, quality);
    const setCfg = tables.getSuitInfoById(suitId, maxNum, quality);
    return setCfg ? [{ setCfg, num, maxNum }] : [];
  };
  const active = new Map<number, SuitEntry>();
  for (const { id, grades } of setsOf(grouping)) {
    const suitId = tables.getSuitInfoBySetId(id)?.suitId ?? 0;
    const best = Math.max(...grades.map(({ quality }) => quality));
    // A suit can be there under several set ids; the first one that gives an entry stays. Two
    // pieces of quality 8 and one of 9 show the set of quality 9 with a count of 3.
    const [entry] = active.has(suitId) ? [] : entryOf(suitId, best, countOf(grades));
    if (entry) active.set(suitId, entry);
  }
  const single = grouping.none_suit_list.flatMap(({ suitId, quality }) => entryOf(suitId, quality, 1));
  return [...active.values(), ...single].slice(0, SHOWN);
}

/** Active sets, those that lack one piece of four, and pieces that lack a second one. */
export function suitLines(grouping: Grouping, tables: WingTables): string[] {
  const active: string[] = [];
  const pending: string[] = [];
  const missing = (count: string, des: string | undefined) =>
    des ? [`<color=#ff5555>【未激活(${count})】</color>${des}`] : [];
  for (const { id, grades } of setsOf(grouping)) {
    const row = tables.getSuitInfoBySetId(id);
    if (!row) continue;
    const { number, des2, suitId } = row;
    active.push(`<color=#9df464>【已激活(${number}/${number})】</color>${des2}`);
    if (number !== 2) continue;
    // Three pieces in all can make a four only at their lowest quality: 8, 8 and 9 lack one piece
    // of quality 8. With another total, a quality counts if it has exactly three pieces itself.
    const qualities =
      countOf(grades) === 3
        ? [Math.min(...grades.map(({ quality }) => quality))]
        : grades.filter(({ pieces }) => pieces.length === 3).map(({ quality }) => quality);
    for (const quality of qualities) {
      const four = tables.getSuitInfoById(suitId, 4, quality);
      // A better piece among them may have made four.
      if (four && !(four.id in grouping.suit_equip_list)) pending.push(...missing('3/4', four.des2));
    }
  }
  const single = grouping.none_suit_list.flatMap(({ suitId, quality }) =>
    missing('1/2', tables.getSuitInfoById(suitId, 2, quality)?.des2),
  );
  // The order decides what is cut: two active sets, one pending and two single pieces leave no
  // line for the single ones.
  return [...active, ...pending, ...single].slice(0, SHOWN);
}
