/*
 * Shows the gift view with one group in which gift 101 has been taken.
 */
import type { Samples } from '#debug/samples';
import type { ActivitySequenceView } from '#features/sequence-gifts/activity-sequence-view';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils/server-time';

export default {
  'view/activitySequenceView': (view: ActivitySequenceView) => {
    // The end lies 300,000 seconds, about three and a half days, ahead, so the group still counts
    // as running.
    const groups = [{ groupId: 1, endTime: getSecond() + 300_000, gets: [101] }];
    playerData.sequenceGiftData.giftGroupInfos = { groups };
    void view.show();
    view.initView();
  },
} satisfies Samples;
