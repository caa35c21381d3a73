import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const guildHelperHandler = handler('area.guildHelperHandler', {
  // `copyType` is always 3, the team copy.
  getSelfInfo: route({ copyType: uint32(1) }),
  getAvaliableTargetList: route({ copyType: uint32(1) }),
  setAutoPlayerHelper: route({ autoAssist: uint32(1), copyType: uint32(2) }),
  inviteTarget: route({ copyType: uint32(1), targetId: uint32(2) }),
  inviteTargetJoinTeam: route({ copyType: uint32(1) }),
});
