import { list, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ArenaEntry, ArenaReport, FightScores } from '#messages/records/arena';
import { FightRecord } from '#messages/records/fight-record';
import { ItemChange } from '#messages/records/item-change';

export const arenaHandler = handler('area.arenaHandler', {
  // Places count from 1. `redpoint` is how often the player was attacked since he looked at his fights.
  arenaToplist: route(
    { startPos: uint32(1), endPos: uint32(2) },
    { toplist: list(1, ArenaEntry), selfInfo: record(2, ArenaEntry), redpoint: uint32(3) },
  ),
  arenaEnemyList: route({}, { list: list(1, ArenaEntry), selfInfo: record(2, ArenaEntry) }),
  // `enemyPos` is the place in that list, from 0.
  arenaFight: route(
    { enemyPos: uint32(1), enemyId: uint32(2) },
    {
      record: record(1, FightRecord),
      consumeItems: list(2, ItemChange),
      rewards: list(3, ItemChange),
      ...FightScores,
    },
  ),
  // `winSide` 0 is the left side, 1 the right. The fight has been settled when it began.
  arenaFightEnd: route({ winSide: uint32(1) }),
  arenaGetRecords: route({}, { list: list(1, ArenaReport) }),
  // `dtMill` and `targetId` are the two keys of a shared fight record.
  arenaGetRecordRead: route({ targetId: uint32(1), dtMill: uint32(2) }, { record: record(1, FightRecord) }),
  detailFight: route({ targetId: uint32(1), serverId: uint32(2) }, { record: record(1, FightRecord) }),
  detailFightSave: route({ winSide: uint32(1) }),
  detailFightRead: route({ targetId: uint32(1), dtMill: uint32(2) }, { record: record(1, FightRecord) }),
});
