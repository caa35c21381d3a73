import { list, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { CrossArenaInfo, CrossArenaScores } from '#messages/records/arena';
import { FightRecord } from '#messages/records/fight-record';
import { ItemChange } from '#messages/records/item-change';
import { RankEntry } from '#messages/records/player-show';
import { ranking } from '#messages/records/ranking';

const settled = { consumeItems: list(2, ItemChange), rewards: list(3, ItemChange) };

export const crossArenaHandler = handler('cross.crossArenaHandler', {
  // `tickets` are those that the player has had for the day.
  getInfo: route(
    { startPos: uint32(1), endPos: uint32(2) },
    { ...CrossArenaInfo, tickets: list(16, ItemChange) },
  ),
  stageInitEnd: route({ isWin: uint32(1) }, { rewards: list(1, ItemChange) }),
  // `targetId` 0 leaves the choice to the server. A fight against a player is settled at once, one against a robot by its end.
  fight: route(
    { targetId: uint32(1) },
    { record: record(1, FightRecord), ...settled, robot: record(4, RankEntry) },
  ),
  // `robotId` only after a fight against a robot.
  fightEnd: route(
    { isWin: uint32(1), robotId: uint32(2) },
    { record: record(1, FightRecord), ...settled, ...CrossArenaScores },
  ),
  join: route(),
  getRecord: route(),
  getToplist: route({ startPos: uint32(1), endPos: uint32(2) }, ranking),
  getRecordRead: route({ targetId: uint32(1), dtMill: uint32(2) }, { record: record(1, FightRecord) }),
});
