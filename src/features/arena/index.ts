// Players against players of the own servers, and a lottery for what that brings. On the screen: 竞技场; in messages: arena.

import { gameApi, replyOf } from '#startup/game-api';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { ArenaApi } from './arena-api';
import { ArenaData } from './arena-data';
import { SysArena } from './sys-arena';

export default feature({
  player: { arenaData: ArenaData },
  tables: { sysArena: SysArena },
  requests: { arenaApi: ArenaApi },
  opens: { [Functions.ARENA]: 'view/arena/arena_view' },
  dots: {
    [Functions.ARENA]: () =>
      playerData.arenaData.getArenaRed() || playerData.arenaData.getTreasureBoxLotteryRed(),
  },
  hubModes: {
    [FbId.jjc]: {
      tries: () => ({
        left: playerData.bag.getAmount(ItemIdStatic.ItemIdArena),
        of: playerData.arenaData.maxTickets,
      }),
      rewards: () => sysData.sysArena.arenaData.challengeAward,
      async news() {
        const first = replyOf(await gameApi.arenaApi.getlist(1, 2))?.toplist?.[0]?.showInfo;
        return first && { text: `榜首：${first.name}`, first };
      },
    },
  },
  atHome: { [Functions.ARENA]: () => playerData.arenaData.getArenaTreasureBoxData() },
  // A draw whose answer was lost has been made.
  returned: () => playerData.arenaData.getArenaTreasureBoxData(),
});
