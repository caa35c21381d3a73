import { feature } from '#state/feature';
import { BagData } from './bag-data';

export default feature({
  player: { bag: BagData },
});
