import type { BuffData } from '#battle/buffs/buff-data';
import { playerData } from '#state/player-data';

/** What pets read of holders that features bring. */
interface Holders {
  codex: {
    /** Entries of that part of the handbook which can be activated. */
    getCodexLockNum(part: number): number;
  };
  reliqueData: { getBuff(): BuffData[] };
  summonData: { checkSummonRed(pool: number): boolean };
}

export const holders = () => playerData as typeof playerData & Partial<Holders>;
