/** What victories in the arena bring, for its lottery. */
export const ARENA_COIN = 1017;
/** What victories over players of other servers bring, for their shop. */
export const MEDAL = 1018;
