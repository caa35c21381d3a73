/*
 * Brings cards, war orders, funds and sign funds into the one shape that a row can draw without
 * knowing their kinds. Texts, time and red point are worked out when the offer is made, so a
 * change in the player's data shows only after a new one is made. Only cards may carry `take` or a
 * price; the others just lead to their own screens.
 */
import { openAlone } from '#features/activities/screen/agg-activity-container-view';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import type { OpenedView } from '#state/ports';
import type { ItemPair } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { openView } from '#state/tables/function-screens';
import { getSecond, getTimeDayString } from '#state/utils';
import type { ActivityRechargeData } from '../activity-recharge-data';
import { dailyRewards } from '../cards/card-rules';
import { type CardRecord, cardState, cardTime, PrivilegeCardState } from '../cards/card-state';
import type { CardRow, FundRow, WarOrderRow } from '../rows';

/** Something that the player can buy or take, as the lists of recharge gifts show it. */
export interface Offer {
  name: string;
  picture: string;
  note: string;
  time: string;
  /** The best that it brings. */
  reward?: ItemPair;
  /** Of what is still to be bought, the price row. */
  price?: number;
  /** On the button, or in its place while `isDone`. */
  caption: string;
  isDone?: boolean;
  isRed: boolean;
  open(): void;
  /** In place of `open` while something waits that can be taken at once. */
  take?(taken: Parameters<ActivityRechargeData['requestGetDayGift']>[0]): void;
}

const { DAY_REWARD } = PRIVILEGE_CARD_ID;
const { NO_BUY, BUY, GET_REWARD } = PrivilegeCardState;

export function cardOffer(row: CardRow, record: CardRecord): Offer {
  const data = playerData.activityRechargeData;
  const state = cardState(row, record);
  // Only the `DAY_REWARD` card has the free gift, and it may wait even while the card is not
  // bought.
  const hasGift = row.id === DAY_REWARD && data.getPrivilegeDayFreeRed();
  const isWaiting = hasGift || state === BUY;
  // For the reward, the free gift comes first while it waits, then the first daily reward, then
  // the first of those that come with the purchase.
  const offer: Offer = {
    name: row.name,
    picture: row.picture,
    time: cardTime(row, record),
    note: hasGift ? '每日免费礼包' : row.desc[0]!.split('&')[0]!,
    reward: (hasGift ? row.freeRewards : undefined)?.[0] ?? dailyRewards(row)[0] ?? row.openRewards[0],
    caption: isWaiting ? '领取' : state === GET_REWARD ? '已领取' : '生效中',
    isRed: isWaiting,
    isDone: !isWaiting && state !== NO_BUY,
    open: () => data.openCardView(undefined, row, record ?? undefined),
  };
  // The gift goes before the card's own reward, and before the price. An unbought `DAY_REWARD`
  // card with its gift waiting thus gets `take` and no price; once the gift is taken, the next
  // offer has the price and no `take`.
  if (hasGift) offer.take = taken => data.requestGetDayGift(taken);
  else if (isWaiting) offer.take = taken => data.requestCardDayReward(row.id, taken);
  else if (state === NO_BUY) offer.price = row.price;
  return offer;
}

/** Until the activity ends. */
function timeOf(actId: number): string {
  const end = playerData.activityData.activityTimeMap.get(actId) ?? 0;
  // Never below zero: an end of 1000 gives 60 seconds at 940 and 0 at 1100. An activity without a
  // known end counts as ended at 0.
  return `剩余${getTimeDayString(Math.max(0, end - getSecond()))}`;
}

interface FilledById extends OpenedView {
  init(id: number): unknown;
}

/**
 * Gives back a function, so nothing opens until the click; the view gets its id through `init`.
 */
const openById = (path: string, id: number) => () => openView<FilledById>(path, view => void view.init(id));

/**
 * The time goes by the id of the activity, while the red point and the screen go by the id of the
 * war order itself.
 */
export const warOrderOffer = (row: WarOrderRow): Offer => ({
  name: row.name1,
  picture: 'big/crossed-swords',
  note: '完成任务，升级领奖',
  time: timeOf(sysData.sysActRechargeGift.getWarOrderActId(row.id)),
  reward: row.openRewards1[0],
  caption: '前往',
  isRed: playerData.activityRechargeData.checkWarOrderRed(row.id),
  open: openById(DRD.viewObject.activityWarOrder, row.id),
});

export function fundOffer({ id, name1, desc, banner, openRewards1 }: FundRow): Offer {
  // The columns are text, hence the comparison with '2' and the conversions: ['2', '5', '100']
  // shows 100 of item 5. Other kinds fall back to the first opening reward, or to none.
  const [kind, itemId, amount] = banner;
  return {
    name: name1,
    picture: 'big/money-bag',
    note: desc[0] ?? '',
    time: '',
    reward: kind === '2' ? [Number(itemId), Number(amount)] : openRewards1?.[0],
    caption: '前往',
    isRed: playerData.activityRechargeData.checkFundRed(id),
    open: openById(DRD.viewObject.activityFund, id),
  };
}

export function signFundOffer(actId: number): Offer {
  // An activity without a configuration gives an empty name and group 0 instead of failing.
  const { name = '', clientData = [] } = sysData.sysActivity.activityConfigs.get(actId) ?? {};
  // The row shows the reward of the last day in the table's order; a group without days shows
  // none.
  const days = sysData.sysLoginRecharge.getLoginRechargeGiftRefByGroup(clientData[0] ?? 0);
  return {
    name,
    picture: 'big/calendar',
    note: '一次购买，每日领奖',
    time: timeOf(actId),
    reward: days.at(-1)?.reward[0],
    caption: '前往',
    isRed: playerData.activityRechargeData.checkSignFundRed(actId),
    open: () => openAlone(actId),
  };
}
