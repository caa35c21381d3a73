import { string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const crossTeamChallengeHandler = handler('cross.crossTeamChallengeHandler', {
  // `crossMode` 0: closed. The record of the player is JSON text.
  getBasicInfo: route({}, { crossMode: uint32(1), cycleDataStr: string(2) }),
  getPassList: route({}, { passList: string(1) }),
  // `buffId` 0 takes none; `level` is the next stage. Any `reason` but 0: the fight is over.
  selectBuff: route({ activityId: uint32(1), buffId: uint32(2), level: uint32(3) }, { reason: uint32(1) }),
  enterChallenge: route({ activityId: uint32(1) }),
  nextRound: route({ activityId: uint32(1), level: uint32(2) }),
  onOptions: route({ requestContent: string(1) }, { responseContent: string(1) }),
});
