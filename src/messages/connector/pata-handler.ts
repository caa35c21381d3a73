import { integer, list, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { FightRecord } from '#messages/records/fight-record';
import { ItemChange } from '#messages/records/item-change';

/** The rotate tower. */
export const pataHandler = handler('connector.pataHandler', {
  // The period, in server seconds, with its boss; the player's best damage and his rank, 0 for none.
  onPataInfo: route(
    {},
    {
      area: uint32(1),
      type: uint32(2),
      diff: uint32(3),
      begin: uint32(4),
      end: uint32(5),
      selfRank: uint32(6),
      hurt: integer(7),
      got: uint32(8),
    },
  ),
  onPataFight: route(
    {},
    {
      record: record(1, FightRecord),
      award: list(2, ItemChange),
      hurt: integer(3),
      diff: uint32(4),
      selfRank: uint32(5),
    },
  ),
});
