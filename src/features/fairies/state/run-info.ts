/** The numbers of a run. What `Info` saves of them is listed in `save-texts.ts`. */
export interface RunInfo {
  chapter: number;
  /** Of all fairies that fight together. */
  hp: number;
  maxHp: number;
  shield: number;
  maxShield: number;
  /** Dealt to monsters: in all, and by kinds of fairies. */
  damage: number;
  damgeRecord: Record<number, number>;
  exp: number;
  maxExp: number;
  level: number;
  maxLevel: number;
  /** The one to be fought next, from 1. */
  wave: number;
  maxWave: number;
  /** Monsters of the wave: those that have come, all, and the beaten ones. */
  waveNum: number;
  waveMaxNum: number;
  killNum: number;
  gold: number;
  /** Energy. */
  boots: number;
  maxBoots: number;
  addBootsCD: number;
  addBootsNum: number;
  useBootsCD: number;
  useBottsNum: number;
  refreshTime: number;
  /** The wave of the last paid offer. */
  advancedRefreshWave: number;
  adCount: number;
  refreshTermCount: number;
  getAllTermCount: number;
  reviveTime: number;
  /** Paid revivals, and those that a term has given. */
  replayTime: number;
  termReviveTime: number;
  /** Of the player's halos when the run began. */
  haloLv: number;
  haloLHTotalLv: number;
  mainlandIndex: number;
}

let current: RunInfo | null = null;

/** That of the run under way; nothing while there is none. */
export const runInfo = (): RunInfo | null => current;

export function setRunInfo(info: RunInfo | null): void {
  current = info;
}
