/*
 * Shows the page at level 35 with reward 1 claimed, so that its rows differ in state.
 */
import type { Samples } from '#debug/samples';
import { showPage } from '#debug/show-page';
import { playerData } from '#state/player-data';
import type { HomeEnterViewObject } from '#ui/views/home-enter-view-object';

export default {
  'view/activity/welfare/level_welfare_view': (page: HomeEnterViewObject) => {
    const role = playerData.role._roleData;
    const { level } = role;
    role.level = 35;
    playerData.levelWelfareData.gets = [1];
    showPage(page);
    // Put back after showPage, which has to run with level 35.
    role.level = level;
  },
} satisfies Samples;
