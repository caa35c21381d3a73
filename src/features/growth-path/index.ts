import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { checkGrowthPathRedPoint } from '#state/player/offers';
import { FunctionOpenId } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { noteGift, noteTasks } from './progress';
import { SysOpenActivity } from './sys-open-activity';

const { openid_180001: TASKS, openid_180003: GIFTS } = FunctionOpenId;

export default feature({
  tables: { sysOpenActivity: SysOpenActivity },
  dots: {
    [TASKS]: () => checkGrowthPathRedPoint().kaifuFlag,
    [GIFTS]: () => checkGrowthPathRedPoint().giftFlag,
  },
  goods: { [rechargeType.kaifuGift]: ({ typeId }) => noteGift(typeId) },
  pushes: { onTaskUpdate: ({ taskStatus }) => noteTasks(taskStatus) },
  // The login has brought the records anew.
  returned() {
    for (const event of ['Tasks', 'Gifts', 'Reddot'] as const)
      overallEventTarget.emit(`ActivityGrowthRefresh${event}`);
  },
});
