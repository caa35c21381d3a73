import { storage } from '#engine/storage';

const keyOf = (actId: number) => `wishingWell-${actId}`;

/** The device remembers it; 0 before the first choice. */
export const chosenLevel = (actId: number): number => Number.parseInt(storage.get(keyOf(actId)) || '0', 10);

export const chooseLevel = (actId: number, level: number): void => storage.set(keyOf(actId), String(level));
