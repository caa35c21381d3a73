/** Kinds of bonuses in the trial: for everybody, and for holders of the month card. */
export const DungeonAttrType = { Basic: 1, Power: 2 } as const;
export type DungeonAttrType = (typeof DungeonAttrType)[keyof typeof DungeonAttrType];
