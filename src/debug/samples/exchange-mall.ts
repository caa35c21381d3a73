/*
 * Fills the exchange mall from a treasure hunt's record.
 */
import type { ActivityExchangeMall } from '#features/exchange-mall/activity-exchange-mall';
import type { HuntRecord } from '#features/treasure-hunt/rows';
import { playerData } from '#state/player-data';
import { own, runActivity } from '../sample-data';
import type { Samples } from '../samples';

/**
 * One id ties together the running activity, its stored record and the view.
 */
const HUNT = 3_100_001;

export default {
  'view/activity/activity_searchgod/activity_exchange_mall': (view: ActivityExchangeMall) => {
    own({ 112007: 86 });
    runActivity(HUNT);
    const giftpack = { 31001: 1, 31004: 2, 31005: 3 };
    const record: HuntRecord = {
      areaDay: 1,
      floor: 1,
      rewardInfo: {},
      getReward: {},
      clickInfo: [],
      giftpack,
    };
    // Items, running times and record are all in place before init, which gets nothing but the id.
    playerData.actAlchemyData[HUNT] = record;
    view.init(HUNT);
  },
} satisfies Samples;
