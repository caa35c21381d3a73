import { feature } from '#state/feature';
import { FbId } from '#state/public-def/copies';
import { FunctionOpenId } from '#state/public-def/functions';
import { clearedFloors, hasNextFloor, isSeenToday } from './floors';

export default feature({
  hubModes: { [FbId.tower]: { progress: () => `第${clearedFloors()}层` } },
  // Once a day: the tower costs nothing.
  dots: { [FunctionOpenId.openid_300101]: () => hasNextFloor() && !isSeenToday() },
});
