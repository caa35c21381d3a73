import { record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { FightRecord } from '#messages/records/fight-record';

export const arenaHandler = handler('area.arenaHandler', {
  arenaToplist: route({ startPos: uint32(1), endPos: uint32(2) }),
  arenaEnemyList: route(),
  arenaFight: route({ enemyPos: uint32(1), enemyId: uint32(2) }),
  // `winSide` 0 is the left side, 1 the right.
  arenaFightEnd: route({ winSide: uint32(1) }),
  arenaGetRecords: route(),
  // `dtMill` and `targetId` are the two keys of a shared fight record.
  arenaGetRecordRead: route({ targetId: uint32(1), dtMill: uint32(2) }),
  detailFight: route({ targetId: uint32(1), serverId: uint32(2) }, { record: record(1, FightRecord) }),
  detailFightSave: route({ winSide: uint32(1) }),
  detailFightRead: route({ targetId: uint32(1), dtMill: uint32(2) }, { record: record(1, FightRecord) }),
});
