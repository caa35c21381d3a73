import { feature } from '#state/feature';
import { Functions } from '#state/public-def/functions';

export default feature({
  inPark: { [Functions.STUDY]: { prefab: 'view/study/park_entry', at: [0, 205] } },
});
