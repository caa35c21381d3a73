import { feature } from '#state/feature';
import { FunctionOpenId } from '#state/public-def/functions';
import { hasNextFloor, isSeenToday } from './floors';

export default feature({
  // Once a day: the tower costs nothing.
  dots: { [FunctionOpenId.openid_300101]: () => hasNextFloor() && !isSeenToday() },
});
