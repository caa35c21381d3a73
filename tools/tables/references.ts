import type { Configuration } from '#state/tables/configuration';
import { tableModules } from './formulas';

type Rows = Record<string, unknown>[];
type Table = keyof Configuration & string;

/** "table.field", and the field that must hold the same value in a row of the other table. A list holds several. */
export type References = [from: `${Table}.${string}`, to: `${Table}.${string}`][];

/** Of the tables that belong to no feature. Each feature lists its own in its `-tables.ts`. */
const shared: References = [
  ['itemRef.itemWay', 'itemWay.id'],
  ['itemRef.jump', 'itemWay.id'],
  ['itemRef.effectExtra.0', 'itemRef.id'],
  ['itemRef.sell.0', 'itemRef.id'],
  ['itemWay.openId', 'FunctionOpenRef.refId'],
  ['itemWay.goods', 'shopRef.id'],
  ['dressTypeRef.tab', 'dressTabRef.id'],
  ['dressSumRef.default.0', 'itemRef.id'],
  ['windowsTipsRef.jump', 'FunctionOpenRef.refId'],
  ['windowsTipsRef.showRes', 'itemRef.id'],
  ['mainOpen1Ref.function', 'FunctionOpenRef.refId'],
  ['mainOpen2Ref.function', 'FunctionOpenRef.refId'],
  ['mainOpen2Ref.main', 'mainOpen1Ref.id'],
  ['mainOpen3Ref.function', 'FunctionOpenRef.refId'],
  ['mainOpen3Ref.main', 'mainOpen2Ref.id'],
  ['skillRef.buffId1', 'skillbuffRef.key'],
  ['skillRef.buffId2', 'skillbuffRef.key'],
  ['skillRef.buffId4', 'skillbuffRef.key'],
  ['skillRef.item', 'itemRef.id'],
];

const references = [shared, ...tableModules.map(({ references = [] }) => references)].flat();

/**
 * The values at a path of fields and positions; lists on the way, and at its end, give all that they hold, and "*" all
 * that a record does.
 */
function valuesAt(value: unknown, [key, ...rest]: string[]): unknown[] {
  if (value === undefined) return [];
  if (key === undefined) return Array.isArray(value) ? value : [value];
  if (key === '*') return Object.values(value as object).flatMap(member => valuesAt(member, rest));
  const isPosition = /^\d+$/.test(key);
  if (Array.isArray(value) && (!isPosition || Array.isArray(value[0]))) {
    return value.flatMap(member => valuesAt(member, [key, ...rest]));
  }
  return valuesAt((value as Record<string, unknown>)[key], rest);
}

/** References that lead nowhere, as "table.field value". */
export function lostReferences(tables: Configuration): string[] {
  const valuesOf = (place: string) => {
    const [table, ...path] = place.split('.');
    return valuesAt((tables as unknown as Record<string, Rows>)[table!], path);
  };
  return references.flatMap(([from, to]) => {
    const known = new Set(valuesOf(to));
    return valuesOf(from).flatMap(value => (known.has(value) ? [] : [`${from} ${value}`]));
  });
}
