import { int32, list, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { MessageType } from '#messages/message-type';
import { ItemChange } from '#messages/records/item-change';

const ChangePosition = new MessageType('ChangePosition', { id: uint32(1), pos: uint32(2) });
const CostItemInfo = new MessageType('CostItemInfo', { id: uint32(1), num: uint32(2) });

/** Tactical fairies, with the run in progress saved by the server. */
export const tacticalHandler = handler('connector.tacticalHandler', {
  // By cell: -1 closed, 0 open, else the fairy on it.
  saveMapper: route({ mapper: list(1, int32) }),
  loadMapper: route({}, { mapper: list(1, int32) }),
  // `value` has one JSON text for each `key`.
  saveKeyValue: route({ key: list(1, string), value: list(2, string) }),
  // "" for a text that is not there.
  loadKeyValue: route({ key: list(1, string) }, { value: list(1, string) }),
  clearKeyValue: route({ key: list(1, string) }),
  basicCopyInfo: route(
    {},
    { copyLevel: uint32(1), copyWave: uint32(2), waveIndex: uint32(3), dayPass: uint32(4) },
  ),
  fightList: route({}, { fightList: list(1, ChangePosition) }),
  // `pos` counts from 0.
  fightListChanged: route({ changePositions: list(1, ChangePosition) }),
  // `forWhat`: 200 new fairies, 201 new terms, 202 all terms, 203 revive.
  costItems: route({ forWhat: uint32(1), costItemList: list(2, CostItemInfo) }),
  waveThrough: route({ copyLevel: uint32(1), wave: uint32(2) }),
  finalResult: route({ copyLevel: uint32(1) }, { copyLevel: uint32(1), dayPass: uint32(2) }),
  waveReward: route({}, { waveIndex: uint32(1), rewards: list(2, ItemChange) }),
});
