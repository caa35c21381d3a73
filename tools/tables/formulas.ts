import type { Configuration } from '#state/tables/configuration';

type Tables = { [Name in keyof Configuration]?: () => Configuration[Name] };

/** Computed rows of a table whose others are written by hand; the name of their file goes on behind that of the table. */
type Parts = { [Name in keyof Configuration & string as `${Name}.${string}`]: () => Configuration[Name] };

/** What a `-tables.ts` exports as `formulas`: tables that follow from a few numbers. */
export type Formulas = Tables & Parts;

const files = import.meta.glob<{ formulas?: Formulas }>('./*-tables.ts', { eager: true });

/** Those of all features. `vitest run tools/tables -u` writes them to `assets/data`. */
export const formulas: Formulas = Object.assign({}, ...Object.values(files).map(file => file.formulas));

/** One row a line, so that changes can be read. Tables are lists or records of rows. */
export function tableText(rows: object): string {
  const isList = Array.isArray(rows);
  const lines = Object.entries(rows).map(([key, row]) =>
    isList ? `  ${JSON.stringify(row)}` : `  "${key}": ${JSON.stringify(row)}`,
  );
  return `${isList ? '[' : '{'}\n${lines.join(',\n')}\n${isList ? ']' : '}'}\n`;
}
