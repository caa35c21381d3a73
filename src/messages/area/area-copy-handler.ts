import { integer, list, record, uint32, uint64 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';
import { PlayerShow, RankEntry } from '#messages/records/player-show';

/** The abyss copy. */
export const areaCopyHandler = handler('area.areaCopyHandler', {
  // `bosGets`: claimed boxes, from 1.
  bossCopyShowInfo: route(
    {},
    {
      selfDamage: integer(1),
      selfRank: uint32(2),
      totalDamage: integer(3),
      firstInfo: record(4, PlayerShow),
      enterTimes: uint32(5),
      bosGets: list(6, uint32),
    },
  ),
  // The first three.
  bossCopyToplist: route({}, { list: list(1, RankEntry) }),
  bossCopyDamageList: route(
    { startPos: uint32(1), endPos: uint32(2) },
    { list: list(1, RankEntry), selfRank: uint32(2) },
  ),
  // Who would be next above somebody with that place and damage; rank 0 for nobody.
  bossCopyRankDamage: route(
    { nextRank: uint32(1), damage: uint64(2) },
    { nextRank: uint32(1), nextDamage: integer(2) },
  ),
  bossCopyFightEnd: route({ damage: uint64(1) }, { rewards: list(1, ItemChange), newRank: uint32(2) }),
  bossCopyGetBox: route({ pos: uint32(1) }, { rewards: list(1, ItemChange) }),
  wildBossSubscribe: route({ id: uint32(1), isCancel: uint32(2) }),
});
