// A shaft that the player digs deeper, cell by cell. On the screen: 矿洞; in messages: homeRes.

import { addToSysHome } from '#features/home-park/sys-home';
import { feature } from '#state/feature';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { HomeApi } from './home-api';
import { HomeData } from './home-data';
import { MineDots, requestMineData } from './mine-state';

addToSysHome(MineDots);

const fetch = () => (sysData.sysFuncOpen.IsOpenFunction(Functions.MINE) ? requestMineData() : undefined);

export default feature({
  player: { homeData: HomeData },
  requests: { homeApi: HomeApi },
  dots: {
    [Functions.MINE]: () => sysData.sysHome.getMineRedPoint() || sysData.sysHome.getPrivilegeRedPoint(),
  },
  inPark: { [Functions.MINE]: { prefab: 'view/mine/park_entry', at: [225, 60] } },
  atHome: { [Functions.MINE]: requestMineData },
  returned: fetch,
});
