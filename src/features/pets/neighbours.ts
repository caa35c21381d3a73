import type { BuffData } from '#battle/buffs/buff-data';
import { type PlayerData, playerData } from '#state/player-data';

/** What pets read of holders that features bring. */
interface Holders {
  codex: {
    /** Entries of that part of the handbook which can be activated. */
    getCodexLockNum(part: number): number;
  };
  reliqueData: { getBuff(): BuffData[] };
  summonData: { checkSummonRed(pool: number): boolean };
}

export const holders = (): PlayerData & Partial<Holders> => playerData;
