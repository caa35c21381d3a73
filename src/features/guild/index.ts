// The guild: founding, joining, its grounds and its hall. On the screen: 公会.

import { tellRed } from '#state/dots';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { GuildApi } from './guild-api';
import { GuildData } from './state/guild-data';
import { SysGuild } from './sys-guild';

export default feature({
  player: { guild: GuildData },
  tables: { sysGuild: SysGuild },
  requests: { guildApi: GuildApi },
  pushes: {
    onUpdateGuildInfo: news => playerData.guild.follow(news),
    // The server may leave out which timer has become shorter.
    onGuildHelpNotify: ({ type, time }) =>
      type && time ? playerData.cycle.updateData(type, time) : playerData.cycle.getCycleRefresh(),
    onGuildSpaceEnter: ({ info }) => info && overallEventTarget.emit('GuildSpaceEnter', info),
    onGuildSpaceOut: ({ id = 0 }) => overallEventTarget.emit('GuildSpaceOut', id),
    onGuildNewHelpNotify: () => tellRed(RedPointType.guild),
  },
  returned: () => playerData.guild.initselfdata(true),
});
