import { handler, route } from '#messages/handler';

export const guildBossHandler = handler('area.guildBossHandler', {
  onRank: route(),
  onBoxEvent: route(),
});
