/*
 * Checks that skill texts are filled in and cut after 62 characters.
 */
import { expect, test } from 'vitest';
import { putTables } from '#state/testing/stage';
import { skillTextOf } from './chat-card';

test('the text of a skill fits its card', () => {
  const skill = (txt: string) =>
    putTables({ sysSkill: { findById: () => ({ txt, effect: [1, 20_000], lvEffect: 5000 }) } });
  // Only the first placeholder is replaced; the second stays as written.
  skill('提高#{1}，再#{1}');
  expect(skillTextOf(1, 10)).toBe('提高30%，再#{1}');
  skill('长'.repeat(62));
  expect(skillTextOf(1, 10)).toBe('长'.repeat(62));
  skill('长'.repeat(63));
  expect(skillTextOf(1, 10)).toBe(`${'长'.repeat(62)}...`);
  // 60 characters between tags and two behind them make exactly 62, so only one more brings the
  // dots.
  const coloured = `<color=#ff0000>${'长'.repeat(60)}</color>`;
  skill(`${coloured}短短`);
  expect(skillTextOf(1, 10)).toBe(`${coloured}短短`);
  skill(`${coloured}短短短`);
  expect(skillTextOf(1, 10)).toBe(`${coloured}短短...`);
});
