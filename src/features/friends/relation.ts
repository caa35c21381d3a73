/** What another player is to the one who asks. */
export const Relation = { stranger: 0, friend: 1, blocked: 2, applied: 3 } as const;
export type Relation = (typeof Relation)[keyof typeof Relation];
