/*
 * Shows the page after 1900 seconds online, a little over half an hour, with task 9001 set to -1,
 * which stateOf reads as claimed.
 */
import type { Samples } from '#debug/samples';
import { showPage } from '#debug/show-page';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import type { HomeEnterViewObject } from '#ui/views/home-enter-view-object';

export default {
  'view/onlineRewardView': (page: HomeEnterViewObject) => {
    playerData.cycle.updateData(CycleOperType.Day0_onlineSec, 1900);
    playerData.role.setTaskStatus({ 9001: -1 });
    showPage(page);
  },
} satisfies Samples;
