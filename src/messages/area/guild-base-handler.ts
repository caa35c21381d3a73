import { string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const guildBaseHandler = handler('area.guildBaseHandler', {
  onGuildList: route(),
  onCreateGuild: route({ name: string(1) }),
  onJoinGuild: route({ gid: uint32(1) }),
  onNewJoinGuild: route(),
  onSelectGuild: route({ name: string(1) }),
  onGetGuildInfo: route({ gid: uint32(1) }),
  onGuildRename: route({ name: string(1) }),
  onGuildFlag: route({ flag1: uint32(1), flag2: uint32(2) }),
  onGuildNotice: route({ content: string(1) }),
  onGuildAppiont: route({ uid: uint32(1), pos: uint32(2) }),
  onGuildTransfer: route({ uid: uint32(1) }),
  onGuildApplySet: route({ autoapply: uint32(1), autoapplyLevel: uint32(2) }),
  // `opt` 1 accepts, 0 refuses.
  onGuildApply: route({ uid: uint32(1), opt: uint32(2) }),
  onGuildApplyList: route(),
  onKickout: route({ uid: uint32(1) }),
  onDissolve: route(),
  onLeave: route(),
  onEventLog: route(),
  onMemberLog: route(),
  onHelpList: route(),
  onHelpLog: route(),
  // `type` names the timer by its cycle counter.
  onHelp: route({ uid: uint32(1), type: uint32(2) }),
  onHelpAll: route(),
  enterSpace: route(),
  quitSpace: route(),
  guildBoxInfo: route(),
  // Boxes count from 1.
  guildBoxGet: route({ pos: uint32(1) }),
});
