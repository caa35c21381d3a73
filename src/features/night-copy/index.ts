import { hasTicket } from '#features/copies/copy-data';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';

export default feature({
  dots: {
    [Functions.NIGHT_COPY]: () =>
      hasTicket(FubenType.yyfx) || playerData.copyData.getCopyYyfxAddTicket().free > 0,
  },
});
