import { askForGift } from '#features/shop/select/ask-for-gift';
import { gameApi } from '#startup/game-api';
import { activityRecord } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';

declare module '#state/player-data' {
  interface PlayerData {
    selectGiftPackData: ActivitySelectGiftPackData;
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
    return askForGift(actId, opt, shopId, selectRewards);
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
