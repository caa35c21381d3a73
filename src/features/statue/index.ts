// A statue to which the player prays for attributes. On the screen: 圣像; in messages: homePray.

import { addToSysHome } from '#features/home-park/sys-home';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { HomePrayApi } from './home-pray-api';
import { StatueData } from './statue-data';
import { StatueDots } from './statue-dots';
import { SysStatue } from './sys-statue';

declare module '#state/event-payloads' {
  // Empty tuples: both events carry no data, so listeners read the new state from the holder.
  interface EventPayloads {
    statueLevelUp: [];
    statueRedChange: [];
  }
}

// Runs when the module is loaded, apart from the feature object below.
addToSysHome(StatueDots);

export default feature({
  player: { statueData: StatueData },
  tables: { sysStatue: SysStatue },
  requests: { homePrayApi: HomePrayApi },
  opens: {
    // Without a page the first one opens, index 0; Number also accepts a page given as text.
    [Functions.STATUE]: page =>
      viewManage.open('view/statue/statue_view', view => view.initOpenInd(Number(page ?? 0))),
  },
  dots: {
    [Functions.STATUE]: () => sysData.sysHome.checkStatueCondition(),
  },
  inPark: { [Functions.STATUE]: { prefab: 'view/statue/park_entry', at: [-235, -190] } },
  // Puts a fresh holder in place of the old one, so a reference kept from before goes stale. The
  // event follows the assignment, or listeners would still read the old lines.
  returned({ homePrayNewInfo }) {
    playerData.statueData = new StatueData(homePrayNewInfo);
    overallEventTarget.emit('statueRedChange');
  },
});
