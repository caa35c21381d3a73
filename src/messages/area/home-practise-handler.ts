import { int32, list, map, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { FightRecord } from '#messages/records/fight-record';
import { ItemChange } from '#messages/records/item-change';
import {
  OtherPractice,
  OwnPractice,
  PracticeEntry,
  PracticeNews,
  PracticeRobber,
  PracticeRoom,
  PraticeMountVo,
  PraticePointVo,
} from '#messages/records/practice';

const begun = { detail: record(1, PracticeRoom), myMount: list(2, PraticeMountVo) };

const collected = {
  award: list(1, ItemChange),
  // The halo's enhancement, to which its experience has gone.
  mid: uint32(2),
  lv: uint32(3),
  exp: uint32(4),
};

const found = { list: list(1, PracticeEntry), colist: list(2, PracticeEntry), time: uint32(3) };
const log = { log: list(1, PracticeNews) };

/** Halo looks practising in rooms: `uid` is the owner of the room. */
export const homePractiseHandler = handler('area.homePractiseHandler', {
  onPractiseInfo: route({}, OwnPractice.fields),
  // `mid` is a halo look, `pos` a practice point from 1: the same in every route.
  onStartMyPractise: route({ mid: uint32(1), pos: uint32(2) }, begun),
  // `mflag` 1: the player pays the master, who guards him in turn.
  onStartOtherPractise: route(
    { uid: uint32(1), mid: uint32(2), pos: uint32(3), mcost: uint32(4), mflag: uint32(5) },
    begun,
  ),
  onStartCommonPractise: route({ room: uint32(1), mid: uint32(2), pos: uint32(3) }, begun),
  onEndPractise: route({ mid: uint32(1) }, { ...collected, playrecord: map(5) }),
  onEndCommonPractise: route({ mid: uint32(1) }, { ...collected, commrecord: map(5) }),
  onPlunderOtherStart: route({ uid: uint32(1), pos: uint32(2) }, { record: record(1, FightRecord) }),
  // `curHp` is what the defender has left; 0 when beaten.
  onPlunderOther: route(
    { uid: uint32(1), pos: uint32(2), curHp: uint32(3) },
    // 1: the halo is out.
    { ...PracticeRobber.fields, status: uint32(31) },
  ),
  onPlunderComm: route({ room: uint32(1), pos: uint32(2), curHp: uint32(3) }, PracticeRobber.fields),
  onPlunderCommStart: route({ room: uint32(1), pos: uint32(2) }, { record: record(1, FightRecord) }),
  onPlayerPractise: route({ uid: uint32(1) }, OtherPractice.fields),
  // 0 takes the look off display.
  onSetShowMount: route({ mount: uint32(1) }),
  onCommonPractise: route({}, { roomInfo: list(1, PracticeEntry) }),
  onCommonPractiseToRoom: route({ roomId: uint32(1) }, PracticeRoom.fields),
  onManagerInfo: route({}, { open: uint32(1), limit: uint32(2), rate: uint32(3) }),
  // `limit`: 0 all visitors pay, 1 the guild, 2 friends, 3 friends of the guild.
  onManagerSet: route({ open: uint32(1), limit: uint32(2), rate: uint32(3) }),
  onDefaultDecoChange: route({ id: uint32(1) }, { id: uint32(1), lastid: uint32(2) }),
  // `pos` 0 removes the decoration; `x` and `y` count from the middle of its area.
  onDecoChange: route(
    { pos: uint32(1), id: uint32(2), x: int32(3), y: int32(4) },
    { id: uint32(1), pos: uint32(2), x: int32(3), y: int32(4) },
  ),
  onDecoUpgrade: route({ id: uint32(1) }, { costList: list(1, ItemChange), id: uint32(2), star: uint32(3) }),
  onFriendPractiseList: route({}, { list: list(1, PracticeEntry) }),
  onOtherPractiseList: route({}, found),
  // `opt` 1 keeps the room in the list, 2 takes it out.
  onCollectPractise: route({ uid: uint32(1), opt: uint32(2) }),
  onFlushPractiseList: route({}, found),
  onReqHelp: route({ uid: uint32(1), mid: uint32(2) }),
  // What it has earned so far, what it has found, and what it earns in a minute.
  onReqPractiseReward: route(
    { uid: uint32(1), mid: uint32(2) },
    { award: list(1, ItemChange), randomaward: list(2, ItemChange), minAward: list(3, uint32) },
  ),
  onReqPractiseMountInfo: route({ uid: uint32(1), mid: uint32(2) }, { info: record(1, PraticePointVo) }),
  onEventLog: route({}, log),
  onFightLog: route({}, log),
  onDetailFightRead: route({ targetId: uint32(1), dtMill: uint32(2) }, { record: record(1, FightRecord) }),
  // Seconds that each halo has practised today.
  onGetMountTime: route({}, { mountRecord: map(1) }),
  getDebuffInfo: route({}, PracticeRobber.fields),
});
