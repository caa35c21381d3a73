import { list, record, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { GuildApplicant, GuildHelpEntry, GuildHelpLog, GuildInfo } from '#messages/records/guild';
import { ItemChange } from '#messages/records/item-change';
import { PlayerShow } from '#messages/records/player-show';

/** `status` 1: the application waits; 2: the player is a member at once, of the guild in `info`. */
const joining = { status: uint32(1), info: record(2, GuildInfo) };

export const guildBaseHandler = handler('area.guildBaseHandler', {
  onGuildList: route({}, { list: list(1, GuildInfo) }),
  onCreateGuild: route(
    { name: string(1) },
    { info: record(1, GuildInfo), consumeItems: list(2, ItemChange) },
  ),
  onJoinGuild: route({ gid: uint32(1) }, joining),
  // The server chooses the guild.
  onNewJoinGuild: route({}, joining),
  onSelectGuild: route({ name: string(1) }, { list: list(1, GuildInfo) }),
  onGetGuildInfo: route({ gid: uint32(1) }, { info: record(1, GuildInfo) }),
  onGuildRename: route({ name: string(1) }, { consumeItems: list(1, ItemChange) }),
  onGuildFlag: route({ flag1: uint32(1), flag2: uint32(2) }),
  onGuildNotice: route({ content: string(1) }, { content: string(1) }),
  onGuildAppiont: route({ uid: uint32(1), pos: uint32(2) }),
  onGuildTransfer: route({ uid: uint32(1) }),
  onGuildApplySet: route({ autoapply: uint32(1), autoapplyLevel: uint32(2) }),
  // `opt` 1 accepts, 0 refuses.
  onGuildApply: route({ uid: uint32(1), opt: uint32(2) }),
  onGuildApplyList: route({}, { list: list(1, GuildApplicant) }),
  onKickout: route({ uid: uint32(1) }),
  onDissolve: route(),
  onLeave: route(),
  // JSON texts of a `GuildLog`.
  onEventLog: route({}, { list: list(1, string) }),
  onMemberLog: route({}, { list: list(1, string) }),
  onHelpList: route({}, { list: list(1, GuildHelpEntry) }),
  onHelpLog: route({}, { list: list(1, GuildHelpLog) }),
  // `type` names the timer by its cycle counter.
  onHelp: route({ uid: uint32(1), type: uint32(2) }, { reward: list(1, ItemChange) }),
  onHelpAll: route({}, { reward: list(1, ItemChange) }),
  // The other members on the grounds.
  enterSpace: route({}, { list: list(1, PlayerShow) }),
  quitSpace: route(),
  // In server seconds, when the hunt begins that is on or comes next; for each box how often it has given something.
  guildBoxInfo: route({}, { startDt: uint32(1), getTimes: uint32(2), boxGets: list(3, uint32) }),
  // Boxes count from 1.
  guildBoxGet: route({ pos: uint32(1) }, { rewards: list(1, ItemChange), getTimes: uint32(2) }),
});
