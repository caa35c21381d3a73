/** A row of `skillbuffRef`, or one that was derived from it. Ratios are in units of 100,000 = 100 %. */
export interface SkillBuffRow {
  /** Units count their stacks by it. */
  key: number;
  /** See `BuffType`. */
  type: number;
  /** The attributes that the buff changes. */
  attr: readonly number[];
  /** The usual values; what they mean depends on the kind. */
  addAttr: BuffValues;
  /** Fight seconds; -1 for ever. */
  sustainTime: number;
  /** The effect shown on the bearer; "" or "0" for none. */
  specialEffects: string;
  /** 1: shares of the greatest health; 2: of a value. */
  shieldType?: number;
  /** Who gets it from a skill, see `BuffTarget`. */
  target: number;
  /** How many of this key a unit can carry. */
  superposition: number;
  name?: string;
  /** With `#{1}` for the first value, and so on; `numType` tells how screens write those. */
  text?: string;
  numType?: readonly number[];
  icon?: string;
}

/** Some kinds hold lists of ids among their numbers. */
export type BuffValues = readonly (number | readonly number[])[];

/** A number of the row itself, for what the giver of a buff cannot change; one that is missing counts 0. */
export function rowValue(row: SkillBuffRow, index: number): number {
  const value = row.addAttr[index];
  return typeof value === 'number' ? value : 0;
}

export const BuffTarget = {
  self: 1,
  ownSummons: 3,
  /** Of a hit; every enemy for a buff that comes with the cast. */
  struck: 4,
  enemies: 5,
  /** Takes time off the cooldown of a summoning skill. */
  summonSkill: 6,
} as const;

/** A row of another kind with all else of its source. The source's stacks don't count it. */
export function createBuffRef(
  source: SkillBuffRow,
  type: number,
  attr: readonly number[] = [],
): SkillBuffRow {
  return { ...source, type, attr, key: -source.key };
}

/** The key of the n-th buff that one row makes of itself. */
export const childKey = (row: SkillBuffRow, n: number): number => 100 * row.key + n;
