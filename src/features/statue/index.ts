import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { HomePrayApi } from './home-pray-api';
import { StatueData } from './statue-data';
import { SysStatue } from './sys-statue';

const { openid_200001: HOME_PARK, openid_200013: PRAYERS } = FunctionOpenId;

const hasPrayer = () => playerData.statueData.getPrayRed();

export default feature({
  player: { statueData: StatueData },
  tables: { sysStatue: SysStatue },
  requests: { homePrayApi: HomePrayApi },
  dots: {
    [PRAYERS]: hasPrayer,
    [HOME_PARK]: () => hasPrayer() || playerData.statueData.getUpgradeRed(),
  },
  returned({ homePrayNewInfo }) {
    playerData.statueData = new StatueData(homePrayNewInfo);
    overallEventTarget.emit('statueRedChange');
  },
});
