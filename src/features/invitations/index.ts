// Rewards for friends who come to the game. On the screen: 邀请好友.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { requestInviteMsg } from './request-invite-msg';
import { SysActivityInviteFriend } from './sys-activity-invite-friend';

/**
 * Lights the dot while at least one reward is reached and its ID is not yet among those claimed.
 */
function canClaim(): boolean {
  const { inviteFriendNum, inviteFriendGiftList } = playerData.role;
  // The claimed IDs are kept as strings, hence String(ID). With 4 friends and '1' claimed, a row
  // with ID 2 that needs 3 makes this true. A row without a second number needs 0 friends.
  return sysData.sysInvite.inviteFriendRR.some(
    ({ ID, EventConfig: [, needed = 0] }) =>
      needed <= inviteFriendNum && !inviteFriendGiftList.includes(String(ID)),
  );
}

export default feature({
  tables: { sysInvite: SysActivityInviteFriend },
  dots: { [Functions.INVITATIONS]: canClaim },
  atHome: { invitations: requestInviteMsg },
  returned: () => requestInviteMsg(),
});
