import { type PlayerData, playerData } from '#state/player-data';

/** What skills read of holders that features bring. */
interface Holders {
  codex: {
    /** Entries of that part of the handbook which can be activated. */
    getCodexLockNum(part: number): number;
  };
}

export const holders = (): PlayerData & Partial<Holders> => playerData;
