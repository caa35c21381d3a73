import { uint64 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const guildWarHandler = handler('area.guildWarHandler', {
  onGuildWarDetail: route(),
  onBossInfo: route(),
  onBossFight: route(),
  onWarBossFight: route({ hurt: uint64(1) }),
  onHurtRank: route(),
  onScoreRank: route(),
});
