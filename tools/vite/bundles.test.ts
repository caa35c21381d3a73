/*
 * Builds all bundles and fails with every fault they report.
 */
import { expect, test } from 'vitest';
import { buildBundles } from './bundles';

test('all assets of the game are sound', async () => {
  const { faults } = await buildBundles();
  expect(faults.join('\n')).toBe('');
});
