import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { HomePrayApi } from './home-pray-api';
import { StatueData } from './statue-data';
import { SysStatue } from './sys-statue';

const hasNews = () => playerData.statueData.getPrayRed() || playerData.statueData.getUpgradeRed();

export default feature({
  player: { statueData: StatueData },
  tables: { sysStatue: SysStatue },
  requests: { homePrayApi: HomePrayApi },
  dots: {
    [Functions.STATUE]: hasNews,
    [Functions.HOME_PARK]: hasNews,
  },
  returned({ homePrayNewInfo }) {
    playerData.statueData = new StatueData(homePrayNewInfo);
    overallEventTarget.emit('statueRedChange');
  },
});
