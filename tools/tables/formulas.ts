import { dirname } from 'node:path';
import type { FunctionOpenId } from '#state/public-def/functions';
import type { ItemPair } from '#state/public-def/items';
import type { Configuration } from '#state/tables/configuration';
import type { Highest } from './highest';
import type { References } from './references';

type Tables = { [Name in keyof Configuration]?: () => Configuration[Name] };

/** Computed rows of a table whose others are written by hand; the name of their file goes on behind that of the table. */
type Parts = { [Name in keyof Configuration & string as `${Name}.${string}`]: () => Configuration[Name] };

/** Tables that follow from a few numbers. */
export type Formulas = Tables & Parts;

/** Tables of things that players collect. No two things in all of these have the same name. */
export type Collected = (keyof Configuration)[];

/** What players get where a function leads: items whose sources name that place must be among it. */
export type Found = (tables: Configuration) => { [Function in FunctionOpenId]?: readonly ItemPair[] };

/** What a `-tables.ts` exports, mostly in the `data` of a feature. */
interface TableModule {
  formulas?: Formulas;
  references?: References;
  collected?: Collected;
  highest?: Highest;
  found?: Found;
}

const files = import.meta.glob<TableModule>(['./*-tables.ts', '../../src/features/*/data/*-tables.ts'], {
  eager: true,
});

export const tableModules = Object.values(files);

/** Those of all features, with the file that each table is written to by `vitest run tools/tables -u`. */
export const formulas = Object.entries(files).flatMap(([module, { formulas = {} }]) => {
  const folder = module.startsWith('./') ? '../../assets/data' : dirname(module);
  return Object.entries(formulas).map(([name, rows]) => {
    return { name, rows, file: `${import.meta.dirname}/${folder}/${name}.json` };
  });
});

/** One row a line, so that changes can be read. Tables are lists or records of rows. */
export function tableText(rows: object): string {
  const isList = Array.isArray(rows);
  const lines = Object.entries(rows).map(([key, row]) =>
    isList ? `  ${JSON.stringify(row)}` : `  "${key}": ${JSON.stringify(row)}`,
  );
  return `${isList ? '[' : '{'}\n${lines.join(',\n')}\n${isList ? ']' : '}'}\n`;
}
