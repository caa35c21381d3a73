import { playerData } from '#state/player-data';
import { type SysData, sysData } from '#state/sys-data';

interface TaskRow {
  taskid: number;
  /** Ends with the target. */
  eventConfig: readonly number[];
}

/** What the role reads of features that may not be there. */
interface Tables {
  sysTitles: {
    getTitleByLevel(level: number): { task: readonly number[] }[];
    getTaskByLevel(tasks: readonly number[]): TaskRow[];
    getTitleMaxLevel(): number;
  };
  sysOnlineRewards: {
    drawRef: { extractionCost: number; extractionCostAd: number; extractionCd: number };
  };
  sysInvite: { inviteFriendRR: readonly { ID: number; EventConfig: readonly number[] }[] };
  sysCodex: { getTaskArray(type: number): TaskRow[] };
}

interface Holders {
  sequenceGiftData: { checkGiftGroupInfo(): void };
}

export const tables = (): SysData & Partial<Tables> => sysData;

export const holders = () => playerData as typeof playerData & Partial<Holders>;
