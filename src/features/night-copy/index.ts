// A copy with buffs to choose from. On the screen: 永夜副本.

import { freeTickets, hasTicket } from '#features/copies/copy-data';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FbId, FubenType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { viewManage } from '#ui/views/view-manage';

/**
 * Ties the night copy to its function: how it opens, when its dot shows, and the note about free
 * tickets in the hub.
 */
export default feature({
  opens: {
    [Functions.NIGHT_COPY]: () =>
      viewManage.open('view/home/copy/copy_yyfx/copy_yyfx_view', view => view.init()),
  },
  dots: {
    // A free ticket still to be fetched lights the dot too, even with none in the bag.
    [Functions.NIGHT_COPY]: () =>
      hasTicket(FubenType.yyfx) || playerData.copyData.getCopyYyfxAddTicket().free > 0,
  },
  hubModes: { [FbId.yyfx]: { note: () => freeTickets(playerData.copyData.getCopyYyfxAddTicket()) } },
});
