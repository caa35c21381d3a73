/*
 * Prepares player data for welfare, preview, pavilion and invitation pages and opens them
 * directly. Pages normally reached through an entrance share one helper, which a sample without
 * data of its own uses as its handler. Data is written before the page opens, except for the
 * invitations, where it has to come later.
 */
import type { ActivityFunctionPreviewTips } from '#features/function-preview/function-preview-tips';
import type { ActivityFunctionPreview } from '#features/function-preview/function-preview-view';
import type { ActivityFriendInvitationView } from '#features/invitations/activity-friend-invitation-view';
import type { ActivityPavilionView } from '#features/pavilion/activity-pavilion-view';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import type { HomeEnterViewObject } from '#ui/views/home-enter-view-object';
import type { Samples } from '../samples';

/** Without the frame of the entrance behind which the page lies. */
function showPage(page: HomeEnterViewObject): void {
  // The page is shown before init runs; the samples going through this helper rely on that order.
  page.show();
  page.init();
}

export default {
  'view/onlineRewardView': (page: HomeEnterViewObject) => {
    // 1900 seconds online are 31 minutes and 40 seconds.
    playerData.cycle.updateData(CycleOperType.Day0_onlineSec, 1900);
    playerData.role.setTaskStatus({ 9001: -1 });
    showPage(page);
  },
  'view/activity/welfare/level_welfare_view': (page: HomeEnterViewObject) => {
    const role = playerData.role._roleData;
    // The real level is kept aside and put back once the page has been opened. Nothing here is
    // awaited, so only what the page reads during show and init sees 35; a later read gets the
    // real level.
    const { level } = role;
    role.level = 35;
    playerData.levelWelfareData.gets = [1];
    showPage(page);
    role.level = level;
  },
  'view/activityTikTokSideView': showPage,
  'view/activityTikTokDesktopView': (page: HomeEnterViewObject) => {
    // Sets the record for day_2 while the reward list holds 1, so the page has both login and
    // claim data.
    playerData.tiktokData.tikTokLoginInfo = { day_2: 4 };
    playerData.tiktokData.tikTokDesktopReward = [1];
    showPage(page);
  },
  'view/activityFunctionPreview': (view: ActivityFunctionPreview) => {
    // The forecast is held as a string, although the tips view below takes its id as a number.
    playerData.systemForecast = '1101';
    view.init();
  },
  'view/activityFunctionPreviewTips': (view: ActivityFunctionPreviewTips) => {
    view.show();
    view.init(1105);
  },
  'view/activityPavilionView': (view: ActivityPavilionView) => {
    playerData.pavilionData.setPavilionDayMsg({ shopInfo: { viewSignDay: 3, viewDailys: { 1: 1 } } });
    view.show();
  },
  'view/activityFriendInvitationView': (view: ActivityFriendInvitationView) => {
    view.show();
    // The server knows of no friends: theirs come after its answer.
    view.scheduleOnce(() => {
      // Written inside the delayed callback because the answer would otherwise overwrite the
      // values; setData then draws them.
      playerData.role.inviteFriendNum = 4;
      playerData.role.inviteFriendGiftList = ['1'];
      view.setData();
    }, 0.3);
  },
} satisfies Samples;
