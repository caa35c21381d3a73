// Rewards for starting the game from the host's own places. On the screen: 侧边栏奖励, 桌面奖励; in messages: ttLogin.

import { host } from '#host/current';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { inHostWords } from './host-words';
import { StartPlace } from './start-place';
import { SysSevenSign } from './sys-seven-sign';
import { TikTokData } from './tik-tok-data';

/** Some hosts let players start the game from places of their own. */
const hasPlaces = () =>
  host.kind !== 'browser' && (host.kind !== 'bytedance' || host.programs?.openScene !== undefined);

const hasReward = (place: StartPlace) => () => playerData.tiktokData.checkTikTokDestopRewardRed(place);

export default feature({
  player: { tiktokData: TikTokData },
  tables: { sysSevenSign: SysSevenSign },
  dots: {
    [Functions.SIDE_BAR]: hasReward(StartPlace.sideBar),
    [Functions.DESKTOP]: hasReward(StartPlace.desktop),
  },
  opens: {
    [Functions.SIDE_BAR]: 'activityTikTokSideView',
    [Functions.DESKTOP]: 'activityTikTokDesktopView',
  },
  entrances: {
    [Functions.SIDE_BAR]: {
      isShown: () => hasPlaces() && !playerData.tiktokData.sideFinish(),
      title: () => inHostWords('侧边栏奖励'),
    },
    [Functions.DESKTOP]: { isShown: () => hasPlaces() && !playerData.tiktokData.deskTopFinish() },
  },
  atHome: { hostRewards: () => playerData.tiktokData.getTikTokLoginInfo() },
  returned: () => playerData.tiktokData.getTikTokLoginInfo(),
});
