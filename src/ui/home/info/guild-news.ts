import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';

/** What waits in the guild has to be fetched, so the last answer is kept here. */
export const guildNews = { isRed: false, asking: 0 };

export async function fetchGuildNews(): Promise<void> {
  const { guild, shop } = playerData;
  if (!guild || !sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD)) {
    Object.assign(guildNews, { isRed: false, asking: 0 });
    return;
  }
  guildNews.isRed =
    !(await guild.isRedTille()).False ||
    (await guild.hasOtherNews()) ||
    (await guild.getGvgRed()) ||
    shop?.checkGuildShopDayFreeRed() ||
    false;
  guildNews.asking = guild.getHelpNum();
}
