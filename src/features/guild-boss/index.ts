// Each evening a guild fights its boss. On the screen: 公会讨伐.

import { guildAsks } from '#features/guild/state/guild-parts';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { Greeting, greetings } from '#ui/home/greetings';
import { viewManage } from '#ui/views/view-manage';
import { CALENDAR_ROW } from './guild-boss-clash-view';

/**
 * Only a type declaration: it lets the emit below pass the event name with no arguments.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    GuildChallengeNewJoinNotify: [];
  }
}

// Pushes a question, not an answer: it is put anew on each call, and yields true when the reply's
// False is not set.
guildAsks.push(async () => !(await playerData.guild.isBossRedTille()).False);

export default feature({
  dots: { [Functions.GUILD_BOSS]: () => playerData.guild.hasBossDot() },
  calendar: { [CALENDAR_ROW]: { isRed: () => playerData.guild.getGuildPtyRedPoint() } },
  pushes: {
    onGuildChallengeNewJoinNotify: () => overallEventTarget.emit('GuildChallengeNewJoinNotify'),
    onGuildChallengeResultNotify(result) {
      // Comes before the emit, since listeners such as GuildBossBoxes start reading the guild's
      // state again when they hear the event.
      playerData.guild.initGuildClashBossData(undefined);
      overallEventTarget.emit('GuildChallengeResultNotify');
      // Handed to the greetings instead of being opened here; the closure keeps this result until
      // its turn comes.
      greetings.add(Greeting.round, () =>
        viewManage.open('view/guildPtyRewardView', view => view.initView(result)),
      );
    },
  },
  returned: () => playerData.guild.initGuildClashBossData(undefined),
});
