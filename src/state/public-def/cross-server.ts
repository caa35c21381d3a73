/** Plays across servers; `max` is the bound. */
export const CrossSystemType = {
  chat: 1,
  arena: 2,
  guildwar: 3,
  quizContest: 4,
  occupationPvP: 5,
  activityRank: 6,
  gvg: 7,
  wildBoss: 8,
  fish: 9,
  teamCopy: 10,
  guildChallenge: 11,
  poker: 12,
  bossCopy: 13,
  normalArena: 14,
  pata: 15,
  normalRank: 16,
  teamChallenge: 19,
  max: 20,
} as const;
export type CrossSystemType = (typeof CrossSystemType)[keyof typeof CrossSystemType];

/** Kinds of teams. Their chat channel is 2000 plus the kind; 4 is the channel of card players. */
export const CommonTeamType = {
  CrossFishPlay: 1,
  TeamCopy: 2,
  TeamChallenge: 3,
  CrossTeamChallenge: 5,
} as const;
export type CommonTeamType = (typeof CommonTeamType)[keyof typeof CommonTeamType];

/** What members send each other: a word such as "ready", the word "leader" when he leaves the fight, or a chat record. */
export const TeamBroadcastType = { Channel: 1, MemberCancel: 2, Chat: 3 } as const;
export type TeamBroadcastType = (typeof TeamBroadcastType)[keyof typeof TeamBroadcastType];

/** Why a member is gone. `Offline`: his connection was lost, and he did not come back in time. */
export const TeamExitReason = { Exit: 1, KickTeam: 2, Offline: 3 } as const;
export type TeamExitReason = (typeof TeamExitReason)[keyof typeof TeamExitReason];
