/** The ids of the copy table. */
export const CopyType = {
  CopyTypeBox: 1,
  CopyTypeDiamond: 2,
  CopyTypeTeam: 3,
  CopyTypeZhenfa: 4,
  CopyTypeBoss: 5,
  CopyTypeCompanion: 6,
  CopyTypeMount: 7,
  CopyTypeSingle: 8,
  CopyTypeTower: 101,
  CopyTypeTrial: 102,
} as const;
export type CopyType = (typeof CopyType)[keyof typeof CopyType];

/** The copies that have a screen of their own, by the names of those screens. */
export const FubenType = {
  pot: 1,
  diamond: 2,
  team: 3,
  halo: 4,
  yyfx: 8,
} as const;
export type FubenType = (typeof FubenType)[keyof typeof FubenType];

/** What the copy hub leads to: copies by their own ids, and other modes. */
export const FbId = {
  tao: 1,
  petAndSkill: 2,
  team: 3,
  horse: 4,
  worldBoss: 5,
  towerDefend: 6,
  tfSprite: 7,
  yyfx: 8,
  tower: 101,
  jjc: 201,
  crossArean: 202,
  occPVP: 203,
  occPVPCross: 204,
  huanjing: 501,
  wildBoss: 601,
  reborn: 602,
} as const;
export type FbId = (typeof FbId)[keyof typeof FbId];

/** The hub's pages, as `pos` of the copy table counts them. */
export const CopyPos = { fb: 1, arena: 2, challenge: 3, trial: 4, rotateTower: 5 } as const;
export type CopyPos = (typeof CopyPos)[keyof typeof CopyPos];
