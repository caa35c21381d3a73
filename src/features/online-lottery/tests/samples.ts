/*
 * Shows the wheel after three spins, the last one 100 seconds ago, so that any longer cooldown is
 * seen counting down.
 */
import type { Samples } from '#debug/samples';
import type { ActivityOnlineLottery } from '#features/online-lottery/activity-online-lottery';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils/server-time';

export default {
  'view/activityOnlineLottery': (view: ActivityOnlineLottery) => {
    playerData.onlineData = { rewardNum: 3, rewardTime: getSecond() - 100 };
    void view.show();
    view.refresh();
  },
} satisfies Samples;
