/*
 * Keeps a simulated player studying: he spends spare speed-ups on the running study, tries to
 * collect it, then asks for another. In this order a study that the speed-ups end can be collected
 * in the same round.
 */
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic } from '#state/public-def/items';
import type { Habit } from '#tests/pace/habit';

/** Speed-ups that he keeps for his boxes. */
const SPARE = 100;

const studies: Habit = hero => {
  const amount = hero.held(ItemIdStatic.ItemIdSpeedUp);
  const cycleTimeType = CycleOperType.HomeTalentEnd;
  // With 130 in the bag 30 are spent; with 100 or fewer none are.
  if (amount > SPARE)
    hero.ask('connector.playerHandler.useSpeedUpItem', { cycleTimeType, amount: amount - SPARE });
  hero.ask('connector.homeHandler.onTalentUpgradeFinish', {});
  // Stops at the first talent whose request succeeds, so the order of the table decides what is
  // studied.
  tables.homeTalentRef.some(({ id }) => hero.ask('connector.homeHandler.onTalentUpgrade', { id }));
};

export const levels = ({ study }: Player): number =>
  Object.values(study.levels).reduce((sum, level) => sum + level, 0);

export default [studies];
