// An activity: draws from a board of treasures. On the screen: 玲珑宝藏.

import { hasFreeGift } from '#features/activities/gifts';
import { fetchRecord } from '#features/activities/records';
import { noDraws, type PrizeDrawRecord } from '#features/prize-draws/rows';
import { canClaim } from '#features/prize-draws/rules';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { SysLinglongTreasure } from './sys-linglong-treasure';

/**
 * Merges into the shared interface, so that whoever asks for the record of this activity gets it
 * typed as a draw record.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.EXQUISITE_TREASURE]: PrizeDrawRecord;
  }
}

export default feature({
  tables: { sysLinglongTreasure: SysLinglongTreasure },
  activities: {
    [ACTIVITY_MODE_TYPE.EXQUISITE_TREASURE]: {
      page: 'view/activity/activity_exquisite_treasure/activity_exquisite_treasure',
      blank: noDraws,
      begin: fetchRecord,
      isRed({ actId }, record) {
        // Without a record nothing can be said yet, which is a different answer from false.
        if (!record) return undefined;
        const { sysActivity, sysLinglongTreasure: tables } = sysData;
        // The first entry of the client data is the activity's group in the tables. Where it is
        // missing the group is 0, and a group without rows gives empty lists below instead of an
        // error.
        const [group = 0] = sysActivity.activityConfigs.get(actId)?.clientData ?? [];
        // One reason is enough: a coin to draw with, a milestone to claim, or a free gift.
        return (
          playerData.bag.getAmount(ItemIdStatic.ItemExquisiteConin) > 0 ||
          (tables.getLinglongTreasureRewardByGroup(group) ?? []).some(row => canClaim(record, row)) ||
          hasFreeGift(tables.getLinglongTreasureShopByGroup(group)?.gift ?? [], record.giftpack)
        );
      },
    },
  },
});
