/*
 * Fills the practice views with made-up data, so that each can be shown without a server. The
 * default export maps view paths to functions that call prepare, and some then hand the view its
 * own arguments. prepare replaces the requests of praticeApi with fixed answers and puts the same
 * kind of data into playerData, so what a view reads and what it asks for fit together.
 */
import { answering, beGreat, own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { PraticeDressView } from '#features/practice/decorations/pratice-dress-view';
import type { PraticeIncomView } from '#features/practice/income/pratice-incom-view';
import type { PraticeRoomList } from '#features/practice/lists/pratice-room-list';
import type { PraticeCostView } from '#features/practice/room/pratice-cost-view';
import type { PraticeView } from '#features/practice/room/pratice-view';
import type { PraticeZhenView } from '#features/practice/room/pratice-zhen-view';
import {
  OtherPractice,
  type OwnPractice,
  type PracticeEntry,
  type PraticePointVo,
} from '#messages/records/practice';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { getSecond } from '#state/utils';
import { PracticeEvent } from '../events';

const { ItemIdPratice, ItemIdPraticeQiyu, ItemIdMountExp } = ItemIdStatic;

/**
 * Builds a point whose looks vary with pos: pos 1 gives roleType 11 and curHp 80, pos 2 gives 21
 * and 60, pos 4 gives 11 and 100. The time lies 5000 seconds back for each pos. Fields in more are
 * spread last and so win over these.
 */
const point = (
  pos: number,
  mid: number,
  pid: number,
  name: string,
  more: PraticePointVo = {},
): PraticePointVo => ({
  pos,
  mid,
  pid,
  name,
  head: '3',
  roleType: 1 + 10 * (pos % 3),
  fight: 1_234_567,
  gname: '星辰公会',
  curHp: 100 - 20 * (pos % 4),
  totalHp: 100,
  master: playerData.getPlayerId(),
  time: getSecond() - 5000 * pos,
  ...more,
});

/**
 * A function and not a constant, since the times and the player's id are read at each call.
 */
const points = (): PraticePointVo[] => [
  point(1, 104, playerData.getPlayerId(), '旅人'),
  point(2, 106, 24_011, '追风少年', { helpuid: playerData.getPlayerId(), hname: '旅人', hfight: 23_456 }),
  point(4, 103, playerData.getPlayerId(), '旅人', { time: getSecond() - 40_000 }),
];

const room = (): OwnPractice => ({
  mount: 105,
  myRoom: points(),
  ndeco: ['scene/stage_4', 'scene/pad_2', 'scene/rack_3', 'scene/arch_4'],
  buff: [15, 10, 8],
  deco: [
    { id: 57, star: 3, pos: 1, x: -80, y: 70 },
    { id: 51, star: 2, pos: 1, x: 80, y: -70 },
    { id: 53, star: 1, pos: 2, x: 0, y: 0 },
    { id: 13, star: 4, pos: 1 },
  ],
});

/**
 * Has to run before a view gets its data, because the entries below read playerData and points
 * that belong to the same player.
 */
function prepare(): void {
  beGreat();
  own({ [ItemIdPratice]: 12_345, [ItemIdPraticeQiyu]: 24 });
  // The walk test ends its guided first practice with this same value.
  playerData.guideData[20] = 2;
  const { praticeApi } = gameApi;
  // Leaves pos 1 and 4, so myMount holds the halos 104 and 103 and not that of the guest at pos 2.
  const mine = points().filter(({ pid }) => pid === playerData.getPlayerId());
  const myMount = mine.map(({ mid, pid, time, curHp, totalHp }) => ({
    mid,
    pid,
    time,
    curHp,
    totalHp,
    hp: curHp,
  }));
  const self = { ...room(), myMount, debuff: 2, playrecord: { 2: getSecond() - 600 } };
  // The request answers with the very object that is stored in the next step, so asking again
  // changes nothing on the screen.
  praticeApi.requestPractiseInfo = answering(self) as never;
  playerData.pratice.setPraticeData(self);
  playerData.pratice.showOwn();
  praticeApi.onReqPratiseMountTime = answering({ mountRecord: { 101: 7200 } }) as never;
  praticeApi.requestPratiseManager = answering({ open: 1, limit: 2, rate: 8 }) as never;
  praticeApi.onReqPractiseReward = answering({
    award: [
      { itemId: ItemIdPratice, amount: 1208 },
      { itemId: ItemIdMountExp, amount: 151 },
    ],
    randomaward: [{ itemId: ItemIdPraticeQiyu, amount: 3 }],
    minAward: [8, 1],
  }) as never;
  const entry = (id: number, name: string, num: number): PracticeEntry => ({
    id,
    name,
    num,
    lv: 30 + id,
    head: '3',
    buff: [10, 5, 5],
  });
  const list = [entry(1, '追风少年', 4), entry(2, '青柠', 2), entry(3, '雷霆老王', 0)];
  const found = { list, colist: [entry(4, '深夜鲸鱼', 1)], time: getSecond() - 100 };
  praticeApi.requestFindAndKeepList = answering(found) as never;
  const { out, held, won } = PracticeEvent;
  // One entry for each kind of event, 5000, 10000 and 15000 seconds old.
  const log = [out, held, won].map((event, i) => ({
    event,
    name: '追风少年',
    mid: 104,
    num: 120,
    time: getSecond() - 5000 * (i + 1),
    dtMill: i,
  }));
  praticeApi.onFightLog = answering({ log }) as never;
}

export default {
  'view/practiceView': (_view: PraticeView) => prepare(),
  'view/practice/array_view': (view: PraticeZhenView) => {
    prepare();
    view.initVo(3);
  },
  'view/practice/rooms_view': (_view: PraticeRoomList) => prepare(),
  'view/practice/log_view': prepare,
  'view/practice/manager_view': prepare,
  'view/practice/shop_view': prepare,
  'view/practice/dress_view': (view: PraticeDressView) => {
    prepare();
    view.page_idx = 4;
  },
  'view/praticeCostView': (view: PraticeCostView) => {
    prepare();
    const other = { ...room(), uid: 24_011, name: '清晨狐狸', rate: 10 };
    playerData.pratice.otherPraticeData = OtherPractice.complete(other) as never;
    view.initData(104, 3);
  },
  'view/praticeIncomeView': (view: PraticeIncomView) => {
    prepare();
    // Index 1 is the point at pos 2, where another player practises with the player as helper.
    view.initData(1, points()[1]!);
  },
} satisfies Samples;
