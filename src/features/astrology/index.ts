// An activity: planets draw the prizes. On the screen: 占星.

import { hasFreeGift } from '#features/activities/gifts';
import { fetchRecord } from '#features/activities/records';
import { noDraws, type PrizeDrawRecord } from '#features/prize-draws/rows';
import { canClaim } from '#features/prize-draws/rules';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { readStarTables, starTablesOf } from './star-lookup';

/**
 * Merged into the shared interface, this gives the record its type wherever it is asked for by
 * this activity mode.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.WANXIANG_ZHANXING]: PrizeDrawRecord;
  }
}

export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.WANXIANG_ZHANXING]: {
      page: 'view/activity/activity_wanxiang_astrology/activity_wanxiang_astrology',
      blank: noDraws,
      begin: fetchRecord,
      // Red if a single stone is left, a milestone can be claimed or a gift is free. Having no
      // record yields undefined, which is kept apart from the plain false for a record without a
      // star row.
      isRed({ actId }, record) {
        if (!record) return undefined;
        // The rows depend on the record's areaDay, so the record has to be there first.
        const { star, milestones } = starTablesOf(actId, record);
        if (!star) return false;
        return (
          playerData.bag.getAmount(star.cost) > 0 ||
          milestones.some(row => canClaim(record, row)) ||
          hasFreeGift(star.gift, record.giftpack)
        );
      },
      tables: readStarTables,
    },
  },
});
