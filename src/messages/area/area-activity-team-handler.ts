import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const areaActivityTeamHandler = handler('area.areaActivityTeamHandler', {
  getPassList: route({ activityId: uint32(1) }),
  // `buffId` 0 takes none; `level` is the next stage.
  selectBuff: route({ activityId: uint32(1), buffId: uint32(2), level: uint32(3) }),
  enterChallenge: route({ activityId: uint32(1) }),
  nextRound: route({ activityId: uint32(1), level: uint32(2) }),
});
