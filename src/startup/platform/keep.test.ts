/*
 * Checks, with the sending to the platform stubbed, that a saved value leaves as JSON text under
 * its key, and that a deletion removes the local entry and sends the text `null`.
 */
import { expect, test, vi } from 'vitest';
import { storage } from '#engine/storage';
import { cvSdk } from './cv-sdk';
import { Keep } from './keep';

class Score extends Keep {
  override getKey = () => 'score';
  override getValue = () => ({ best: 12 });
}

test('a value is saved as JSON, and gone when it is deleted', () => {
  const save = vi.spyOn(cvSdk, 'saveGameData').mockImplementation(() => {});
  storage.set('score', '12');
  const score = new Score();
  score.save();
  score.delete();
  expect(save.mock.calls.map(([key, text]) => [key, text])).toEqual([
    ['score', '{"best":12}'],
    ['score', 'null'],
  ]);
  expect(storage.get('score')).toBeNull();
});
