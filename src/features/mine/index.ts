// A shaft that the player digs deeper, cell by cell. On the screen: 矿洞; in messages: homeRes.

import { addToSysHome } from '#features/home-park/sys-home';
import { gameApi } from '#startup/game-api';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { MineCardAtHome } from './card-at-home';
import { HomeApi } from './home-api';
import { HomeData } from './home-data';
import { MineDots, requestMineData } from './mine-state';

addToSysHome(MineDots);

/** The first pickaxes come when the mine opens, and no answer brings them. */
async function begin(): Promise<void> {
  await requestMineData();
  const { homeData } = playerData;
  if (homeData && !homeData.isFull && !homeData.sMineData.time) gameApi.catchUp();
}

export default feature({
  player: { homeData: HomeData },
  requests: { homeApi: HomeApi },
  dots: {
    [Functions.MINE]: () => sysData.sysHome.getMineRedPoint() || sysData.sysHome.getPrivilegeRedPoint(),
  },
  inPark: { [Functions.MINE]: { prefab: 'view/mine/park_entry', at: [225, 60] } },
  atHome: { [Functions.MINE]: begin },
  onHome: [MineCardAtHome],
  returned() {
    // The login has brought all pickaxes that had been made until then.
    Object.assign(playerData.homeData?.sMineData ?? {}, { time: 0 });
    return sysData.sysFuncOpen.IsOpenFunction(Functions.MINE) ? requestMineData() : undefined;
  },
});
