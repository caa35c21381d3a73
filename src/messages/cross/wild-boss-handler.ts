/*
 * Declares the messages of a boss fight, from listing bosses and entering, through blows at the
 * boss or another player, to reviving and leaving. Boss life is an `integer` because that kind
 * carries whole numbers beyond 32 bits, where `uint32` wraps. Routes declared without reply fields
 * name no data to return.
 */
import { integer, list, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { FightRecord } from '#messages/records/fight-record';
import { ItemChange } from '#messages/records/item-change';
import { WildBossEntry, WildBossLogEntry, WildBossPlayer } from '#messages/records/wild-boss';

export const wildBossHandler = handler('cross.wildBossHandler', {
  // `layer` lists the layers wanted.
  getList: route({ layer: list(1, uint32) }, { list: list(1, WildBossEntry) }),
  enter: route(
    { id: uint32(1), type: uint32(2) },
    { players: list(1, WildBossPlayer), bossLife: integer(2), bossLifeTot: integer(3) },
  ),
  // What the blow deals comes to all by `onWildBossFight`.
  fightBoss: route(),
  fightPlayer: route({ targetId: uint32(1) }, { record: record(1, FightRecord) }),
  fightPlayerRecord: route({ targetId: uint32(1) }),
  getLog: route({}, { list: list(1, WildBossLogEntry) }),
  revive: route({}, { consumeItems: list(1, ItemChange) }),
  quit: route(),
});
