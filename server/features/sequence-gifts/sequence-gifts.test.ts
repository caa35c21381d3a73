import { refusesToPayers } from '#server/testing/payer';
import { rechargeType } from '#state/public-def/recharge';

const order = (type: rechargeType, typeId: number) => ({ type, typeId });

refusesToPayers([
  ['a gift behind a closed one', 'connector.shopHandler.orderGiftReward', { id: 104 }],
  ['a gift for money as if it were free', 'connector.shopHandler.orderGiftReward', { id: 102 }],
  ['a locked gift for money', 'connector.shopHandler.rechargeCreate', order(rechargeType.orderGift, 102)],
]);
