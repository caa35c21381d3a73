/** Kinds of fights on the field of the main line. */
export const FightType = { waves: 0, boss: 1 } as const;
