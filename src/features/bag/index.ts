import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { BagData } from './bag-data';

const { openid_230001: BAG } = FunctionOpenId;

export default feature({
  player: { bag: BagData },
  dots: { [BAG]: () => playerData.bag.redHasNewBagItem() },
  returned: ({ bagItems }) => playerData.bag.replaceAll(bagItems),
});
