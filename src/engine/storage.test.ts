/*
 * Checks what the shared text store gives back for a key before and after it is written.
 */
import { expect, test } from 'vitest';
import { onEngineError } from './errors';
import { storage } from './storage';

test('a text is read back as it was stored, even where the device refuses it', () => {
  // Must come before the write: the store belongs to the module, so a text set earlier under this
  // key would still be there.
  expect(storage.get('set_music')).toBe(null);
  storage.set('set_music', '0');
  expect(storage.get('set_music')).toBe('0');
  const errors: unknown[] = [];
  onEngineError(error => errors.push(error));
  const full = () => {
    throw new Error('full');
  };
  storage.use({ get: () => 'old', set: full, remove: full });
  storage.set('guide', '3');
  expect([storage.get('guide'), storage.get('other'), errors.length]).toEqual(['3', 'old', 1]);
  storage.remove('guide');
  expect(storage.get('guide')).toBe(null);
});
