import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import type { Configuration } from '#state/tables/configuration';
import { type Row, rowsOf } from '#state/tables/table-rows';
import known from './known-columns.json' with { type: 'json' };
import { readTables } from './read-tables.ts';

interface KnownTable {
  columns: string[];
  /** Columns by which rows are found: ours by name, yet the real rows must have something for it. */
  keys?: string[];
  /** Columns in which an empty list says something else than none. */
  emptyCounts?: string[];
  /** The whole table has another name there. */
  ourName?: boolean;
}

/** Columns that the real tables are known to have. */
export const knownColumns: Record<string, KnownTable> = known;

const target = `${import.meta.dirname}/../../src/state/tables/own-columns.ts`;

const HEAD = `// Written by tools/tables/own-columns.ts, with each build and test run. Never edit or merge it by hand.
/**
 * The columns of our tables whose names are ours, so that the real tables have something else in their place, each with
 * the value that most of our rows have. Undefined are prices, and what some of our rows do without.
 */
export const ownColumns: Record<string, Record<string, unknown>> = {
`;

const OPTIONAL = `
/** The texts and lists in columns known to the real tables that some of our rows leave out. */
export const optionalColumns: Record<string, readonly string[]> = {
`;

/** Only the server knows what something costs. */
const PRICE = /^(cost|price|consume|consumeItem|refineCost|superior|transferItem|ticket)$/;

/** The names of all columns of a table that the real one isn't known to have. */
export function ownColumnsOf(name: string, rows: readonly Row[]): string[] {
  const { columns = [], keys = [] } = knownColumns[name] ?? {};
  const names = new Set(rows.flatMap(Object.keys));
  return [...names].filter(column => !columns.includes(column) && !keys.includes(column)).sort();
}

function optionalColumnsOf(name: string, rows: readonly Row[]): string[] {
  const isOptional = (column: string) => {
    const values = rows.map(row => row[column]);
    return (
      values.includes(undefined) && values.some(value => typeof value === 'string' || Array.isArray(value))
    );
  };
  const { columns = [], emptyCounts = [] } = knownColumns[name] ?? {};
  return columns.filter(column => isOptional(column) && !emptyCounts.includes(column));
}

function usual(rows: readonly Row[], column: string): string {
  const counts = new Map<string, number>();
  for (const { [column]: value } of rows) {
    if (value === undefined || PRICE.test(column)) return 'undefined';
    const text = JSON.stringify(value);
    counts.set(text, (counts.get(text) ?? 0) + 1);
  }
  const most = Math.max(...counts.values());
  return [...counts].find(([, count]) => count === most)![0];
}

/** Anew if it differs. */
export function writeOwnColumns(tables: Configuration = readTables()): void {
  const all = Object.entries(tables).map(([name, table]) => [name, rowsOf(table)] as const);
  const own = all.flatMap(([name, rows]) => {
    const columns = ownColumnsOf(name, rows).map(column => `"${column}": ${usual(rows, column)}`);
    return columns.length > 0 ? `  ${name}: { ${columns.join(', ')} },\n` : [];
  });
  const optional = all.flatMap(([name, rows]) => {
    const columns = optionalColumnsOf(name, rows);
    return columns.length > 0 ? `  ${name}: ${JSON.stringify(columns)},\n` : [];
  });
  const text = `${HEAD}${own.join('')}};\n${OPTIONAL}${optional.join('')}};\n`;
  if (!existsSync(target) || readFileSync(target, 'utf8') !== text) writeFileSync(target, text);
}
