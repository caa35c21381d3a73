// Tasks and gifts for the first days. On the screen: 成长之路; in messages: kaifu.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';
import { fetchGrowth, noteGift, noteTasks } from './progress';
import { sideButtons } from './side-buttons';
import { SysOpenActivity } from './sys-open-activity';
import { checkGrowthPathRedPoint, LAST_DAY } from './week';

declare module '#state/player-data' {
  interface PlayerData {
    checkGrowthPathRedPoint(): { kaifuFlag: boolean; giftFlag: boolean };
  }
}

declare module '#state/event-payloads' {
  interface EventPayloads {
    ActivityGrowthClosed: [];
    ActivityGrowthRefreshGifts: [];
    ActivityGrowthRefreshReddot: [];
    ActivityGrowthRefreshTasks: [];
  }
}

/**
 * Day 14 still counts, and from day 15 on both entrances are gone. The side buttons go by the last
 * day found in the task table instead.
 */
const isShown = () => getServerOpenDay() <= LAST_DAY;

export default feature({
  lends: { checkGrowthPathRedPoint },
  tables: { sysOpenActivity: SysOpenActivity },
  opens: {
    [Functions.GROWTH_PATH]: 'activityGrowthPathKaiFu',
    [Functions.GROWTH_GIFTS]: 'activityGrowthPathGift',
  },
  entrances: { [Functions.GROWTH_PATH]: { isShown }, [Functions.GROWTH_GIFTS]: { isShown } },
  sideButtons,
  dots: {
    // Both dots run the same check and take one half of its result each, so the week and its end
    // are judged alike for tasks and gifts.
    [Functions.GROWTH_PATH]: () => checkGrowthPathRedPoint().kaifuFlag,
    [Functions.GROWTH_GIFTS]: () => checkGrowthPathRedPoint().giftFlag,
  },
  goods: { [rechargeType.kaifuGift]: ({ typeId }) => noteGift(typeId) },
  pushes: {
    // The status may hold tasks from elsewhere; `noteTasks` skips ids without a row on the path.
    onTaskUpdate: ({ taskStatus }) => noteTasks(taskStatus),
    // With a new day come new tasks.
    onDailyClear: () => {
      // Nobody waits for the answer. One that holds neither tasks nor gifts changes nothing.
      if (isShown() && sysData.sysFuncOpen.IsOpenFunction(Functions.GROWTH_PATH)) void fetchGrowth();
    },
  },
  // The login has brought the records anew.
  returned() {
    // `as const` keeps the three words as literal types, so each composed name is checked against
    // the events declared above.
    for (const event of ['Tasks', 'Gifts', 'Reddot'] as const)
      overallEventTarget.emit(`ActivityGrowthRefresh${event}`);
  },
});
