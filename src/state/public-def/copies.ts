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
