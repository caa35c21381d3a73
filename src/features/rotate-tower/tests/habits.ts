/*
 * Asks for tower fights through repeat, provided that the hero has the function open.
 */
import { Functions } from '#state/public-def/functions';
import { type Habit, repeat } from '#tests/pace/habit';

const climbs: Habit = hero => {
  if (hero.isOpen(Functions.ROTATE_TOWER)) repeat(() => hero.ask('connector.pataHandler.onPataFight', {}));
};

export default [climbs];
