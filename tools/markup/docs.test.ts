/*
 * Makes the tables anew and compares the page with itself, as the file is its own snapshot.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { withTables } from './docs';

test('the page about markup lists the elements as they are; `vitest -u` writes it anew', async () => {
  const file = `${import.meta.dirname}/../../docs/markup.md`;
  await expect(withTables(readFileSync(file, 'utf8'))).toMatchFileSnapshot(file);
});
