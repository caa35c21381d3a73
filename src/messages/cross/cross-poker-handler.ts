import { record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { DuelCard, DuelDetail } from '#messages/records/card-duel';

export const crossPokerHandler = handler('cross.crossPokerHandler', {
  // 1 looks for an opponent, 0 gives up.
  onMatch: route({ actId: uint32(1), status: uint32(2) }),
  onGetPokerDetail: route(
    { actId: uint32(1) },
    {
      // 1 when there is no duel any more.
      end: uint32(1),
      detail: record(2, DuelDetail),
      // Whose hand `selfCard` is.
      cardBelong: uint32(3),
      // When the round ends, and the present time.
      time: uint32(4),
      curServerTime: uint32(5),
      // What has been played in this round.
      otherCard: record(6, DuelCard),
      myCard: uint32(7),
    },
  ),
  onPlayCard: route({ actId: uint32(1), id: uint32(2), round: uint32(3) }),
  onEmotion: route({ actId: uint32(1), id: uint32(2) }),
});
