import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { LevelWelfareData } from './level-welfare-data';
import { SysLevelWelfare } from './sys-level-welfare';

const { level_welfare: LEVEL_WELFARE } = FunctionOpenId;

export default feature({
  player: { levelWelfareData: LevelWelfareData },
  tables: { sysLevelWelfare: SysLevelWelfare },
  dots: { [LEVEL_WELFARE]: () => playerData.levelWelfareData.checkLevelWelfareRed() },
  opens: { [LEVEL_WELFARE]: () => void sysData.sysFuncOpen.goHomeEnter3View(LEVEL_WELFARE) },
  returned: () => void playerData.levelWelfareData.updateLevelWelfInfo(),
});
