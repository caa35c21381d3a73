// An activity: great rewards lie under a board of cells. On the screen: 秘境寻宝.

import { fetchRecord } from '#features/activities/records';
import { hasFreeGoods, readMallTables } from '#features/exchange-mall/goods';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ItemIdStatic } from '#state/public-def/items';
import { readHuntTables } from './hunt-tables';
import type { HuntRecord } from './rows';

/**
 * Ties the mode to HuntRecord for the type checker only; nothing of it runs.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.TREASURE_HUNT]: HuntRecord;
  }
}

export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.TREASURE_HUNT]: {
      page: 'view/activity/activity_searchgod/activity_search_view',
      // A function, so that each call makes new nested objects and no two records share them.
      blank: () => ({ areaDay: 0, rewardInfo: {}, getReward: {}, giftpack: {} }),
      begin: fetchRecord,
      // Without a record only the coins count, as the free goods are looked up from the record.
      isRed: ({ actId }, record) =>
        playerData.bag.getAmount(ItemIdStatic.ItemTreasureHuntCoin) > 0 ||
        (record && hasFreeGoods(actId, record)),
      // Both sets of getters end up in one object; if a name occurred in both, the one of the mall
      // would win.
      tables: configuration => ({ ...readHuntTables(configuration), ...readMallTables(configuration) }),
    },
  },
});
