import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { StartPlace } from './start-place';
import { SysSevenSign } from './sys-seven-sign';
import { TikTokData } from './tik-tok-data';

const { openid_100009: SIDE_BAR, openid_100010: DESKTOP } = FunctionOpenId;

const hasReward = (place: StartPlace) => () => playerData.tiktokData.checkTikTokDestopRewardRed(place);

export default feature({
  player: { tiktokData: TikTokData },
  tables: { sysSevenSign: SysSevenSign },
  dots: { [SIDE_BAR]: hasReward(StartPlace.sideBar), [DESKTOP]: hasReward(StartPlace.desktop) },
  opens: {
    [SIDE_BAR]: () => void sysData.sysFuncOpen.goHomeEnter3View(SIDE_BAR),
    [DESKTOP]: () => void sysData.sysFuncOpen.goHomeEnter3View(DESKTOP),
  },
  returned: () => void playerData.tiktokData.getTikTokLoginInfo(),
});
