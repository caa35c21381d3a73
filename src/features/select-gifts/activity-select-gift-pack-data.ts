import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { activityRecord } from '#state/activities';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils/rewards';

declare module '#state/player-data' {
  interface PlayerData {
    selectGiftPackData: ActivitySelectGiftPackData;
  }
}

declare module '#state/event-payloads' {
  interface EventPayloads {
    ActivityAlchemyBtnRedPoint: [actId: number];
  }
}

/** Gift packs that the player composes. The shop sells them and counts what he has bought. */
export class ActivitySelectGiftPackData {
  /** The activity whose page was shown last. */
  actId = 0;

  async requestInfo(actId: number): Promise<object | null> {
    return (await gameApi.activityApi.requestActivityData(actId)) ?? null;
  }

  /** `selectRewards` is the JSON text of the choices. */
  async requestActivityOption(
    actId: number,
    opt: number,
    shopId = 0,
    selectRewards = '',
  ): Promise<object | null> {
    const content = { opt, shopId: shopId || undefined, selectRewards: selectRewards || undefined };
    const reply = await gameApi.activityApi.requestActivityOption(actId, JSON.stringify(content));
    if (!reply) return null;
    const { data, consumeItems = [], reward = [] } = reply as Result;
    if (data) playerData.actAlchemyData[actId] = data;
    if (consumeItems.length > 0) void playerData.bag.resultData(consumeItems);
    if (reward.length > 0) {
      void playerData.bag.resultData(reward);
      showCommonReward(reward);
    }
    overallEventTarget.emit('ActivityAlchemyBtnRedPoint', actId);
    return reply;
  }

  getBuyNum(shopId: number): number {
    const record = activityRecord(ACTIVITY_MODE_TYPE.AUTO_SELECT_GIFT, this.actId);
    return playerData.shop.getBuyLimit(shopId) || (record?.buyGifts[shopId] ?? 0);
  }

  /** A pack for nothing waits. */
  getRed(): boolean {
    const packs = sysData.sysShop.findByTypeShopRef(_ShopType.SELECT);
    return this.actId !== 0 && packs.some(({ id, amount }) => amount <= 0 && this.getBuyNum(id) === 0);
  }
}

interface Result {
  data?: object;
  consumeItems?: ItemChange[];
  reward?: ItemChange[];
}
