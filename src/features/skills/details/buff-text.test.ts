/*
 * Checks how values are written into the placeholders of a buff text, with both table lookups
 * mocked so that each case brings its own text and kinds.
 */
import { expect, test, vi } from 'vitest';
import { sysData } from '#state/sys-data';
import { startPlayer } from '#tests/player-stage';

import { replaceBuffText } from './buff-text';

test.each<[txt: string, numType: number[] | undefined, values: number[], text: string]>([
  ['提高#{1}，降低#{2}。', [1, 1], [20_000, -15_000], '提高20%，降低15%。'],
  // A value that the text does not name takes no kind of writing.
  ['持续#{2}秒。', [0], [50_000, 8], '持续8秒。'],
  ['最多#{1}层，眩晕#{2}秒。', [3, 4], [1, 150_000], '最多5层，眩晕1.5秒。'],
  ['提高#{1}。', undefined, [20_000], '提高#{1}。'],
])('%s', (txt, numType, values, text) => {
  startPlayer();
  const { sysSkill } = sysData;
  vi.spyOn(sysSkill, 'findById').mockReturnValue({ txt } as never);
  // The 5 is what the stacks case prints: kind 3 takes superposition and ignores its value 1.
  vi.spyOn(sysSkill, 'findBuffById').mockReturnValue({ numType, superposition: 5 } as never);
  expect(replaceBuffText(1, values)).toBe(text);
  vi.restoreAllMocks();
});
