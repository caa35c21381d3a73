import { uint32, uint64 } from '#messages/fields';
import { handler, route } from '#messages/handler';

/** The abyss copy. */
export const areaCopyHandler = handler('area.areaCopyHandler', {
  bossCopyShowInfo: route(),
  bossCopyToplist: route(),
  bossCopyDamageList: route({ startPos: uint32(1), endPos: uint32(2) }),
  bossCopyRankDamage: route({ nextRank: uint32(1), damage: uint64(2) }),
  bossCopyFightEnd: route({ damage: uint64(1) }),
  bossCopyGetBox: route({ pos: uint32(1) }),
  wildBossSubscribe: route({ id: uint32(1), isCancel: uint32(2) }),
});
