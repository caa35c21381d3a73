import { clearedLevel } from '#features/copies/copy-data';
import type { CopyRow } from '#features/copies/rows';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { sysData } from '#state/sys-data';
import { getLocalStorage, getServerOpenDay, setLocalStorage } from '#state/utils';

declare module '#features/copies/rows' {
  interface CopyParams {
    /** Floors to be cleared before one can be climbed after the other by itself. */
    EternalTowerAuto: number;
    /** Seconds until the next one then begins. */
    EternalTowerAutoCD: number;
  }
}

const { CopyTypeTower } = CopyType;

/** The day of the server on which the player has last seen the tower. */
const seenKey = () => `${playerData.getPlayerId()}_copy_pata_red_point`;

export const towerRow = (): CopyRow => sysData.sysCopy.getCopyRefById(CopyTypeTower)!;

export const clearedFloors = (): number => clearedLevel(CopyTypeTower);

export const hasNextFloor = (): boolean => clearedFloors() < towerRow().copyLevelRefs.length;

export const markSeen = (): void => setLocalStorage(seenKey(), String(getServerOpenDay()));

export const isSeenToday = (): boolean => getLocalStorage(seenKey()) === String(getServerOpenDay());

/** The lowest of the three floors that show, from 0. */
export function firstShown(cleared: number, floors: number): number {
  return Math.max(0, Math.min(cleared - 1, floors - 2));
}
