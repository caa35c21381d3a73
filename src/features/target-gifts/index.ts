// An activity: gifts for targets, and a shop of dreams. On the screen: 梦想好礼.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ActivityDressData } from './activity-dress-data';
import { SysActivityDreams } from './sys-activity-dreams';

export default feature({
  player: { actDressData: ActivityDressData },
  tables: { sysActDreams: SysActivityDreams },
  activities: {
    [ACTIVITY_MODE_TYPE.TARGET_GIFT]: {
      view: 'view/activityDreamsView',
      button: { hasCountdown: true },
      // With dayreward at 0 the gift of the day counts as never taken, so a new record starts with
      // a dot.
      blank: () => ({ dayreward: 0, taskList: [], giftList: [], buyGifts: {} }),
      begin: ({ actId }) => playerData.actDressData.setCurActId(actId),
      // The record is checked first, as getRed would take a missing one for an untaken gift. It
      // reads curActId, which begin sets.
      isRed: (_, record) => record && playerData.actDressData.getRed(),
    },
  },
});
