/*
 * Follows one player through his talents: what keeps a study from starting, how a video shortens
 * it, and how the study bonus speeds it up. The steps share one server and depend on their order,
 * since each leaves behind the levels, the running study and the time that the next one needs.
 */
import { expect, it } from 'vitest';
import { TalentEffect } from '#features/study/rows';
import type { RouteName } from '#messages/routes';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { CycleOperType } from '#state/public-def/counters';
import { TaskConditionType } from '#state/public-def/tasks';
import { talentEffect } from './index';

const MINERAL = 60_004;

it('one talent after the other, each when those before it have come far enough', () => {
  const process = startServerInProcess();
  const { player, ask } = new Friend(process, 'ann');
  const accepts = (method: string, body: object = {}) =>
    !ask(`connector.homeHandler.${method}` as RouteName, body as never).errorCode;
  const study = (id: number) => accepts('onTalentUpgrade', { id });
  const pass = (seconds: number) => process.clock.advance(seconds * 1000);
  expect(study(1)).toBe(false);
  player.info.taskConditions = { [TaskConditionType.value_homeResLevel]: 20 };
  // The condition is met now, but the mineral is still missing.
  expect(study(1)).toBe(false);
  player.items[MINERAL] = 1e6;
  // Evaluated from left to right: 2 and 0 fail while nothing is studied, so not for want of a free
  // place. Then 1 starts, blocks a second start, and cannot be finished yet.
  expect([study(2), study(0), study(1), study(1), accepts('onTalentUpgradeFinish')]).toEqual([
    false,
    false,
    true,
    false,
    false,
  ]);
  const end = player.cycles[CycleOperType.HomeTalentEnd]!;
  const video = () =>
    ask('connector.playerHandler.adSpeedUp', { cycleTimeType: CycleOperType.HomeTalentEnd }).newTime;
  // The first video takes off 1800 seconds, which already brings the end to the present or before
  // it, so the second has nothing to shorten.
  expect([video(), video()]).toEqual([end - 1800, undefined]);
  expect([accepts('onTalentUpgradeFinish'), accepts('onTalentUpgradeFinish')]).toEqual([true, false]);
  expect(player.study.levels).toEqual({ 1: 1 });

  player.study.levels = { 1: 8, 2: 3, 4: 5 };
  expect(talentEffect(player, TalentEffect.study)).toBe(20_000);
  expect([study(10), study(11), study(7)]).toEqual([false, false, true]);
  // A fifth faster than the table says.
  const took = player.cycles[CycleOperType.HomeTalentEnd]! - process.server.now;
  // Lowering a talent while the study runs must not move its end.
  player.study.levels = { 1: 8, 2: 3, 4: 3 };
  // Lands exactly on the end, which counts as finished.
  pass(took);
  expect(accepts('onTalentUpgradeFinish')).toBe(true);
  expect(study(7)).toBe(true);
  expect(player.cycles[CycleOperType.HomeTalentEnd]! - process.server.now).toBeGreaterThan(took);
});
