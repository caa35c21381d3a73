import { handler, route } from '#messages/handler';

export const guildActiveHandler = handler('area.guildActiveHandler', {
  onSelectDetail: route(),
  onActiveHelpInfo: route(),
  onActiveHelpList: route(),
  onActiveLastList: route(),
});
