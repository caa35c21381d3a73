// Draws of skills and pets. On the screen: 召唤.

import { tellRed } from '#state/dots';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { PET_POOL } from '#ui/home/info/weak-guides';
import { viewManage } from '#ui/views/view-manage';
import { SummonApi } from './summon-api';
import { SummonData } from './summon-data';
import { SKILL_POOL } from './summon-new-view';
import { SysSummon } from './sys-summon';

/**
 * Returns a handler, so the view opens only when that is called. Without a pool, init gets
 * undefined and the view has to settle which one to show.
 */
const openAt = (pool?: number) => () => viewManage.open('view/summon/summon_view', view => view.init(pool));

async function fetchSummons(): Promise<void> {
  // The red dot is announced only after the answer is in, because the checks under `dots` read
  // summonData and would otherwise judge by old counts.
  await playerData.summonData.loginGetSummonInfo();
  tellRed(RedPointType.summonNew);
}

/**
 * Coming home, the daily clear and `returned` all run the same fetch, so counts and red dots are
 * renewed together each time.
 */
export default feature({
  player: { summonData: SummonData },
  tables: { sysSummon: SysSummon },
  requests: { summonApi: SummonApi },
  dots: {
    [Functions.SUMMON]: () => playerData.summonData.checkAllSummonRed(),
    // Looks at the pet pool alone, while the dot of the whole feature asks for all pools.
    [Functions.PET_SUMMON]: () => playerData.summonData.checkSummonRed(PET_POOL),
  },
  opens: {
    [Functions.SUMMON]: openAt(),
    [Functions.SKILL_SUMMON]: openAt(SKILL_POOL),
    [Functions.PET_SUMMON]: openAt(PET_POOL),
  },
  atHome: { summon: fetchSummons },
  pushes: { onDailyClear: () => void fetchSummons() },
  returned: () => fetchSummons(),
});
