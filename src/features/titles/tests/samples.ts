/*
 * Prepares a great player for the titles page, with its tasks in different states.
 */
import { beGreat } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ActivityTitlesView } from '#features/titles/activity-titles-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

export default {
  'view/tittleView': (_: ActivityTitlesView) => {
    beGreat();
    // One with four tasks.
    playerData.role._roleData.titleLevel = 7;
    const [title] = sysData.sysTitles.getTitleByLevel(7);
    const [claimed = 0, done = 0] = title?.task ?? [];
    // The first task is stored as claimed, the second as done; the other two keep their state.
    playerData.role.setTaskStatus({ [claimed]: -1, [done]: 10_000 });
  },
} satisfies Samples;
