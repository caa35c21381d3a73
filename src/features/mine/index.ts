import { feature } from '#state/feature';
import { Functions } from '#state/public-def/functions';

export default feature({
  inPark: { [Functions.MINE]: { prefab: 'view/mine/park_entry', at: [225, 60] } },
});
