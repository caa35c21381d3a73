import { PrayerKind, Settling } from '#features/statue/rows';
import { LIBRARIES } from '#features/statue/sys-statue';
import { ItemIdStatic } from '#state/public-def/items';
import { type Habit, repeat } from '#tests/pace/habit';

const serves: Habit = hero => {
  repeat(() =>
    hero.ask('connector.homePrayNewHandler.onPrayLevelUp', { num: hero.held(ItemIdStatic.ItemIdGongpin) }),
  );
  for (const id of LIBRARIES) {
    if (hero.player.statue.schemeInfo?.some(each => each.id === id)) continue;
    hero.ask('connector.homePrayNewHandler.onPray', { id, type: PrayerKind.ordinary, code: 1 });
    hero.ask('connector.homePrayNewHandler.onPrayConfirm', { id, code: Settling.replace });
  }
};

export default [serves];
