// The valley from which the player goes to his manor, his mine and all else that is at home. On the screen: 家园.

import { hasDot } from '#state/dots';
import { feature } from '#state/feature';
import { Functions } from '#state/public-def/functions';
import { placesInPark } from '#state/slots/park';
import { sysData } from '#state/sys-data';
import { SysHome } from './sys-home';

export default feature({
  tables: { sysHome: SysHome },
  dots: {
    [Functions.HOME_PARK]: () =>
      [...placesInPark().keys()].some(id => sysData.sysFuncOpen.IsOpenFunction(id) && hasDot(id)),
  },
});
