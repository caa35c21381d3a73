import { feature } from '#state/feature';
import { Functions } from '#state/public-def/functions';

export default feature({
  inPark: { [Functions.PRACTICE]: { prefab: 'view/practice/park_entry', at: [232, -190] } },
});
