// An activity: characters that make words. On the screen: 集字有礼.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { tradesOf } from './activity-exchange-gifts';
import { remindsOf, type TradeRow, type WordsRecord, type WordsRow } from './trades';

/**
 * Only for the types: ties the record of this kind of activity to `WordsRecord`.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.COLLECT_WORD]: WordsRecord;
  }
}

/**
 * Declares the two lookups that `tables` provides below; names and results must agree in both
 * places.
 */
declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric {
    getActivityGenericCollectRefByGroup(group: number): WordsRow | undefined;
    getActivityGenericCollectShopRefById(id: number): TradeRow | undefined;
  }
}

export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.COLLECT_WORD]: {
      page: 'view/activity/activity_everyday/activity_exchange_gifts',
      // No trades made and no reminders turned off, so a new player gets a red point for whatever
      // he can trade.
      blank: () => ({ rewardGets: {}, noRemind: [] }),
      begin: fetchRecord,
      isRed({ actId }, record) {
        // The group is the first value of `clientData`. Without a configuration it is 0, which the
        // table doesn't have, so there are no trades and no red point.
        const [group = 0] = sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];
        return record && remindsOf(tradesOf(group), record, id => playerData.bag.getAmount(id));
      },
      // Missing tables count as empty, so the lookups then return undefined, which `tradesOf` can
      // take.
      tables: ({ activityGenericCollectRef: groups = [], activityGenericCollectShopRef: trades = [] }) => ({
        getActivityGenericCollectRefByGroup: group => groups.find(row => row.group === group),
        getActivityGenericCollectShopRefById: id => trades.find(row => row.id === id),
      }),
    },
  },
});
