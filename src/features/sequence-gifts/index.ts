// Gifts of which each opens the next. On the screen: 顺序礼包; in messages: orderGift.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { SequenceGiftData } from './sequence-gift-data';

/**
 * Connects the gifts' data with the game's events. The groups are checked again after the daily
 * clear and on a return. Under goods, typeId is the gift's id that the order carried, so paid
 * gifts end in the same take as claimed ones.
 */
export default feature({
  player: { sequenceGiftData: SequenceGiftData },
  opens: { [Functions.SEQUENCE_GIFTS]: 'activitySequenceView' },
  entrances: {
    [Functions.SEQUENCE_GIFTS]: { isShown: () => playerData.sequenceGiftData.isShowEntrance() },
  },
  dots: { [Functions.SEQUENCE_GIFTS]: () => playerData.sequenceGiftData.getAllGroupGiftRedPoint() },
  pushes: { onDailyClear: () => playerData.sequenceGiftData.checkGiftGroupInfo() },
  goods: { [rechargeType.orderGift]: ({ typeId }) => playerData.sequenceGiftData.take(typeId) },
  returned: () => playerData.sequenceGiftData.checkGiftGroupInfo(),
});
