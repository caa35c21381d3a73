import type { PrayerLine, PrayerScheme, StatueInfo } from '#messages/records/home';
import { entriesOf, mergeStatsData, type StatsEntry } from '#state/utils/attr-record';
import type { SysStatue } from './sys-statue';

/** A line as the holder and the server keep it. */
export type Line = Required<PrayerLine>;

export interface PrayerLibrary {
  id: number;
  detail: Line[];
  /** The kind of a prayer that waits to be settled; 0 for lines that stand. */
  type: number;
}

export interface StatueRecord {
  lv: number;
  exp: number;
  schemeInfo: PrayerLibrary[];
  /** New lines that the player has yet to take or to drop. */
  newSchemeInfo: PrayerLibrary[];
}

export const lineOf = (line: PrayerLine): Line => ({
  index: 0,
  attrId: 0,
  attrVal: 0,
  qulity: 0,
  lock: 0,
  ...line,
});

const libraryOf = ({ id = 0, detail = [], type = 0 }: PrayerScheme): PrayerLibrary => ({
  id,
  detail: detail.map(lineOf),
  type,
});

export function statueOf({ lv = 0, exp = 0, schemeInfo, newSchemeInfo }: StatueInfo = {}): StatueRecord {
  const [now, waiting] = [schemeInfo, newSchemeInfo].map((list = []) => list.map(libraryOf));
  return { lv, exp, schemeInfo: now!, newSchemeInfo: waiting! };
}

export const linesOf = (libraries: readonly PrayerLibrary[], id: number): readonly Line[] =>
  libraries.find(library => library.id === id)?.detail ?? [];

/** Puts the rolled values in place of those with the same index, and adds what is new. */
function putLines(libraries: PrayerLibrary[], id: number, rolled: readonly Line[], type = 0): void {
  let library = libraries.find(each => each.id === id);
  if (!library) {
    library = { id, detail: [], type };
    libraries.push(library);
  }
  for (const { index, attrId, attrVal, qulity } of rolled) {
    const line = library.detail.find(each => each.index === index);
    if (line) Object.assign(line, { attrId, attrVal, qulity });
    else library.detail.push({ index, attrId, attrVal, qulity, lock: 0 });
  }
  library.detail.sort((a, b) => a.index - b.index);
}

/** The new lines wait; a second prayer replaces those of the first. */
export function addPrayer(
  { newSchemeInfo }: StatueRecord,
  id: number,
  type: number,
  rolled: readonly Line[],
): void {
  putLines(newSchemeInfo, id, rolled, type);
}

/** Takes the new lines, or drops them. */
export function settlePrayer(record: StatueRecord, id: number, takes: boolean): void {
  const at = record.newSchemeInfo.findLastIndex(library => library.id === id);
  const [waiting] = at < 0 ? [] : record.newSchemeInfo.splice(at, 1);
  if (waiting && takes) putLines(record.schemeInfo, id, waiting.detail);
}

/** What the hero has from the statue and its lines. */
export function statueAttributes({ lv, schemeInfo }: StatueRecord, sys: SysStatue): StatsEntry[] {
  const lines = schemeInfo.flatMap(({ detail }) =>
    detail.map(({ attrId, attrVal }) => ({ id: attrId, num: attrVal })),
  );
  const own = entriesOf(sys.getUpgradeConf(lv)?.magicList ?? []);
  return mergeStatsData(lines, own);
}
