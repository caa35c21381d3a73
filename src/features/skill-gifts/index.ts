// An activity: a skill jumps up some levels. On the screen: 技能直升.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import {
  checkActivityDirectUpgradeGiftDayAllGiftRed,
  checkActivityDirectUpgradeGiftDayGiftRed,
  checkActivityDirectUpgradeGiftSelectSkillRed,
  saveActivityDirectUpgradeGiftDayGiftRedData,
} from './gifts';

/**
 * Both the type and the object lent to the shop data come from this one constant, so they can't
 * drift apart.
 */
const ofShop = {
  checkActivityDirectUpgradeGiftDayAllGiftRed,
  checkActivityDirectUpgradeGiftDayGiftRed,
  checkActivityDirectUpgradeGiftSelectSkillRed,
  saveActivityDirectUpgradeGiftDayGiftRedData,
};

type OfShop = typeof ofShop;
/**
 * Lets views call these functions on playerData.shop with their types known.
 */
declare module '#features/shop/shop-data' {
  interface ShopData extends OfShop {}
}

export default feature({
  lends: { shop: ofShop },
  activities: {
    [ACTIVITY_MODE_TYPE.SKILL_GIFT]: {
      view: 'view/activityDirectUpgradeGiftView',
      button: { hasCountdown: true, opensOnce: true },
      // A choice of 0 has to be stated: the check for the dot looks for exactly 0.
      blank: () => ({ choise: 0, buyDays: [] }),
      begin: fetchRecord,
      // Before the choice the first check lights the dot, afterwards only unseen gifts do.
      isRed: ({ actId }) =>
        checkActivityDirectUpgradeGiftSelectSkillRed(actId) ||
        checkActivityDirectUpgradeGiftDayAllGiftRed(actId),
    },
  },
});
