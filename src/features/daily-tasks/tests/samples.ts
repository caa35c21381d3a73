/*
 * Shows the daily tasks on day 1 with the first one claimed.
 */
import type { Samples } from '#debug/samples';
import { showInContainer } from '#debug/show-in-container';
import type { ActivityDailyTask } from '#features/daily-tasks/activity-daily-task';
import { playerData } from '#state/player-data';

export default {
  'view/activity/activity_everyday/activity_daily_task': (page: ActivityDailyTask) => {
    // Of the boxes asked for on that day, 30 of 30 are opened for the second task and 45 of 80 for
    // the third.
    playerData.role.setTaskStatus({ 23101: -1, 23102: 30, 23103: 45 });
    showInContainer(page.node, 2_300_001, { day: 1, tasks: ['[1,23101]'] });
  },
} satisfies Samples;
