import type { Samples } from '#debug/samples';
import type { ActivityFriendInvitationView } from '#features/invitations/activity-friend-invitation-view';
import { playerData } from '#state/player-data';

export default {
  'view/activityFriendInvitationView': (view: ActivityFriendInvitationView) => {
    view.show();
    // The server knows of no friends: theirs come after its answer.
    view.scheduleOnce(() => {
      playerData.role.inviteFriendNum = 4;
      playerData.role.inviteFriendGiftList = ['1'];
      view.setData();
    }, 0.3);
  },
} satisfies Samples;
