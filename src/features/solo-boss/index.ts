// Bosses for those who fight alone, one after the other. On the screen: 个人首领.

import { openBossHub } from '#features/wild-boss/hub/open-hub';
import { WildBossViewType } from '#features/wild-boss/hub/wild-boss-view-type';
import { tellRed } from '#state/dots';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { isSoloBossWaiting } from './rungs';

/** All of them can be beaten again. */
function renew(): void {
  playerData.soloBossUseTimes = {};
  tellRed(RedPointType.wildBoss);
}

export default feature({
  dots: {
    [Functions.SOLO_BOSSES]: () =>
      sysData.sysFuncOpen.IsOpenFunction(Functions.SOLO_BOSSES) && isSoloBossWaiting(),
  },
  opens: { [Functions.SOLO_BOSSES]: () => openBossHub(0, WildBossViewType.SOLO) },
  pushes: { onDailyClear: renew },
});
