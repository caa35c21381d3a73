import { tables } from '#server/tables';
import type { Habit } from '#tests/pace/habit';

const studies: Habit = hero => {
  hero.ask('connector.homeHandler.onTalentUpgradeFinish', {});
  tables.homeTalentRef.some(({ id }) => hero.ask('connector.homeHandler.onTalentUpgrade', { id }));
};

export default [studies];
