/*
 * Checks the rotate tower through its registration as a feature: the red point that it passes up
 * to the copies, and the moment from which it opens.
 */
import { expect, it, vi } from 'vitest';
import { hasDot } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { NOON } from '#state/testing/stage';
import { startPlayer } from '#tests/player-stage';
import { uiScene } from '#tests/ui-scene';

it('its red point reaches the home screen by way of the copies', () => {
  startPlayer();
  // With every other function closed, no other mode can light the dot of the copies.
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockImplementation(id => id === Functions.ROTATE_TOWER);
  expect(hasDot(Functions.COPIES)).toBe(true);
  // One fight today is enough to put the dot out, even with tries left.
  playerData.cycle.updateData(CycleOperType.Day0_pata, 1);
  expect(hasDot(Functions.COPIES)).toBe(false);
});

// Both sides of the limit: at 299 seconds the last period is still being settled, at 300 the view
// opens.
it.each([
  [299, ['在结算期间，五分钟后可进行挑战'], []],
  [300, [], [DRD.viewObject.dungeon_view]],
])('opens %i seconds into its period', async (age, tips, views) => {
  const stage = startPlayer();
  const manager = uiScene();
  stage.reply('connector.pataHandler.onPataInfo', { begin: NOON - age });
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValue(true);
  const tell = vi.spyOn(manager, 'showTips').mockReturnValue();
  const open = vi.spyOn(manager, 'shortLoad').mockResolvedValue(undefined);
  sysData.sysFuncOpen.intoFb(Functions.ROTATE_TOWER);
  // The opening runs on without being awaited, so the pending promises get a turn before the calls
  // are counted.
  await new Promise(setImmediate);
  expect(tell.mock.calls.map(([text]) => text)).toEqual(tips);
  expect(open.mock.calls.map(([path]) => path)).toEqual(views);
});
