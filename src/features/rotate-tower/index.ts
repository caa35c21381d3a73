import { triesText } from '#features/copies/hub/tries-text';
import { tellRed } from '#state/dots';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { FunctionOpenId } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { RotateTowerData } from './rotate-tower-data';
import { SysRotateTower } from './sys-rotate-tower';

export default feature({
  player: { rotateTowerData: RotateTowerData },
  tables: { sysRotateTower: SysRotateTower },
  hubModes: { [FbId.huanjing]: { progress: () => triesText(playerData.rotateTowerData.left) } },
  dots: { [FunctionOpenId.openid_300009]: () => playerData.rotateTowerData.checkRotateTowerClgRed() },
  // The answer to a fight may have been lost.
  returned() {
    const { rotateTowerData } = playerData;
    if (rotateTowerData.rotateTowerInfo)
      void rotateTowerData.fetch().then(() => tellRed(RedPointType.rotateTower));
  },
});
