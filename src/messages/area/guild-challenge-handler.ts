import { handler, route } from '#messages/handler';

export const guildChallengeHandler = handler('area.guildChallengeHandler', {
  onChallengeInfo: route(),
  onApply: route(),
  onEnter: route(),
  onEnd: route(),
  onReport: route(),
  onHurtRank: route(),
});
