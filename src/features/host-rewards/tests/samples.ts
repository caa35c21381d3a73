/*
 * Opens both reward pages for debugging.
 */
import type { Samples } from '#debug/samples';
import { showPage } from '#debug/show-page';
import { playerData } from '#state/player-data';
import type { HomeEnterViewObject } from '#ui/views/home-enter-view-object';

export default {
  'view/activityTikTokSideView': showPage,
  'view/activityTikTokDesktopView': (page: HomeEnterViewObject) => {
    // Set before the page is shown, so that its first drawing finds 4 counted days and reward 1
    // taken.
    playerData.tiktokData.tikTokLoginInfo = { day_2: 4 };
    playerData.tiktokData.tikTokDesktopReward = [1];
    showPage(page);
  },
} satisfies Samples;
