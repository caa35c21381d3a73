import { feature } from '#state/feature';
import { Functions } from '#state/public-def/functions';
import { hasNextFloor, isSeenToday } from './floors';

export default feature({
  // Once a day: the tower costs nothing.
  dots: { [Functions.TOWER]: () => hasNextFloor() && !isSeenToday() },
});
