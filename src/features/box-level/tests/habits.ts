/*
 * Makes a simulated hero ask for box upgrades repeatedly, spend all the speed-up tickets it holds
 * on the box's timer, and then ask for the box's state.
 */
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic } from '#state/public-def/items';
import { type Habit, repeat } from '#tests/pace/habit';

const raisesBoxes: Habit = hero => {
  repeat(() => hero.ask('connector.equipHandler.boxUpgrade', {}));
  const amount = hero.held(ItemIdStatic.ItemIdSpeedUp);
  const cycleTimeType = CycleOperType.BoxUpgradeEnd;
  if (amount > 0) hero.ask('connector.playerHandler.useSpeedUpItem', { cycleTimeType, amount });
  hero.ask('connector.equipHandler.getBoxInfo', {});
};

export default [raisesBoxes];
