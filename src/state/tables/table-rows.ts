export type Row = Record<string, unknown>;

const isRow = (value: unknown): value is Row =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** A copy of a table with other rows. Tables are lists of rows, records of them by their keys, or a single row. */
export function changeRows(table: object, change: (row: Row) => Row): object {
  const changed = (row: unknown) => (isRow(row) ? change(row) : row);
  if (Array.isArray(table)) return table.map(changed);
  const entries = Object.entries(table);
  if (!entries.every(([, row]) => isRow(row) || row === null)) return change(table as Row);
  return Object.fromEntries(entries.map(([key, row]) => [key, changed(row)]));
}

export function rowsOf(table: object): Row[] {
  const rows: Row[] = [];
  changeRows(table, row => {
    rows.push(row);
    return row;
  });
  return rows;
}
