import { list, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { DuelDetail, DuelRound } from '#messages/records/card-duel';
import { ItemChange } from '#messages/records/item-change';

/** The card duel against the computer. */
export const pokerHandler = handler('connector.pokerHandler', {
  onStartAI: route({ actId: uint32(1), type: uint32(2) }, { detail: record(1, DuelDetail) }),
  onPlayCard: route({ actId: uint32(1), id: uint32(2) }, { round: record(1, DuelRound) }),
  onEmotion: route({ actId: uint32(1), id: uint32(2) }),
  // Makes a play out of a ticket.
  onConvertCount: route({ actId: uint32(1), type: uint32(2) }, { consumeItems: list(1, ItemChange) }),
});
