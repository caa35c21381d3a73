/*
 * Gives the shared tables and player holders a type in which some members of other features are
 * optional. Both functions return the same object unchanged; callers must reckon with undefined.
 */
import { type PlayerData, playerData } from '#state/player-data';
import { type SysData, sysData } from '#state/sys-data';

/** What the role reads of features that may not be there. */
interface Tables {
  sysOnlineRewards: {
    drawRef: { extractionCost: number; extractionCostAd: number; extractionCd: number };
  };
  sysInvite: { inviteFriendRR: readonly { ID: number; EventConfig: readonly number[] }[] };
}

interface Holders {
  sequenceGiftData: { checkGiftGroupInfo(): void };
}

export const tables = (): SysData & Partial<Tables> => sysData;

export const holders = (): PlayerData & Partial<Holders> => playerData;
