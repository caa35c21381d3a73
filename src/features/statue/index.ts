// A statue to which the player prays for attributes. On the screen: 圣像; in messages: homePray.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { HomePrayApi } from './home-pray-api';
import { StatueData } from './statue-data';
import { SysStatue } from './sys-statue';

export default feature({
  player: { statueData: StatueData },
  tables: { sysStatue: SysStatue },
  requests: { homePrayApi: HomePrayApi },
  dots: {
    [Functions.STATUE]: () =>
      playerData.statueData.getPrayRed() || (playerData.statueData.getUpgradeRed() && 'up'),
  },
  inPark: { [Functions.STATUE]: { prefab: 'view/statue/park_entry', at: [-235, -190] } },
  returned({ homePrayNewInfo }) {
    playerData.statueData = new StatueData(homePrayNewInfo);
    overallEventTarget.emit('statueRedChange');
  },
});
