import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';

export const stageHandler = handler('connector.stageHandler', {
  enter: route(),
  enterBoss: route(),
  fightEnd: route({ monsterId: uint32(1), autoSell: uint32(2) }, { dropItems: list(1, ItemChange) }),
  getGuajiReward: route({ iType: uint32(1) }, { rewards: list(1, ItemChange) }),
  checkGuajiReward: route(
    {},
    {
      begindt: uint32(1),
      invite: uint32(2),
      ad: uint32(3),
      pay: uint32(4),
      fixedReward: list(5, ItemChange),
      randomReward: list(6, ItemChange),
    },
  ),
  getAdReward: route({}, { rewards: list(1, ItemChange) }),
  // Nothing but the status when nothing was earned; `totalTime` in seconds.
  getOfflineReward: route(
    {},
    {
      begindt: uint32(1),
      invite: uint32(2),
      ad: uint32(3),
      pay: uint32(4),
      fixedReward: list(5, ItemChange),
      randomReward: list(6, ItemChange),
      totalTime: uint32(7),
    },
  ),
  // Speed-up of the idle income: 1 free, 2 by month card, 3 bought, 4 bought beyond the usual number.
  getTypeReward: route(
    { iType: uint32(1) },
    { reward: list(1, ItemChange), consumeItems: list(2, ItemChange), adCode: uint32(3), adCount: uint32(4) },
  ),
});
