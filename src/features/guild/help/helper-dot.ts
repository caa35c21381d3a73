import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { AUTO_ASSIST_NOTICED } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { getLocalStorage } from '#state/utils';

/** Whether somebody can be taken along into a team copy, or the player has yet to notice that he can be. */
export function hasHelperDot(): boolean {
  const { guildAssist } = playerData;
  const { sysFuncOpen } = sysData;
  if (!guildAssist || !sysFuncOpen.IsOpenFunction(Functions.GUILD)) return false;
  if (!sysFuncOpen.IsOpenFunction(Functions.TEAM_COPY)) return false;
  const { assistFight } = guildAssist;
  const isNew = !!assistFight && assistFight.autoAssist !== 1 && !getLocalStorage(AUTO_ASSIST_NOTICED);
  return isNew || guildAssist.getGuildAssistFightRed();
}
