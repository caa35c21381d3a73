// An activity: gifts whose content the player chooses. On the screen: 自选礼包.

import type { GiftCounts } from '#features/activities/gift-rules';
import { fetchRecord } from '#features/activities/records';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ActivitySelectGiftPackData } from './activity-select-gift-pack-data';

/**
 * Types the record of this activity: buyGifts holds counts by shop id, and getBuyNum falls back on
 * it when the shop itself has counted nothing.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.AUTO_SELECT_GIFT]: { buyGifts: GiftCounts };
  }
}

export default feature({
  player: { selectGiftPackData: ActivitySelectGiftPackData },
  activities: {
    [ACTIVITY_MODE_TYPE.AUTO_SELECT_GIFT]: {
      page: DRD.viewObject.activitySelectGift,
      // Each call makes a new object. A pack that is not in the empty map counts as bought 0
      // times.
      blank: () => ({ buyGifts: {} }),
      begin: fetchRecord,
      // Until its page has been seen, the server's flag counts.
      isRed: () => (playerData.selectGiftPackData.actId ? playerData.selectGiftPackData.getRed() : undefined),
      // Both lookups go by the rows' id: the first takes that of a shop row, the second that of a
      // pool of rewards. An unknown id gives undefined.
      tables: ({ selectGiftRef, selectGiftRewardRef }) => ({
        findSelectGiftRefById: shopId => selectGiftRef.find(({ id }) => id === shopId),
        findSelectGiftRewardRefById: pool => selectGiftRewardRef.find(({ id }) => id === pool),
      }),
    },
  },
});
