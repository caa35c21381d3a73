import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const crossArenaHandler = handler('cross.crossArenaHandler', {
  getInfo: route({ startPos: uint32(1), endPos: uint32(2) }),
  stageInitEnd: route({ isWin: uint32(1) }),
  // `targetId` 0 leaves the choice to the server.
  fight: route({ targetId: uint32(1) }),
  // `robotId` only after a fight against a robot.
  fightEnd: route({ isWin: uint32(1), robotId: uint32(2) }),
  join: route(),
  getRecord: route(),
  getToplist: route({ startPos: uint32(1), endPos: uint32(2) }),
  getRecordRead: route({ targetId: uint32(1), dtMill: uint32(2) }),
});
