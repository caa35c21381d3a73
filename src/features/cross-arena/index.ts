// Players and robots of all servers around, in grades and seasons. On the screen: 跨服段位赛; in messages: crossArena.

import { CrossArenaState } from '#features/arena/arena-data';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { CrossArenaClock, fetchSeason } from './clock';
import { openShop } from './shop/open-shop';

/** How often the player can still fight, or why he cannot. */
function tries(): { left: number; of: number } | string {
  const { arenaData } = playerData;
  const { orientationNum, stepEverydayNum } = sysData.sysArena.arenaData;
  const state = arenaData.getCrossArenaType();
  if (state === CrossArenaState.RECESS) return '休赛期';
  if (state === CrossArenaState.MATCH)
    return { left: playerData.bag.getAmount(ItemIdStatic.ItemIdArenaAll), of: stepEverydayNum };
  // While grading, fights are counted instead of tickets: of 10 allowed, 3 fought leave 7. Until
  // the data has come none counts as fought, and the full number is left.
  return { left: orientationNum - (arenaData.crossArenaData?.fight ?? 0), of: orientationNum };
}

export default feature({
  opens: {
    [Functions.CROSS_ARENA](goods) {
      if (goods) openShop();
      else
        viewManage.shortLoad(DRD.viewObject.crossArenaView, view => {
          // Shown without waiting for the server. If the first answer fails to come, init closes
          // the view again, so showing has to come before it.
          view.show();
          void view.init();
        });
    },
  },
  onHome: [CrossArenaClock],
  dots: { [Functions.CROSS_ARENA]: () => playerData.arenaData.getCrossArenaRed() },
  hubModes: {
    [FbId.crossArean]: {
      tries,
      // A function, so that the table is read when somebody asks and not while this module loads.
      rewards: () => sysData.sysArena.arenaData.stepAward,
      async news() {
        const result = await gameApi.arenaApi.crossArenaTopList(1, 2);
        const first = result ? result.data?.list?.[0] : undefined;
        // No answer, an empty list and a first place without a name all end here as no news.
        return first?.name ? { text: `榜首：${first.name}`, first } : undefined;
      },
    },
  },
  atHome: { [Functions.CROSS_ARENA]: fetchSeason },
  returned: fetchSeason,
});
