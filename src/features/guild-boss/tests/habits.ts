import type { Habit } from '#tests/pace/habit';

const BoxKind = { usual: 1, big: 2 } as const;

/** The guild fights by itself; he signs up and takes his share. */
const joinsIn: Habit = hero => {
  if (!hero.player.guildId) return;
  hero.ask('area.guildChallengeHandler.onApply', {});
  for (const type of Object.values(BoxKind))
    hero.ask('connector.guildPlayerHandler.onGetBoxReward', { type });
};

export default [joinsIn];
