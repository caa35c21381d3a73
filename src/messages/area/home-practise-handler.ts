import { int32, list, map, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { FightRecord } from '#messages/records/fight-record';
import { ItemChange } from '#messages/records/item-change';
import {
  PracticeDecoration,
  PracticeEntry,
  PracticeNews,
  PracticeRoom,
  PracticeSelf,
  PraticePointVo,
} from '#messages/records/practice';

/** What the player has, and the room that he has changed. */
const changed = { ...PracticeSelf, detail: record(20, PracticeRoom) };

const collected = {
  ...changed,
  award: list(21, ItemChange),
  // The halo's enhancement, to which its experience has gone.
  mid: uint32(22),
  lv: uint32(23),
  exp: uint32(24),
};

const robbed = {
  ...changed,
  // 1: the halo is out.
  status: uint32(21),
  award: list(22, ItemChange),
};

const found = { list: list(1, PracticeEntry), colist: list(2, PracticeEntry), time: uint32(3) };
const log = { log: list(1, PracticeNews) };

/** Halo looks practising in rooms: `uid` is the owner of the room. */
export const homePractiseHandler = handler('area.homePractiseHandler', {
  onPractiseInfo: route({}, changed),
  // `mid` is a halo look, `pos` a practice point from 1: the same in every route.
  onStartMyPractise: route({ mid: uint32(1), pos: uint32(2) }, changed),
  // `mflag` 1: the player pays the master, who guards him in turn.
  onStartOtherPractise: route(
    { uid: uint32(1), mid: uint32(2), pos: uint32(3), mcost: uint32(4), mflag: uint32(5) },
    { ...changed, costList: list(21, ItemChange) },
  ),
  onStartCommonPractise: route({ room: uint32(1), mid: uint32(2), pos: uint32(3) }, changed),
  onEndPractise: route({ mid: uint32(1) }, collected),
  onEndCommonPractise: route({ mid: uint32(1) }, collected),
  onPlunderOtherStart: route({ uid: uint32(1), pos: uint32(2) }, { record: record(1, FightRecord) }),
  // `curHp` is what the defender has left; 0 when beaten.
  onPlunderOther: route({ uid: uint32(1), pos: uint32(2), curHp: uint32(3) }, robbed),
  onPlunderComm: route({ room: uint32(1), pos: uint32(2), curHp: uint32(3) }, robbed),
  onPlunderCommStart: route({ room: uint32(1), pos: uint32(2) }, { record: record(1, FightRecord) }),
  onPlayerPractise: route({ uid: uint32(1) }, { detail: record(1, PracticeRoom) }),
  // 0 takes the look off display.
  onSetShowMount: route({ mount: uint32(1) }, { mount: uint32(1) }),
  onCommonPractise: route({}, { roomInfo: list(1, PracticeEntry) }),
  onCommonPractiseToRoom: route({ roomId: uint32(1) }, { detail: record(1, PracticeRoom) }),
  onManagerInfo: route({}, { open: uint32(1), limit: uint32(2), rate: uint32(3) }),
  // `limit`: 0 all visitors pay, 1 the guild, 2 friends, 3 friends of the guild.
  onManagerSet: route({ open: uint32(1), limit: uint32(2), rate: uint32(3) }),
  onDefaultDecoChange: route({ id: uint32(1) }, { id: uint32(1), lastid: uint32(2), buff: list(3, uint32) }),
  // `pos` 0 removes the decoration; `x` and `y` count from the middle of its area.
  onDecoChange: route(
    { pos: uint32(1), id: uint32(2), x: int32(3), y: int32(4) },
    { ...PracticeDecoration.fields, buff: list(10, uint32) },
  ),
  onDecoUpgrade: route(
    { id: uint32(1) },
    { costList: list(1, ItemChange), id: uint32(2), star: uint32(3), buff: list(4, uint32) },
  ),
  onFriendPractiseList: route({}, { list: list(1, PracticeEntry) }),
  onOtherPractiseList: route({}, found),
  // `opt` 1 keeps the room in the list, 2 takes it out.
  onCollectPractise: route({ uid: uint32(1), opt: uint32(2) }, { collect: list(1, uint32) }),
  onFlushPractiseList: route({}, found),
  onReqHelp: route({ uid: uint32(1), mid: uint32(2) }),
  // What it has earned so far, what it has found, and what it earns in a minute.
  onReqPractiseReward: route(
    { uid: uint32(1), mid: uint32(2) },
    { award: list(1, ItemChange), randomaward: list(2, ItemChange), minAward: list(3, ItemChange) },
  ),
  onReqPractiseMountInfo: route({ uid: uint32(1), mid: uint32(2) }, { info: record(1, PraticePointVo) }),
  onEventLog: route({}, log),
  onFightLog: route({}, log),
  onDetailFightRead: route({ targetId: uint32(1), dtMill: uint32(2) }, { record: record(1, FightRecord) }),
  // Seconds that each halo has practised today.
  onGetMountTime: route({}, { mountRecord: map(1) }),
  getDebuffInfo: route({}, PracticeSelf),
});
