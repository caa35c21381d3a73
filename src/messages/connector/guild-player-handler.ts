import { list, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const guildPlayerHandler = handler('connector.guildPlayerHandler', {
  onSyncResult: route({ bossLevel: uint32(1), hurt: string(2) }),
  onGuildBossInfo: route(),
  onGetBoxReward: route({ type: uint32(1) }),
  onScoreDetail: route(),
  onSelectItem: route({ list: list(1, uint32) }),
  onSelfSelect: route(),
  onGetScoreReward: route({ id: uint32(1) }),
  onActiveHelp: route(),
  onActiveBuy: route(),
});
