import { int32, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

/** Halo looks practising in rooms: `uid` is the owner of the room. */
export const homePractiseHandler = handler('area.homePractiseHandler', {
  onPractiseInfo: route(),
  // `mid` is a halo look, `pos` a practice point from 1: the same in every route.
  onStartMyPractise: route({ mid: uint32(1), pos: uint32(2) }),
  onStartOtherPractise: route({
    uid: uint32(1),
    mid: uint32(2),
    pos: uint32(3),
    mcost: uint32(4),
    mflag: uint32(5),
  }),
  onStartCommonPractise: route({ room: uint32(1), mid: uint32(2), pos: uint32(3) }),
  onEndPractise: route({ mid: uint32(1) }),
  onEndCommonPractise: route({ mid: uint32(1) }),
  onPlunderOtherStart: route({ uid: uint32(1), pos: uint32(2) }),
  // `curHp` is what the defender has left; 0 when beaten.
  onPlunderOther: route({ uid: uint32(1), pos: uint32(2), curHp: uint32(3) }),
  onPlunderComm: route({ room: uint32(1), pos: uint32(2), curHp: uint32(3) }),
  onPlunderCommStart: route({ room: uint32(1), pos: uint32(2) }),
  onPlayerPractise: route({ uid: uint32(1) }),
  // 0 takes the look off display.
  onSetShowMount: route({ mount: uint32(1) }),
  onCommonPractise: route(),
  onCommonPractiseToRoom: route({ roomId: uint32(1) }),
  onManagerInfo: route(),
  // `limit`: 0 all visitors pay, 1 the guild, 2 friends, 3 friends of the guild.
  onManagerSet: route({ open: uint32(1), limit: uint32(2), rate: uint32(3) }),
  onDefaultDecoChange: route({ id: uint32(1) }),
  // `pos` 0 removes the decoration; `x` and `y` count from the corner of its area.
  onDecoChange: route({ pos: uint32(1), id: uint32(2), x: int32(3), y: int32(4) }),
  onDecoUpgrade: route({ id: uint32(1) }),
  onFriendPractiseList: route(),
  onOtherPractiseList: route(),
  // `opt` 1 keeps the room in the list, 2 takes it out.
  onCollectPractise: route({ uid: uint32(1), opt: uint32(2) }),
  onFlushPractiseList: route(),
  onReqHelp: route({ uid: uint32(1), mid: uint32(2) }),
  onReqPractiseReward: route({ uid: uint32(1), mid: uint32(2) }),
  onReqPractiseMountInfo: route({ uid: uint32(1), mid: uint32(2) }),
  onEventLog: route(),
  onFightLog: route(),
  onDetailFightRead: route({ targetId: uint32(1), dtMill: uint32(2) }),
  onGetMountTime: route(),
  getDebuffInfo: route(),
});
