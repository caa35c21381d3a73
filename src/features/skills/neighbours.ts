import { playerData } from '#state/player-data';
import { viewManage } from '#ui/views/view-manage';
import type { GuideMask } from '../guide/guide-mask';

/** What skills read of holders that features bring. */
interface Holders {
  codex: {
    /** Entries of that part of the handbook which can be activated. */
    getCodexLockNum(part: number): number;
  };
}

export const holders = () => playerData as typeof playerData & Partial<Holders>;

export const guideMask = () => viewManage.guideMask as GuideMask | null;
