import type { ChatRecord } from '#messages/records/chat';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';

/** What the player says, with all that others see of who has said it. */
export function ownLine(type: number, content: string, voice = '', toId = 0): ChatRecord {
  const { sex } = playerData.role._roleData;
  const guildPos = playerData.guild.getSelfPos?.() ?? 0;
  return {
    type,
    content,
    voice,
    dtMill: getSecond(),
    contentType: '',
    showInfo: { ...playerData.getPlayerShow(), sex, guildPos },
    fromId: playerData.getPlayerId(),
    toId,
  };
}
