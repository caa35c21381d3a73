import type { ActivityFunctionPreviewTips } from '#features/function-preview/function-preview-tips';
import type { ActivityFunctionPreview } from '#features/function-preview/function-preview-view';
import type { ActivityFriendInvitationView } from '#features/invitations/activity-friend-invitation-view';
import type { ActivityPavilionView } from '#features/pavilion/activity-pavilion-view';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import type { HomeEnterViewObject } from '#ui/views/home-enter-view-object';
import { viewManage } from '#ui/views/view-manage';
import type { Samples } from '../samples';

/** A page as it shows behind its entrance. */
function showAsPage(page: HomeEnterViewObject, functionId: FunctionOpenId): Promise<unknown> {
  page.node.destroy();
  const row = sysData.sysFuncOpen.mainOpen3Ref.find(each => each.function === functionId)!;
  return new Promise(shown =>
    viewManage.shortLoad('view/homeEnterLevel3View', view => {
      view.show();
      view.init([row], row);
      shown(view);
    }),
  );
}

export default {
  'view/onlineRewardView': (page: HomeEnterViewObject) => {
    playerData.cycle.updateData(CycleOperType.Day0_onlineSec, 1900);
    playerData.role.setTaskStatus({ 9001: -1 });
    return showAsPage(page, FunctionOpenId.online_reward);
  },
  'view/activity/welfare/level_welfare_view': (page: HomeEnterViewObject) => {
    playerData.role._roleData.level = 35;
    playerData.levelWelfareData.gets = [1];
    return showAsPage(page, FunctionOpenId.level_welfare);
  },
  'view/activityTikTokSideView': (page: HomeEnterViewObject) =>
    showAsPage(page, FunctionOpenId.openid_100009),
  'view/activityTikTokDesktopView': (page: HomeEnterViewObject) => {
    playerData.tiktokData.tikTokLoginInfo = { day_2: 4 };
    playerData.tiktokData.tikTokDesktopReward = [1];
    return showAsPage(page, FunctionOpenId.openid_100010);
  },
  'view/activityFunctionPreview': (view: ActivityFunctionPreview) => {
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
    playerData.role.inviteFriendNum = 4;
    playerData.role.inviteFriendGiftList = ['1'];
    // The server knows of no friends.
    gameApi.loginRequestApi.requestInviteMsg = async () => view.setData();
    view.show();
  },
} satisfies Samples;
