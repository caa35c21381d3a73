/*
 * Sets the day's payments to 98 and the record of taken steps to '1' before the page is shown and
 * filled, so it draws from them.
 */
import type { Samples } from '#debug/samples';
import type { TotalRechargeView } from '#features/total-recharge/total-recharge-view';
import { playerData } from '#state/player-data';
import { TaskConditionType } from '#state/public-def/tasks';

export default {
  'view/totalRechargeView': (page: TotalRechargeView) => {
    playerData.role.setTaskConditions({ [TaskConditionType.total_rechargeDaily]: 98 });
    playerData.totalRechargeData.totalRechargeData = { gets: '1' };
    page.show();
    void page.init();
  },
} satisfies Samples;
