/*
 * Fills the sprint page with sample progress and a record on day 3, with the first day's tasks and
 * the first milestone already taken.
 */
import { runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import { showInContainer } from '#debug/show-in-container';
import type { ActivityMergeServersSprintView } from '#features/merge-sprint/sprint-view';
import { playerData } from '#state/player-data';

const SPRINT = 3_900_001;

export default {
  'view/activityMergeServersSprint': (page: ActivityMergeServersSprintView) => {
    runActivity(SPRINT);
    const done = { 39101: -1, 39102: -1, 39103: -1, 39104: -1 };
    // 30 and 150 equal their targets on day 3, while 45 falls short of 80.
    playerData.role.setTaskStatus({ ...done, 39301: 30, 39302: 45, 39303: 150 });
    const taskReward = { 39101: 1, 39102: 1, 39103: 1, 39104: 1 };
    showInContainer(page.node, SPRINT, { day: 3, taskReward, buyRecord: {}, taskAll: { 1: 1 } });
  },
} satisfies Samples;
