/** Keys of the `detailExtend` record of the role; its flags are the texts "1" and "0". */
export const PlayerDetailExtendKey = {
  friendReject: 1,
  teamReject: 2,
  mountId: 3,
  titleLv: 4,
  manor: 5,
  skinTitleTime: 6,
  towerLevel: 7,
  toplistStageDt: 8,
  toplistTowerDt: 9,
  copyCompanion: 10,
  copyCompanionDt: 11,
  copyMount: 12,
  copyMountDt: 13,
  copyTeam: 14,
  copyTeamDt: 15,
  copyTrial: 16,
  copyTrialDt: 17,
  copySingle: 18,
  copySingleDt: 19,
} as const;
export type PlayerDetailExtendKey = (typeof PlayerDetailExtendKey)[keyof typeof PlayerDetailExtendKey];

/**
 * Runs from 1 to 15 and is a numbering of its own: `copySingle` is 15 here but 18 in
 * `PlayerDetailExtendKey`, so a number from one table must not be used to look up the other.
 */
export const Collection_Condition = {
  jingji: 1,
  hunling: 2,
  fish: 3,
  wildboss: 4,
  mannor: 5,
  rankwin: 6,
  guildboss: 7,
  guaji: 8,
  homeRes: 9,
  wingCopy: 10,
  homePray: 11,
  guess: 12,
  equipUpgrade: 13,
  copyBox: 14,
  copySingle: 15,
} as const;
/**
 * A union of plain numbers, so the compiler also accepts a 15 that was meant for another table.
 */
export type Collection_Condition = (typeof Collection_Condition)[keyof typeof Collection_Condition];
