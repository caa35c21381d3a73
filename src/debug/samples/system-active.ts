/*
 * Lets one system activity run and shows its main page, its detail and two tips. The id is shared
 * by the activity maps, the page's record and the views, which is how they find the same activity.
 * The detail view does not start the activity itself and is handed an object that holds nothing
 * but that id.
 */
import type { ActivityActiveDetailView } from '#features/system-active/active-detail-view';
import type { ActivityActiveTipsView } from '#features/system-active/active-tips-view';
import type { ActivityActiveView } from '#features/system-active/active-view';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { getSecond, getTimeZero } from '#state/utils';
import type { Samples } from '../samples';
import { showInContainer } from './day-activities';

const EVENT = 4_400_001;
const DAY = 86_400;

/** On its second day. */
function run(): void {
  const { activityData } = playerData;
  // Counting from getTimeZero rather than from now keeps the start the same throughout a day.
  const openTime = getTimeZero(getSecond()) - DAY;
  // Both times are three days after the start, which is two days after today's zero point, so the
  // activity has no separate closing phase.
  const [endTime, closeTime] = [openTime + 3 * DAY, openTime + 3 * DAY];
  const times = { openTime, endTime, closeTime, cycleTime: 0, redPoint: 0 };
  // The record and the two time maps below share the id and must hold the same times.
  activityData.activityMap.set(EVENT, { actId: EVENT, actType: ACTIVITY_MODE_TYPE.SYSTEM_ACTIVE, ...times });
  activityData.activityOpenTimeMap.set(EVENT, openTime);
  activityData.activityTimeMap.set(EVENT, endTime);
}

/**
 * Serves both tips samples, which differ only in the view they open.
 */
const tell = (view: ActivityActiveTipsView) => {
  run();
  view.init(EVENT);
};

export default {
  'view/activity/active/active_view': (page: ActivityActiveView) => {
    run();
    return showInContainer(page.node, EVENT, { dayScore: [500, 120], dayGets: [1201], score: 620 });
  },
  'view/activity/active/active_detail': (view: ActivityActiveDetailView) =>
    view.init(1, { actId: EVENT } as ActivityActiveView),
  'view/activityActiveEquipTipsView': tell,
  'view/activityActiveFishTipsView': tell,
} satisfies Samples;
