import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { checkGrowthPathRedPoint } from '#state/player/offers';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { noteGift, noteTasks } from './progress';
import { SysOpenActivity } from './sys-open-activity';

export default feature({
  tables: { sysOpenActivity: SysOpenActivity },
  dots: {
    [Functions.GROWTH_PATH]: () => checkGrowthPathRedPoint().kaifuFlag,
    [Functions.GROWTH_GIFTS]: () => checkGrowthPathRedPoint().giftFlag,
  },
  goods: { [rechargeType.kaifuGift]: ({ typeId }) => noteGift(typeId) },
  pushes: { onTaskUpdate: ({ taskStatus }) => noteTasks(taskStatus) },
  // The login has brought the records anew.
  returned() {
    for (const event of ['Tasks', 'Gifts', 'Reddot'] as const)
      overallEventTarget.emit(`ActivityGrowthRefresh${event}`);
  },
});
