import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

/** `id` is a plot (or a building), `uid` the owner of the manor. */
export const homeManorHandler = handler('area.homeManorHandler', {
  onManorInfo: route(),
  onBuildUpgrade: route({ id: uint32(1) }),
  onSeed: route({ id: uint32(1), sid: uint32(2) }),
  onReap: route({ id: uint32(1) }),
  onExpedite: route({ id: uint32(1), mid: uint32(2), num: uint32(3) }),
  onQuickSeed: route({ sid: uint32(1) }),
  onQuickReap: route(),
  onQuickExpedite: route({ mid: uint32(1) }),
  onAddManure: route(),
  onOtherManorInfo: route({ uid: uint32(1) }),
  onPlunderResource: route({ uid: uint32(1), id: uint32(2) }),
  onFightStart: route({ uid: uint32(1), id: uint32(2) }),
  onFightEnd: route({ uid: uint32(1), id: uint32(2), win: uint32(3) }),
  onFight: route({ uid: uint32(1), id: uint32(2) }),
  onDriveAway: route({ id: uint32(1) }),
  onSeizeBackStart: route({ taruid: uint32(1), uid: uint32(2) }),
  onSeizeBackEnd: route({ taruid: uint32(1), uid: uint32(2), win: uint32(3) }),
  onSeizeBack: route({ taruid: uint32(1), uid: uint32(2) }),
  onReqPlunderAward: route(),
  onManorRecord: route(),
  onFightRecord: route(),
  onFriendManorList: route(),
  onOtherManorList: route(),
  onFlushManorList: route(),
  onDetailFightRead: route({ targetId: uint32(1), dtMill: uint32(2) }),
  onReqHelp: route({ uid: uint32(1), id: uint32(2) }),
});
