// What a player gets once for reaching a level. On the screen: 等级福利; in messages: lvReward.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { LevelWelfareData } from './level-welfare-data';
import { SysLevelWelfare } from './sys-level-welfare';

export default feature({
  player: { levelWelfareData: LevelWelfareData },
  tables: { sysLevelWelfare: SysLevelWelfare },
  dots: { [Functions.LEVEL_WELFARE]: () => playerData.levelWelfareData.checkLevelWelfareRed() },
  entrances: {
    [Functions.LEVEL_WELFARE]: {
      isShown: () => playerData.levelWelfareData.getLevelWefareRewardInfo().lessReward > 0,
    },
  },
  atHome: { levelWelfare: () => playerData.levelWelfareData.updateLevelWelfInfo() },
  returned: () => playerData.levelWelfareData.updateLevelWelfInfo(),
});
