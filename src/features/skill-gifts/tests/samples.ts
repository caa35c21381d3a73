/*
 * Opens the two views of the skill gifts with made-up data, without a server. The first sample
 * writes the activity's record and times into `playerData` before the view starts; the other hands
 * its skills straight to `init`.
 */
import type { Samples } from '#debug/samples';
import type { ActivityDirectUGSelectSkillView } from '#features/skill-gifts/activity-direct-ug-select-skill-view';
import type { ActivityDirectUpgradeGiftView } from '#features/skill-gifts/activity-direct-upgrade-gift-view';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils/server-time';

const ACTIVITY = 1_900_001;

export default {
  'view/activityDirectUpgradeGiftView': (view: ActivityDirectUpgradeGiftView) => {
    // A bought day is the chosen item times ten plus the day: 21_107 and day 1 give 211_071.
    playerData.actAlchemyData[ACTIVITY] = { choise: 21_107, buyDays: [211_071] };
    playerData.activityData.activityTimeMap.set(ACTIVITY, getSecond() + 300_000);
    playerData.activityData.activityOpenTimeMap.set(ACTIVITY, getSecond() - 2 * DAY);
    view.init(ACTIVITY);
    void view.show();
  },
  'view/activityDirecftUGSelectSkillView': (view: ActivityDirectUGSelectSkillView) => {
    view.init(21_107, [21_107, 21_109, 21_111], () => {});
    void view.show();
  },
} satisfies Samples;
