/*
 * Asks the server for a spin and ignores the reply.
 */
import type { Habit } from '#tests/pace/habit';

const spins: Habit = hero => void hero.ask('connector.onlineRewardsHandler.requestOnlineReward', {});

export default [spins];
