import { overallEventTarget } from '#state/overall-event-target';
import { holders } from './neighbours';

/** All steps are asked for anew. */
const EVERYTHING = 100;

/** What the guild bargains for today, and whom the player can help. */
export async function refreshGuildAssist(): Promise<void> {
  const { guildAssist } = holders();
  if (!guildAssist) return;
  await guildAssist.requestActivityInfo();
  await guildAssist.requestAssistHelpInfoMsg();
  await guildAssist.requestTodaySelectGoods();
  overallEventTarget.emit('GuildAssistStateChange', { state: EVERYTHING });
  overallEventTarget.emit('GuildAssistPricePush');
}
