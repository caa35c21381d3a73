/*
 * Sets up the exchange mall for display with sample data: some currency, a running activity and a
 * record with purchases already counted.
 */
import { own, runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ActivityExchangeMall } from '#features/exchange-mall/activity-exchange-mall';
import type { MallRecord } from '#features/exchange-mall/rows';
import { playerData } from '#state/player-data';

const HUNT = 3_100_001;

export default {
  'view/activity/activity_searchgod/activity_exchange_mall': (view: ActivityExchangeMall) => {
    own({ 112007: 86 });
    runActivity(HUNT);
    const record: MallRecord = { areaDay: 1, giftpack: { 31001: 1, 31004: 2, 31005: 3 } };
    playerData.actAlchemyData[HUNT] = record;
    // Comes last, because init draws at once and lists nothing while the record is missing.
    view.init(HUNT);
  },
} satisfies Samples;
