// Halos that practise in rooms, and get robbed there. On the screen: 练功房; in messages: homePractise, mount.

import { addToSysHome } from '#features/home-park/sys-home';
import { plainText } from '#state/chat-cards';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { GuideStep, isPast } from './guide-steps';
import { HomePraticeData } from './home-pratice-data';
import { PraticeApi } from './pratice-api';
import { openPractice } from './room/open-practice';
import { SysPractice } from './sys-practice';

declare module '#state/event-payloads' {
  interface EventPayloads {
    PraticeChangeRoom: [];
    /** The player has chosen whether he pays the master of a room. */
    PraticeSecCostAndPro: [];
  }
}

addToSysHome(SysPractice);

const ENTRANCE_TEXT = 13;

/**
 * Serves as the returned hook below; until the function is open it gives undefined and asks for no
 * room.
 */
const requestPratice = () =>
  sysData.sysFuncOpen.IsOpenFunction(Functions.PRACTICE) ? playerData.pratice.goHomeById(true) : undefined;

export default feature({
  player: { pratice: HomePraticeData },
  requests: { praticeApi: PraticeApi },
  pushes: {
    // Tells how an attack on one of the player's halos has ended. With isOut the robber has won:
    // strengthen gets lv and exp from the message, and the tip puts the robber first. Otherwise
    // the halo has held out and strengthen is skipped. The room is renewed either way, but a
    // message without a name shows no tip.
    onPractiseNotify({ name, mid = 0, isOut, lv = 0, exp = 0, rewards = [] }) {
      if (rewards.length > 0) void playerData.bag.resultData(rewards);
      if (isOut) playerData.pratice.strengthen(mid, lv, exp);
      void playerData.pratice.renew();
      const halo = sysData.sysHalo.getHaloAppearanceById(mid)?.name;
      const robber = plainText(name ?? '');
      if (robber) viewManage.showTips(isOut ? `${robber}击败了你的${halo}` : `你的${halo}击退了${robber}`);
    },
    // Loot comes before the renewal: takeLoot in Robberies sets #since to 0 before it returns, so
    // an #askWhatCame still waiting for the log stops there and the result isn't told twice.
    onPractisePlunderEnd(loot) {
      playerData.pratice.takeLoot(loot);
      void playerData.pratice.renew();
    },
  },
  dots: { [Functions.PRACTICE]: () => playerData.pratice.getRed() },
  inPark: {
    [Functions.PRACTICE]: {
      prefab: 'view/practice/park_entry',
      at: [232, -190],
      guideText: () => (isPast(GuideStep.begun) ? undefined : ENTRANCE_TEXT),
    },
  },
  opens: { [Functions.PRACTICE]: openPractice },
  atHome: { [Functions.PRACTICE]: () => playerData.pratice.goHomeById(true) },
  returned: requestPratice,
});
