/*
 * Checks on which server days the entrance of the fishing preview is shown.
 */
import { expect, it } from 'vitest';
import { DAY } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { isEntranceShown } from '#state/testing/entrance';
import { NOON, put, putTables, startStage } from '#state/testing/stage';

it.each([
  [5, true],
  [6, false],
])('fishing is announced for the first days of a server: day %i', (day, isShown) => {
  startStage().login();
  putTables({ sysFishing: { fishParameter: { previewCloseTime: 6 } } });
  // For day 6 the server opened five DAY before NOON, and previewEnd adds 6 - 1 = 5 DAY to that
  // day's zero time.
  put({ role: { openDtMill: NOON - (day - 1) * DAY } });
  expect(isEntranceShown(Functions.FISHING_PREVIEW)).toBe(isShown);
});
