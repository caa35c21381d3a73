/*
 * Fills the views of the event with sample data. The page and the tips call run first, because
 * they read the end of the event while they are being filled.
 */
import type { Samples } from '#debug/samples';
import type { ActivityActiveDetailView } from '#features/system-active/active-detail-view';
import type { ActivityActiveTipsView } from '#features/system-active/active-tips-view';
import type { ActivityActiveView } from '#features/system-active/active-view';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { getSecond, getTimeZero } from '#state/utils';

const EVENT = 4_400_001;

/** On its second day. */
function run(): void {
  const { activityData } = playerData;
  // Opening one day before today's start makes today the second of three days.
  const openTime = getTimeZero(getSecond()) - DAY;
  activityData.activityOpenTimeMap.set(EVENT, openTime);
  activityData.activityTimeMap.set(EVENT, openTime + 3 * DAY);
}

const tell = (view: ActivityActiveTipsView) => {
  run();
  view.init(EVENT);
};

export default {
  'view/activity/active/active_view': (page: ActivityActiveView) => {
    run();
    // Stored before refresh, which would otherwise request it. The total 620 is 500 + 120, and
    // 1201 is the first reward of day 2 in group 1, which takes a score of 40.
    playerData.activityActiveData.setActiveData(EVENT, {
      dayScore: [500, 120],
      dayGets: [1201],
      score: 620,
    });
    page.init(0, EVENT);
    return page.refresh();
  },
  'view/activity/active/active_detail': (view: ActivityActiveDetailView) =>
    view.init(1, { actId: EVENT } as ActivityActiveView),
  'view/activityActiveEquipTipsView': tell,
  'view/activityActiveFishTipsView': tell,
} satisfies Samples;
