import { int32, integer, list, map, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { EquipRecord } from '#messages/records/equipment';
import { FishCollection, FishInfo } from '#messages/records/fish';
import { ItemChange } from '#messages/records/item-change';
import { KeyedCondition } from '#messages/records/player-info';

export const playerHandler = handler('connector.playerHandler', {
  taskFinish: route({ taskId: uint32(1) }, { taskStatus: map(1, int32), rewards: list(2, ItemChange) }),
  taskData: route(
    {},
    { taskStatus: map(1, int32), taskConditions: map(2, integer), task2Conditions: list(3, KeyedCondition) },
  ),
  useItem: route(
    { itemId: uint32(1), amount: uint32(2), choiceItemId: uint32(3) },
    { consumes: list(1, ItemChange), rewards: list(2, ItemChange) },
  ),
  tranferItem: route(
    { itemId: uint32(1), amount: uint32(2) },
    { consumes: list(1, ItemChange), rewards: list(2, ItemChange) },
  ),
  // `cycleTimeType` names the timer by its cycle counter.
  useSpeedUpItem: route(
    { cycleTimeType: uint32(1), amount: uint32(2) },
    { newTime: uint32(1), consumeItems: list(2, ItemChange) },
  ),
  adSpeedUp: route({ cycleTimeType: uint32(1) }, { newTime: uint32(1) }),
  getCycleRefresh: route({}, { cycleRefresh: map(1, integer) }),
  modifyName: route(
    { sName: string(1) },
    { consumeItems: list(1, ItemChange), rewards: list(2, ItemChange) },
  ),
  modifySex: route({ sex: uint32(1) }, { consumeItems: list(1, ItemChange) }),
  // A head id, as text.
  modifyHead: route({ head: string(1) }),
  titleUpgrade: route(
    {},
    {
      newLv: uint32(1),
      newExp: integer(2),
      taskStatus: map(3, int32),
      rewards: list(4, ItemChange),
      equipDrops: list(5, EquipRecord),
    },
  ),
  dailyItemGet: route({}, { rewards: list(1, ItemChange) }),
  copyItemRefresh: route({}, { allEd: map(1), rewards: list(2, ItemChange) }),
  // `hadGet` holds the claimed ids joined by commas.
  getInviteInfo: route({}, { amount: uint32(1), hadGet: string(2) }),
  getInviteReward: route({ rewardId: uint32(1) }, { rewards: list(1, ItemChange) }),
  // `type` is the guide, `id` the step reached in it.
  guideSetData: route({ type: uint32(1), id: uint32(2) }),
  // `id` holds every finished id, joined by commas.
  systemForecastGet: route({ id: string(1) }, { rewards: list(1, ItemChange) }),
  shareFinish: route({}, { rewards: list(1, ItemChange) }),
  // `errorMsg` of a refusal tells why.
  rewardCodeUse: route({ code: string(1) }, { rewards: list(1, ItemChange) }),
  onInviteDetail: route(),
  onWatchAD: route({ type: uint32(1) }),
  // `code` is the address of the host's avatar picture.
  onSendHeadDetail: route({ code: string(1) }),
  // The first item is the experience left; its `newAmountEx` is the new level.
  onLevelUp: route({}, { items: list(1, ItemChange) }),
  lvRewardInfo: route({}, { gets: string(1) }),
  lvRewardGet: route({ id: uint32(1) }, { rewards: list(1, ItemChange) }),
  itemRechargeUseRecord: route({}, { record: map(1, integer) }),
  // 1 stands for the side bar, 2 for the desktop, 0 for any other launch.
  ttLoginInfo: route(
    { loginType: uint32(1) },
    { reward_1: string(1), reward_2: string(2), day_1: uint32(3), day_2: uint32(4) },
  ),
  ttLoginReward: route({ loginType: uint32(1), day: uint32(2) }, { rewards: list(1, ItemChange) }),
  getFishingData: route(
    {},
    {
      dayFreeFishing: uint32(1),
      fisingEndTime: uint32(2),
      preUseFishCount: uint32(3),
      preUseFishPlusCount: uint32(4),
      dayFishingBuy: uint32(5),
      adSave: uint32(6),
      dayAutoFishingTime: uint32(7),
    },
  ),
  // `dayAutoFishingTime` is the end of the grant, in server seconds.
  saveFishingCustomData: route({ adSave: uint32(1), dayAutoFishingTime: uint32(2) }),
  addFishingTime: route(
    { preUsed: uint32(1) },
    {
      dayFreeFishing: uint32(1),
      fisingEndTime: uint32(2),
      preUseFishCount: uint32(3),
      consumeItems: list(4, ItemChange),
    },
  ),
  buyFishingItem: route(
    { count: uint32(1) },
    { consumeItems: list(1, ItemChange), rewards: list(2, ItemChange) },
  ),
  addFishPlusTime: route({}, { consumeItems: list(1, ItemChange) }),
  getFishPackage: route({}, { fishPackage: list(1, FishInfo) }),
  getFishCollection: route({}, { fishCollectionList: list(1, FishCollection) }),
  activeFishCollection: route({ fishType: uint32(1) }, { rewards: list(1, ItemChange) }),
  sellFishList: route({ fishInfoList: list(1, FishInfo) }, { rewards: list(1, ItemChange) }),
  getRechargeInfo: route({}, { day: uint32(1), list: list(2, uint32) }),
  getRechargeReward: route({ day: uint32(1) }, { rewards: list(1, ItemChange) }),
  // `gets` holds the taken slots joined by commas, 0 for the grand prize.
  arenaLotteryInfo: route({}, { timeId: uint32(1), select: uint32(2), gets: string(3) }),
  // Prizes count from 1.
  arenaLotterySelect: route({ select: uint32(1) }),
  arenaLotteryGet: route(
    {},
    { getIndex: uint32(1), rewards: list(2, ItemChange), consumes: list(3, ItemChange) },
  ),
});
