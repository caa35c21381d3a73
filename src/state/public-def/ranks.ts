/**
 * Numbers the ranking lists and turns a list of one server into its counterpart across servers,
 * and back, by a fixed distance.
 */
export const ToplistType = {
  fightScore: 1,
  stage: 2,
  arena: 3,
  guild: 4,
  tower: 5,
  guildWarBoss: 6,
  copyCompanion: 7,
  copyMount: 8,
  copyTeam: 9,
  copyTrial: 10,
  crossFightScore: 11,
  crossStage: 12,
  crossArena: 13,
  crossGuild: 14,
  copySingle: 15,
  role_1: 21,
  role_2: 22,
  role_3: 23,
  crossRole_1: 31,
  crossRole_2: 32,
  crossRole_3: 33,
  activity_type_37_rank: 101,
} as const;
export type ToplistType = (typeof ToplistType)[keyof typeof ToplistType];

/** Lists across all servers are numbered so much higher than those of one server. */
const ACROSS = 10;

/**
 * Fits only 1 to 4 and 21 to 23: `guild`, 4, gives 14, but `tower`, 5, would give 15, which is
 * `copySingle`.
 */
export const crossKind = (type: ToplistType): ToplistType => (type + ACROSS) as ToplistType;

/**
 * Undoes `crossKind`, 31 to 21, without checking: 3 gives -7.
 */
export const localKind = (type: number): number => type - ACROSS;

/**
 * Separate from `ToplistType`, where 101 is `activity_type_37_rank`, not `stage`.
 */
export const ActivityRankRankType = {
  stage: 101,
  home: 102,
  mount: 103,
  companion: 104,
  skill: 105,
  homeTalent: 106,
  relique: 107,
  reliqueGet: 108,
  soulSpirit: 109,
  holyEquip: 113,
  collection: 114,
  copyTrial: 115,
  equipUpgrade: 116,
} as const;
export type ActivityRankRankType = (typeof ActivityRankRankType)[keyof typeof ActivityRankRankType];
