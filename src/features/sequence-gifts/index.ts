import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { SequenceGiftData } from './sequence-gift-data';

export default feature({
  player: { sequenceGiftData: SequenceGiftData },
  dots: { [Functions.SEQUENCE_GIFTS]: () => playerData.sequenceGiftData.getAllGroupGiftRedPoint() },
  goods: { [rechargeType.orderGift]: ({ typeId }) => playerData.sequenceGiftData.take(typeId) },
  returned: () => playerData.sequenceGiftData.checkGiftGroupInfo(),
});
