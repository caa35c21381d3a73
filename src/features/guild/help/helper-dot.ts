import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getLocalStorage } from '#state/utils';

/** "1" once the player has noticed that he can help his guild's teams without being asked. */
const NOTICED = '_guild_auto_assist_fight_';

/** Whether somebody can be taken along into a team copy, or the player has yet to notice that he can be. */
export function hasHelperDot(): boolean {
  const { guildAssist } = playerData;
  const { sysFuncOpen } = sysData;
  if (!guildAssist || !sysFuncOpen.IsOpenFunction(Functions.GUILD)) return false;
  if (!sysFuncOpen.IsOpenFunction(Functions.TEAM_COPY)) return false;
  const { assistFight } = guildAssist;
  const isNew = !!assistFight && assistFight.autoAssist !== 1 && !getLocalStorage(NOTICED);
  return isNew || guildAssist.getGuildAssistFightRed();
}
