/*
 * Tests the entrance condition alone: a stub in place of the real data reports 1 or 0 as left, and
 * the entrance has to follow it.
 */
import { expect, it } from 'vitest';
import { Functions } from '#state/public-def/functions';
import { isEntranceShown } from '#state/testing/entrance';
import { put, startStage } from '#state/testing/stage';

it.each([
  [1, true],
  [0, false],
])('its entrance stays as long as rewards are left: %i', (lessReward, isShown) => {
  startStage().login();
  put({ levelWelfareData: { getLevelWefareRewardInfo: () => ({ lessReward }) } });
  expect(isEntranceShown(Functions.LEVEL_WELFARE)).toBe(isShown);
});
