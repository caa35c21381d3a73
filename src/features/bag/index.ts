// What the player owns. On the screen: 背包.

import { gameApi } from '#startup/game-api';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { BagData } from './bag-data';

/**
 * The dot and the hooks reach the bag through playerData only when they run, so none of them holds
 * on to an older BagData.
 */
export default feature({
  player: { bag: BagData },
  dots: { [Functions.BAG]: () => playerData.bag.redHasNewBagItem() },
  atHome: {
    bag() {
      playerData.bag.initBagItemState();
      playerData.bag.initBagType13();
    },
  },
  returned: ({ bagItems }) => playerData.bag.replaceAll(bagItems, gameApi.hasLostTap),
});
