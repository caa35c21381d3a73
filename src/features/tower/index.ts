// A tower to be climbed floor by floor. On the screen: 永恒之塔.

import { feature } from '#state/feature';
import { Functions } from '#state/public-def/functions';
import { hasNextFloor, isSeenToday } from './floors';

export default feature({
  opens: { [Functions.TOWER]: 'view/home/copy/copy_pata/copy_pata_view' },
  // Once a day: the tower costs nothing.
  dots: { [Functions.TOWER]: () => hasNextFloor() && !isSeenToday() },
});
