import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const guildHelperHandler = handler('area.guildHelperHandler', {
  // `copyType` is always 3, the team copy.
  // `autoAssist` is 1 for who helps his guild without being asked.
  getSelfInfo: route({ copyType: uint32(1) }, { autoAssist: uint32(1) }),
  getAvaliableTargetList: route({ copyType: uint32(1) }),
  setAutoPlayerHelper: route({ autoAssist: uint32(1), copyType: uint32(2) }, { autoAssist: uint32(1) }),
  inviteTarget: route({ copyType: uint32(1), targetId: uint32(2) }),
  inviteTargetJoinTeam: route({ copyType: uint32(1) }),
});
