import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils/lists';

/**
 * How much of an attribute a hero has at most from the tables of a feature. Its `-tables.ts` exports this as `highest`,
 * if it has attributes that must not grow without end, such as those that guard him.
 */
export type Highest = (given: Given, tables: Configuration) => number;

/** How much rows give of the attribute that is asked for. */
interface Given {
  /** An attribute and its value. */
  by(attr?: readonly number[]): number;
  /** The key of a buff, and a value in place of its own. */
  byBuff(buff?: readonly number[]): number;
}

export function givenOf(attribute: number, { skillbuffRef = [] }: Configuration): Given {
  const buffs = new Map(skillbuffRef.map(row => [row.key, row]));
  return {
    by: ([id, value = 0] = []) => (id === attribute ? value : 0),
    byBuff: ([key = 0, value = Number(buffs.get(key)?.addAttr[0])] = []) =>
      buffs.get(key)?.attr?.includes(attribute) ? value : 0,
  };
}

export const sum = (values: readonly number[]): number => values.reduce((all, value) => all + value, 0);

export const most = (values: readonly number[]): number => Math.max(0, ...values);

/** One row of each group counts, that which gives most. */
export const mostOfEach = <T>(
  rows: readonly T[],
  groupOf: (row: T) => unknown,
  given: (row: T) => number,
): number => sum([...groupBy(rows, groupOf).values()].map(group => most(group.map(given))));
