/** Reminders that a player can subscribe to, numbered as in the subscription table. */
export const SubscribeType = {
  guild: 3,
  homeRes: 6,
  homeTalent: 7,
  homePractise: 8,
} as const;
export type SubscribeType = (typeof SubscribeType)[keyof typeof SubscribeType];
