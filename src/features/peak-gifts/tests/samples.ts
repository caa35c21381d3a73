/*
 * Opens the peak gift view with one pack sold and five for sale. The record and the reset time are
 * set before the view shows, since its list and countdown read them.
 */
import type { Samples } from '#debug/samples';
import type { ActivityPeakGiftView } from '#features/peak-gifts/activity-peak-gift-view';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { getSecond } from '#state/utils/server-time';

export default {
  'view/peak_gifts/peak_gifts': (view: ActivityPeakGiftView) => {
    playerData.role._roleData.dianfeng = { 19001: 1, 19002: 0, 19003: 0, 19004: 0, 19005: 0, 19006: 0 };
    playerData.cycle.updateData(CycleOperType.Reset_time_Day0, getSecond() + 40_000);
    void view.show();
  },
} satisfies Samples;
