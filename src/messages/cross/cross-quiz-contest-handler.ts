import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const crossQuizContestHandler = handler('cross.crossQuizContestHandler', {
  getBasicInfo: route(),
  getJoinPlayerList: route(),
  getJoinPlayerShowInfoList: route({ playerIdList: list(1, uint32) }),
  // 1 for right, 0 for wrong.
  answer: route({ answer: uint32(1) }),
  getGuildTopList: route(),
  getPlayerTopList: route({ startPos: uint32(1), endPos: uint32(2) }),
});
