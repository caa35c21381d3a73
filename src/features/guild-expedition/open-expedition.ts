/*
 * Opens the expedition view during its hours, and otherwise shows a tip with the time left until
 * the start.
 */
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { lead } from '#state/tables/function-screens';
import { getSecond, getTimeDayString } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';

/** Outside its hours the player learns how long he has to wait. */
export async function openExpedition(): Promise<void> {
  const data = playerData.guild.guildExpeditionData;
  if (!data.checkGuildExpeditionIsOpen()) await data.updateGeMainInfo();
  // Worked out after the wait, so that it uses freshly fetched times; with no known start it is
  // not above 0 and no tip appears.
  const left = (data.getNearGuildExpeditionOpenTime()?.startTime ?? 0) - getSecond();
  if (data.checkGuildExpeditionIsOpen()) lead(() => viewManage.open(DRD.viewObject.guildExpeditionView));
  else if (left > 0) viewManage.showTips(`${getTimeDayString(left)}后开启`);
}
