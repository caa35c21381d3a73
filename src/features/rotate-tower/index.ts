// A tower with another boss in each period. On the screen: 幻境; in messages: pata.

import { openDungeonView } from '#features/copies/hub/dungeon-view';
import { triesText } from '#features/copies/hub/tries-text';
import { gameApi } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { CopyPos, FbId } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { viewManage } from '#ui/views/view-manage';
import { RotateTowerData } from './rotate-tower-data';
import { SysRotateTower } from './sys-rotate-tower';

/**
 * Asks the server anew at each opening, so a period that has changed since is noticed. Without an
 * answer nothing opens and the old info stays.
 */
async function openRotateTower(): Promise<void> {
  const info = await gameApi.copyApi.onPataInfo();
  if (!info) return;
  const { rotateTowerData } = playerData;
  // Must come before the check, as `isSettling` reads `begin` from the stored info.
  rotateTowerData.rotateTowerInfo = info;
  if (rotateTowerData.isSettling) viewManage.showTips('在结算期间，五分钟后可进行挑战');
  else openDungeonView(CopyPos.rotateTower);
}

/**
 * Registers the player's data, the tables, the line of tries in the hub, the red point and the way
 * in. The entries are functions, so tries and dot are worked out from the state at the time of
 * asking.
 */
export default feature({
  player: { rotateTowerData: RotateTowerData },
  tables: { sysRotateTower: SysRotateTower },
  hubModes: { [FbId.huanjing]: { progress: () => triesText(playerData.rotateTowerData.left) } },
  dots: { [Functions.ROTATE_TOWER]: () => playerData.rotateTowerData.checkRotateTowerClgRed() },
  opens: { [Functions.ROTATE_TOWER]: () => void openRotateTower() },
  // The answer to a fight may have been lost.
  async returned() {
    const { rotateTowerData } = playerData;
    // Whoever has not fetched anything yet has nothing here that could be out of date.
    if (!rotateTowerData.rotateTowerInfo) return;
    await rotateTowerData.fetch();
    // Comes after the fetch, so that the dot is judged by the new period.
    tellRed(RedPointType.rotateTower);
  },
});
