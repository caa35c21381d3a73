import { list, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { CrossArenaInfo, FightScores } from '#messages/records/arena';
import { FightRecord } from '#messages/records/fight-record';
import { ItemChange } from '#messages/records/item-change';
import { RankEntry } from '#messages/records/player-show';

export const crossArenaHandler = handler('cross.crossArenaHandler', {
  // `tickets` are those that the player has had for the day.
  getInfo: route(
    { startPos: uint32(1), endPos: uint32(2) },
    { ...CrossArenaInfo, tickets: list(16, ItemChange) },
  ),
  stageInitEnd: route({ isWin: uint32(1) }, { rewards: list(1, ItemChange) }),
  // `targetId` 0 leaves the choice to the server. Against a player it has decided the fight, a robot is fought here.
  fight: route({ targetId: uint32(1) }, { record: record(1, FightRecord), robot: record(2, RankEntry) }),
  // What the fight has cost and brought. `robotId` only after a fight against a robot.
  fightEnd: route(
    { isWin: uint32(1), robotId: uint32(2) },
    {
      record: record(1, FightRecord),
      consumeItems: list(2, ItemChange),
      rewards: list(3, ItemChange),
      ...FightScores,
    },
  ),
  join: route(),
  getRecord: route(),
  getToplist: route({ startPos: uint32(1), endPos: uint32(2) }, { list: list(1, RankEntry) }),
  getRecordRead: route({ targetId: uint32(1), dtMill: uint32(2) }, { record: record(1, FightRecord) }),
});
