// Each week the guilds of many areas fight each other on three roads. On the screen: 公会战; in messages: guildWar.

import { guildAsks, guildGreetings } from '#features/guild/state/guild-parts';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { GuildWarData } from './guild-war-data';
import { SysGuildWar } from './sys-guild-war';
import { ROUNDS } from './timetable';
import { fetchAgain, fetchWar, inviteToWar, WarWatch } from './war-watch';
import { openGuildWar } from './way-in';

/** Of `ActivitySchedule`. */
const CALENDAR_ROW = 4;

// Runs when the module loads. The data is read only inside the function, because
// playerData.guildWar is supplied through the feature below.
guildAsks.push(async () => playerData.guildWar.hasRed());
guildGreetings.push(inviteToWar);

export default feature({
  player: { guildWar: GuildWarData },
  tables: { sysGuildWar: SysGuildWar },
  opens: { [Functions.GUILD_WAR]: () => void openGuildWar() },
  dots: { [Functions.GUILD_WAR]: () => playerData.guildWar.hasRed() },
  calendar: {
    [CALENDAR_ROW]: {
      // Only a canPlayer of exactly 1 puts the war days on the calendar; while the detail is
      // unknown there are none.
      days: () => (playerData.guildWar.guildWarDetail.canPlayer === 1 ? ROUNDS : []),
      startsAt: [20, 0],
      fetch: async () => {
        // A start_time shows that the server's detail has already arrived, so the calendar does
        // not ask for it again.
        if (!playerData.guildWar.guildWarDetail.start_time) await fetchWar();
      },
    },
  },
  onHome: [WarWatch],
  atHome: { [Functions.GUILD_WAR]: fetchWar },
  returned: fetchAgain,
});
