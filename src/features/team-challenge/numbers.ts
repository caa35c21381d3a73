/** The activity of the own server. */
export const CHALLENGE_ACTIVITY = 1_600_001;

/** The chapters that are fought across servers. */
export const CROSS_STAGE = 2;

/** Kind of the ranking across servers; its groups are the difficulties. */
export const CHALLENGE_RANKING = 119;
