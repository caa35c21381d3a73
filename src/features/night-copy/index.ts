import { hasTicket } from '#features/copies/copy-data';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { FunctionOpenId } from '#state/public-def/functions';

export default feature({
  dots: {
    [FunctionOpenId.openid_300010]: () =>
      hasTicket(FubenType.yyfx) || playerData.copyData.getCopyYyfxAddTicket().free > 0,
  },
});
