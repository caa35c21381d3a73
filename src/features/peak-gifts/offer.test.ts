/*
 * Checks when the peak offer ends and that its record is emptied then, by asking the side button
 * for its time left.
 */
import { expect, it } from 'vitest';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { sideButton } from '#state/slots/side-buttons';
import { sysData } from '#state/sys-data';
import { NOON, put, startStage } from '#state/testing/stage';
import { setServerOpenTime } from '#state/utils/server-time';
import { roleData } from '#ui/home/role-data';

it('the peak offer ends with the reset after the first week', () => {
  const stage = startStage();
  stage.login();
  sysData.sysFuncOpen.IsOpenFunction = () => true;
  setServerOpenTime(NOON);
  playerData.cycle.updateData(CycleOperType.Reset_time_Day0, NOON + DAY / 2);
  put({ role: { _roleData: { dianfeng: { 1: 1 } } } });
  const left = () => sideButton(29)!.timeLeft();
  // The server opened at noon and the reset comes half a day later: six whole days and that half
  // make 6.5.
  expect(left()).toBe(6.5 * DAY);
  stage.wait(6.5 * DAY);
  playerData.cycle.updateData(CycleOperType.Reset_time_Day0, NOON + 6.5 * DAY);
  // `left()` must come first in the list, because that call empties the record.
  expect([left() > 0, roleData().dianfeng]).toEqual([false, {}]);
});
