import { string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const areaActivityTeamHandler = handler('area.areaActivityTeamHandler', {
  // JSON text: by difficulty, then by chapter, 1 for what is passed.
  getPassList: route({ activityId: uint32(1) }, { passList: string(1) }),
  // `buffId` 0 takes none; `level` is the next stage. Any `reason` but 0: the fight is over.
  selectBuff: route({ activityId: uint32(1), buffId: uint32(2), level: uint32(3) }, { reason: uint32(1) }),
  enterChallenge: route({ activityId: uint32(1) }),
  nextRound: route({ activityId: uint32(1), level: uint32(2) }),
});
