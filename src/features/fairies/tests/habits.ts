import { Functions } from '#state/public-def/functions';
import type { Habit } from '#tests/pace/habit';

const RUN = ['Info'];
/** Seconds. */
const LENGTH = 420;

/** A chapter a day: begun in one round, and won when its time has passed. */
const playsWithFairies: Habit = hero => {
  if (!hero.isOpen(Functions.TACTICAL_FAIRIES)) return;
  const { copyLevel } = hero.player.fairies;
  if (!hero.visits.fairies) {
    hero.visits.fairies = 1;
    hero.ask('connector.tacticalHandler.clearKeyValue', { key: RUN });
    hero.ask('connector.tacticalHandler.saveKeyValue', { key: RUN, value: ['{}'] });
    hero.away += LENGTH;
  } else if (hero.visits.fairies === 1 && hero.ask('connector.tacticalHandler.finalResult', { copyLevel })) {
    hero.visits.fairies = 2;
    hero.ask('connector.tacticalHandler.waveReward', {});
  }
};

export default [playsWithFairies];
