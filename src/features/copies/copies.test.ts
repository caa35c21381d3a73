/*
 * Checks how far a copy is open, by levels cleared and by day, and how long an invitation blocks
 * the next. The level tests build their own small tables; the invitation test moves the clock of
 * the stage forward.
 */
import { expect, it } from 'vitest';
import { CopyType } from '#state/public-def/copies';
import { startStage } from '#state/testing/stage';
import { CopyData } from './copy-data';
import type { CopyLevelRow } from './rows';
import { SysCopy } from './sys-copy';

const { CopyTypeTeam } = CopyType;

/**
 * Every row says level 1, so the levels expected below come from the place of a row in the list.
 */
const row = (unlockingConditions?: number): CopyLevelRow => ({
  copyId: CopyTypeTeam,
  level: 1,
  baseCamp: [],
  award: [],
  ...(unlockingConditions !== undefined && { unlockingConditions }),
});

const copies = new SysCopy({
  copyRef: [{ id: CopyTypeTeam, name: '' }],
  copyLevelRef: [row(1), row(1), row(10), row(), row(1)],
});

// The third level opens on day 10: with 2 cleared, day 9 still gives 2 and day 10 gives 3. The
// fourth has no day and does not open even on day 99.
it.each([
  ['nothing cleared', 0, 99, 1],
  ['the day before the next level opens', 2, 9, 2],
  ['on that day', 2, 10, 3],
  ['before a level without a day', 3, 99, 3],
  ['all cleared', 5, 99, 5],
])('%s', (_, cleared, day, level) => {
  expect(copies.getMaxLevel(CopyTypeTeam, cleared, 1, day)).toBe(level);
});

it('day 0 opens a level only where it counts, and the levels of a row go before those of the table', () => {
  const copyLevelRefs = [row(1), row(0), row(0)];
  const ladder = new SysCopy({
    copyRef: [{ id: CopyTypeTeam, name: '', copyLevelRefs }],
    copyLevelRef: [row(1)],
  });
  // With one level cleared, the second row decides. It is of day 0, which opens when counting
  // starts at 0 and not when it starts at 1. Had the table's row come first, the second would be
  // of day 1 and both results would be 2.
  expect([0, 1].map(firstDay => ladder.getMaxLevel(CopyTypeTeam, 1, firstDay, 1))).toEqual([2, 1]);
});

it('lets one player after the other be invited, and each once in three seconds', () => {
  const stage = startStage();
  const data = new CopyData();
  data.setInvite(7);
  // One second in, 2 of the 3 are left. At exactly three seconds the player no longer counts as
  // invited and the next invitation is allowed, so the two checks never block together with 0 on
  // the clock.
  const state = () => [data.isHasInvite(7), data.enableInvite(), data.inviteCD];
  stage.wait(1);
  expect(state()).toEqual([true, false, 2]);
  stage.wait(2);
  expect(state()).toEqual([false, true, 0]);
  data.setInvite(7);
  data.clearInvite(7);
  // Clearing one player frees him at once, without waiting for the three seconds.
  expect(data.isHasInvite(7)).toBe(false);
});
