import type { TFFightMgr } from './tf-fight-mgr';

let current: TFFightMgr | null = null;

/** The fight whose screen is open. Those who fight reach it here; others by `TFFightMgr.instance`. */
export const currentFight = (): TFFightMgr | null => current;

export function setCurrentFight(fight: TFFightMgr | null): void {
  current = fight;
}
