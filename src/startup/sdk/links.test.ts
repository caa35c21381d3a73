/*
 * Checks which link payToClient copies and when its dialog returns, with fake timers in place of
 * real waiting.
 */
import { expect, test, vi } from 'vitest';
import { createMaker } from '#server/maker/maker';
import { useFakeTime } from '#tests/hosts/fake-time';
import { startRun } from '#tests/hosts/sdk-run';
import { payToClient } from './links';

useFakeTime();

const ANSWER = { jump_url: 'https://confirm', jump_secret: 'https://cancel', jump_content: '一<br>二' };

// With one button the confirm link is copied even if the dialog reports no confirmation.
test.each([
  { button: 0, confirms: true, link: 'https://confirm' },
  { button: 0, confirms: false, link: 'https://cancel' },
  { button: 1, confirms: false, link: 'https://confirm' },
])('button $button, confirmed $confirms: $link', async ({ button, confirms, link }) => {
  const run = startRun({ kind: 'wechat', maker: createMaker(), decide: () => confirms });
  void payToClient({ ...ANSWER, button, is_close: 1 }, true);
  // Long enough for several reopenings, so a single showModal proves that is_close 1 prevents
  // them.
  await vi.advanceTimersByTimeAsync(5000);
  expect(run.manners.optionsOf('setClipboardData')).toEqual([{ data: link }]);
  expect(run.manners.optionsOf('showModal')).toEqual([
    expect.objectContaining({ content: '一\r\n二', showCancel: button === 0 }),
  ]);
});

test('a dialog that may not be closed comes back a second after each answer, one at a time', async () => {
  const run = startRun({ kind: 'wechat', maker: createMaker() });
  void payToClient({ ...ANSWER, is_close: 0 }, true);
  void payToClient({ ...ANSWER, is_close: 0 }, true);
  await vi.advanceTimersByTimeAsync(3500);
  // Both calls open a dialog at once, then only the newer offer returns, after 1, 2 and 3 seconds.
  expect(run.manners.optionsOf('showModal')).toHaveLength(2 + 3);
  // The newer offer would otherwise keep reopening.
  vi.clearAllTimers();
});
