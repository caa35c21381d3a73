import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { LevelWelfareData } from './level-welfare-data';
import { SysLevelWelfare } from './sys-level-welfare';

export default feature({
  player: { levelWelfareData: LevelWelfareData },
  tables: { sysLevelWelfare: SysLevelWelfare },
  dots: { [Functions.LEVEL_WELFARE]: () => playerData.levelWelfareData.checkLevelWelfareRed() },
  opens: {
    [Functions.LEVEL_WELFARE]: () => void sysData.sysFuncOpen.goHomeEnter3View(Functions.LEVEL_WELFARE),
  },
  returned: () => void playerData.levelWelfareData.updateLevelWelfInfo(),
});
