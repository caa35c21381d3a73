import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { HelperTarget } from '#messages/records/guild-assist';

export const guildHelperHandler = handler('area.guildHelperHandler', {
  // `copyType` is always 3, the team copy.
  // `autoAssist` is 1 for who helps his guild without being asked; the targets are players whom he has invited today.
  getSelfInfo: route(
    { copyType: uint32(1) },
    { autoAssist: uint32(1), myInviteTarget: list(2, uint32), myInviteTargetUse: uint32(3) },
  ),
  getAvaliableTargetList: route({ copyType: uint32(1) }, { targetList: list(1, HelperTarget) }),
  setAutoPlayerHelper: route({ autoAssist: uint32(1), copyType: uint32(2) }, { autoAssist: uint32(1) }),
  inviteTarget: route({ copyType: uint32(1), targetId: uint32(2) }),
  inviteTargetJoinTeam: route({ copyType: uint32(1) }),
});
