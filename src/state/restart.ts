import { guarded } from '#engine/errors';

const forgetters: (() => void)[] = [];

/** For what is kept for one login outside the player's state. */
export function onRestart(forget: () => void): void {
  forgetters.push(forget);
}

export function forgetLogin(): void {
  for (const forget of forgetters) guarded('restart', forget);
}
