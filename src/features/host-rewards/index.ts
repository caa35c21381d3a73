import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { StartPlace } from './start-place';
import { SysSevenSign } from './sys-seven-sign';
import { TikTokData } from './tik-tok-data';

const hasReward = (place: StartPlace) => () => playerData.tiktokData.checkTikTokDestopRewardRed(place);

export default feature({
  player: { tiktokData: TikTokData },
  tables: { sysSevenSign: SysSevenSign },
  dots: {
    [Functions.SIDE_BAR]: hasReward(StartPlace.sideBar),
    [Functions.DESKTOP]: hasReward(StartPlace.desktop),
  },
  opens: {
    [Functions.SIDE_BAR]: () => void sysData.sysFuncOpen.goHomeEnter3View(Functions.SIDE_BAR),
    [Functions.DESKTOP]: () => void sysData.sysFuncOpen.goHomeEnter3View(Functions.DESKTOP),
  },
  returned: () => void playerData.tiktokData.getTikTokLoginInfo(),
});
