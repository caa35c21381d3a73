/*
 * Opens the views of sprints on made-up state. Both samples first start the same two activities
 * and give one of them a record, since the views are opened on what is already there.
 */
import { runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ActivityRankPromoteView } from '#features/rank-sprint/activity-rank-promote-view';
import { playerData } from '#state/player-data';
import type { ViewObject } from '#ui/views/view-object';

const SKILLS = 400_001;
const PETS = 400_002;

function runSprints(): void {
  runActivity(SKILLS);
  runActivity(PETS);
  const taken = [100_511, 100_512, 100_513, 100_514, 100_510, 100_521];
  // Round 2 with 165 counted over both rounds, six tasks claimed, one gift bought once and another
  // twice.
  playerData.actRankPromote.setActMsgVo(SKILLS, 2, 165, taken, { 100590: 1, 100591: 2 });
}

export default {
  'view/activityChongbanView': (view: ViewObject) => {
    runSprints();
    view.show();
  },
  'view/activityRankPromoteView': (view: ActivityRankPromoteView) => {
    runSprints();
    view.init(SKILLS);
  },
} satisfies Samples;
