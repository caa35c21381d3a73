import { playerData } from '#state/player-data';
import { getLocalStorage, setLocalStorage } from '#state/utils';

/** Several players may use this device. */
const keyOf = (slot: number): string => `_soul_sprite_lock_${slot}_${playerData.getPlayerId()}`;

/** The player has locked the sprite there, so that nothing swallows it by mistake. */
export const isLocked = (slot: number): boolean => getLocalStorage(keyOf(slot)) !== '';

export const setLocked = (slot: number, locked: boolean): void =>
  setLocalStorage(keyOf(slot), locked ? '1' : '');
