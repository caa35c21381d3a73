import { cardState, PrivilegeCardState } from '#features/recharge/cards/card-state';
import { hasActivityDot } from '#state/activities';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { FishingStoreType } from './names';
import { BookType } from './rows';

const cards = [PRIVILEGE_CARD_ID.AUTO_FISHING_TRY_CARD, PRIVILEGE_CARD_ID.AUTO_FISHING_CARD];

const isOpen = () => sysData.sysFuncOpen.IsOpenFunction(Functions.FISHING);

/** All fish of a kind are caught, and its reward is still there. What the book no longer lists can't be claimed. */
export const hasBookReward = (type: BookType): boolean =>
  sysData.sysFishing.getShownFishBooks(type).some(({ id }) => playerData.fishingData.canComplete(id));

/** What waits for the player at the pond, always as things stand now. */
export class FishingHelper {
  /** He has come by an invitation, and is not shown around until he leaves. */
  skipGuide4Chat = false;

  readonly redPoint = {
    get rpBook(): boolean {
      return isOpen() && Object.values(BookType).some(hasBookReward);
    },
    get rpEvent(): boolean {
      return isOpen() && playerData.fishingData.fishEvent.some(({ isRead }) => !isRead);
    },
    /** Something free. */
    get rpStore(): boolean {
      const rows = sysData.sysShop.findByTypeShopRef(FishingStoreType);
      return (
        isOpen() && rows.some(row => row.amount <= 0 && playerData.shop.getBuyLimit(row.id) < row.quotaNumber)
      );
    },
    /** The rewards of today wait on a card. */
    get rpCard(): boolean {
      const { sysActRechargeGift } = sysData;
      return (
        isOpen() &&
        cards.some(id => {
          const row = sysActRechargeGift.powerCardConfDic.get(id);
          const card = playerData.activityRechargeData.getCardInfo(id);
          return !!row && cardState(row, card) === PrivilegeCardState.BUY;
        })
      );
    },
    get rpActivity(): boolean {
      const event = playerData.fishingData.getFishingActivity();
      return isOpen() && !!event && hasActivityDot(event);
    },
    /** A free ticket of today. */
    get rpTicketBuyTime(): boolean {
      const { serverData, freeTicketMax, isInFishingTime } = playerData.fishingData;
      return isOpen() && isInFishingTime && (serverData.dayFreeFishing ?? freeTicketMax) < freeTicketMax;
    },
    get rpAll(): boolean {
      const { rpBook, rpEvent, rpStore, rpCard, rpActivity, rpTicketBuyTime } = this;
      return rpBook || rpEvent || rpStore || rpCard || rpActivity || rpTicketBuyTime;
    },
  };

  readonly redPointTeam = {
    /** Somebody wants to come along. */
    get rpAll(): boolean {
      return playerData.teamData.getApply(CommonTeamType.CrossFishPlay).length > 0;
    },
  };

  /** Whoever shows them looks again. */
  updateRedPoint(): void {
    tellRed(RedPointType.fishing);
  }
}
