/** Reminders that a player can subscribe to, numbered as in the subscription table. */
export const SubscribeType = {
  wildBoss: 1,
  guild: 3,
  homeRes: 6,
  homeTalent: 7,
  homePractise: 8,
} as const;
export type SubscribeType = (typeof SubscribeType)[keyof typeof SubscribeType];

/** Ids of reminders from the park: this number and the id of their row in `homeRemindRef`. Other ids are wild bosses. */
export const PARK_REMINDERS = 9990;
export const subscribeRemindId = {
  idMine: PARK_REMINDERS + 1,
  idTechUpgrade: PARK_REMINDERS + 2,
  idPractice: PARK_REMINDERS + 3,
} as const;
