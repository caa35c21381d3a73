// An activity: rings of prizes around a grand one. On the screen: 炼金台.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { poolOf, readAlchemyTables } from './alchemy-lookup';
import type { AlchemyRecord } from './rows';

/**
 * Gives `activityRecord` its type for this activity, so the page and the dialog need no cast.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.ALCHEMY_TABLE]: AlchemyRecord;
  }
}

export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.ALCHEMY_TABLE]: {
      page: 'view/activity/activity_everyday/activity_alchemy_table',
      blank: () => ({ areaDay: 0, round: 0, round_ids: [], select_rewards: [], select_reward_ids: [] }),
      begin: fetchRecord,
      // Red when the bag can pay for one draw in the present ring: in the second ring, at 2 coins
      // a draw, 1 coin is not enough. Without a record or a table row, `item` is undefined and the
      // answer is false.
      isRed({ actId }, record) {
        const [item, amount] = (record && poolOf(actId, record, record.round)?.cost) ?? [];
        return item !== undefined && playerData.bag.getAmount(item) >= amount!;
      },
      tables: readAlchemyTables,
    },
  },
});
