import { resources } from '#engine/bundles';
import { guarded } from '#engine/errors';
import { gameApi } from '#startup/game-api';
import { audioManage } from './audio-manage';
import { overallEventTarget } from './overall-event-target';

/** Ends what a login has begun. A step that fails does not keep the others from being done. */
export function endLogin(): void {
  const steps = [
    () => gameApi.gameSocket?.exit(),
    () => resources.releaseAll(),
    () => audioManage.onDestroy(),
    () => overallEventTarget.removeAll(),
  ];
  for (const step of steps) guarded('restart error:', step);
}

const forgetters = new Set<() => void>();

/** For what is kept for one login outside the player's state. */
export function onRestart(forget: () => void): void {
  forgetters.add(forget);
}

export function forgetLogin(): void {
  for (const forget of forgetters) guarded('restart', forget);
}
