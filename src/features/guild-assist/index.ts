// What members of a guild do together each day: they bargain, make it active, and fight in each other's teams. On the
// screen: 公会砍价, 公会活跃, 公会助战.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { toFunction, whileTrue } from '#ui/home/side/to-function';
import { AssistAtHome } from './assist-at-home';
import { GuildAssistData } from './guild-assist-data';

const isOpen = (id: number): boolean => sysData.sysFuncOpen.IsOpenFunction(id);

/**
 * The result of the check is dropped here, while returned() passes true and hands its result back
 * to the caller.
 */
function fetchAssist(): void {
  void playerData.guildAssist.checkGuildAssistOpen(false);
  playerData.guildAssist.getGuildAssistFightInfo();
}

export default feature({
  player: { guildAssist: GuildAssistData },
  onHome: [AssistAtHome],
  atHome: { [Functions.TEAM_COPY]: fetchAssist, [Functions.GUILD_BARGAIN]: fetchAssist },
  dots: { [Functions.GUILD_BARGAIN]: () => playerData.guildAssist.getRed() },
  opens: { [Functions.GUILD_BARGAIN]: 'guildAssistView' },
  sideButtons: {
    33: toFunction(Functions.GUILD_BARGAIN, {
      // An open function alone is not enough: with a guildId of 0 the condition is false.
      timeLeft: () => whileTrue(isOpen(Functions.GUILD_BARGAIN) && playerData.guild.isguild.guildId > 0),
    }),
  },
  pushes: {
    // Both handlers look up guildAssist when the news arrives, and not when the feature is
    // declared.
    onPushActiveHelp: news => playerData.guildAssist.priceFell(news),
    onGuildActiveScore: news => playerData.guildAssist.scoreRose(news),
  },
  // The fight info is requested without waiting for it, so the caller gets only the outcome of the
  // check.
  returned() {
    playerData.guildAssist.getGuildAssistFightInfo();
    return playerData.guildAssist.checkGuildAssistOpen(true);
  },
});
