import { tables } from '#server/tables';
import { type Habit, repeat } from '#tests/pace/habit';

const wearsHalo: Habit = hero => {
  repeat(() => hero.ask('connector.mountHandler.onUpgradeAll', {}));
  hero.ask('connector.mountHandler.onMountRefineAll', {});
  for (const { id } of tables.haloAppearanceRef ?? []) {
    hero.ask('connector.mountHandler.onMountUnlock', { id });
    hero.ask('connector.mountHandler.onUpgradeAdvMount', { id });
  }
  hero.ask('connector.mountHandler.onSkillLevelUp', {});
};

export default [wearsHalo];
