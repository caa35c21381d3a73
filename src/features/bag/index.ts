import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { BagData } from './bag-data';

export default feature({
  player: { bag: BagData },
  returned: ({ bagItems }) => playerData.bag.replaceAll(bagItems),
});
