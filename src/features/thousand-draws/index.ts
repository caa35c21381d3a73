// An activity: a thousand draws for passing stages. On the screen: 闯关千抽.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ActivityThousandData } from './activity-thousand-data';
import type { ThousandRecord } from './rows';
import { SysActivityThousand } from './sys-activity-thousand';

declare module '#state/activities' {
  interface ActivityRecords {
    /**
     * Gives requests for this mode and recordCame the type of their record.
     */
    [ACTIVITY_MODE_TYPE.THOUSANDLOTTERY]: ThousandRecord;
  }
}

export default feature({
  player: { actThousand: ActivityThousandData },
  tables: { sysActThousand: SysActivityThousand },
  activities: {
    [ACTIVITY_MODE_TYPE.THOUSANDLOTTERY]: {
      view: 'view/activityThousandView',
      button: { isFixed: true },
      // Without lotteryData, take sets the round to 0, and getRed stays false.
      blank: () => ({ buyrecord: {}, rewardrecord: [] }),
      begin({ actId }) {
        // Set first, because the request reads the id from there.
        playerData.actThousand.actId = actId;
        return playerData.actThousand.initRequestThousandInfo();
      },
      // The reply to a play brings only count and round; the won places come with this record.
      recordCame: (_, record) => playerData.actThousand.take(record),
      // Also lights for a playable wheel, which tellRed leaves out.
      isRed: () => playerData.actThousand.getRedTurn(),
      ignoresFlag: true,
    },
  },
});
