import type { AttrPair } from '#features/equipment/rows';
import type { Effect, RelicStarRow } from './rows';
import type { SysRelique } from './sys-relique';

export const SLOTS = [1, 2, 3, 4, 5, 6, 7] as const;

/** As much of a player's relics as counts for his hero. */
export interface Relics {
  /** By slot. */
  levels: Readonly<Record<number, number>>;
  /** Of the relics that he owns. */
  stars: Readonly<Record<number, number>>;
  /** In the slots of the active plan, 0 for none. */
  worn: readonly number[];
}

/** Sums rows whose attributes stand in the same order as those of the template. */
function sumOf(template: readonly AttrPair[] = [], rows: readonly (readonly AttrPair[])[]): AttrPair[] {
  return template.map(([id], i) => [id, rows.reduce((sum, row) => sum + (row[i]?.[1] ?? 0), 0)]);
}

/** The level of a slot counts while a relic of the player sits there. */
export function slotAttributes({ levels, stars, worn }: Relics, sys: SysRelique): AttrPair[] {
  const rows = worn.map((id, i) =>
    stars[id] ? sys.getReliqueStrengthCfg(i + 1, levels[i + 1] ?? 0) : undefined,
  );
  return sumOf(
    sys.getReliqueStrengthCfg(1, 1)?.attr,
    rows.flatMap(row => (row ? [row.attr] : [])),
  );
}

/** For all that he owns, worn or not. */
export function starAttributes({ stars }: Relics, sys: SysRelique): AttrPair[] {
  const rows = Object.entries(stars).map(([id, star]) => sys.getReliqueStarCfg(Number(id), star)?.attr ?? []);
  return sumOf(sys.getReliqueStarCfg(1, 2)?.attr, rows);
}

export const totalLevel = ({ levels }: Pick<Relics, 'levels'>): number =>
  SLOTS.reduce((sum, slot) => sum + (levels[slot] ?? 0), 0);

export const masterAttributes = (relics: Relics, sys: SysRelique): AttrPair[] =>
  sys.getMasterCfg(totalLevel(relics))?.characteristic ?? [];

const wornStars = ({ stars, worn }: Relics, sys: SysRelique): RelicStarRow[] =>
  worn.flatMap(id => sys.getReliqueStarCfg(id, stars[id] ?? 0) ?? []);

/** Talents of worn relics that raise an attribute. */
export const talentAttributes = (relics: Relics, sys: SysRelique): AttrPair[] =>
  wornStars(relics, sys).flatMap(({ buffEffect, extraAttr }) =>
    extraAttr?.length && !buffEffect?.length ? [[extraAttr[0], extraAttr[1] ?? 0] as const] : [],
  );

/** Talents of worn relics that work in fights. */
export const talentBuffs = (relics: Relics, sys: SysRelique): Effect[] =>
  wornStars(relics, sys).flatMap(({ buffEffect }) => (buffEffect?.length ? [buffEffect] : []));
