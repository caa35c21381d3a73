import { showPrice } from '#features/shop/goods/price-tag';
import type { ItemChange } from '#messages/records/item-change';
import { CCError } from '#startup/cc-log';
import { MsgCode } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { playerData } from '#state/player-data';
import { rechargeType } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { getRechargeUnit, setSprite, showPropSourceView } from '#state/utils';
import { ActivityEveryDaySVItem1, inOrder } from '#ui/activities/every-day-item';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { limitText } from '#ui/common/shop/shop-rules';
import type { RowList } from '#ui/kit/row-list';
import { confirmByTips } from '#ui/widgets/confirm';
import { watchVideo } from '#ui/widgets/video';
import { type GiftCounts, isFree, isGone } from './gift-rules';
import { takeReward, winByOption } from './records';

/** The advertisement's place. */
const VIDEO = 1401;
const QUESTION = 150_003;

/** Gifts that an activity sells on a page or in a window of its own. */
interface Offers {
  actId: number;
  /** Rows of the shop's table, in their order. */
  gifts: readonly number[];
  counts: GiftCounts;
  /** The activity's operation that buys a gift for items. */
  buyOption: number;
  /** What purchases for money are, if not `shopGift`. */
  kind?: rechargeType;
  /** In place of the usual list of what was in it. */
  show?: (rewards: readonly ItemChange[]) => void;
  /** Prices in money read "6元" in place of "￥6". */
  hasUnit?: boolean;
}

const giftRows = (ids: readonly number[]): ShopRow[] =>
  ids.flatMap(id => sysData.sysShop.findByIdShopRef(id) ?? []);

/** Something can be had for nothing. */
export const hasFreeGift = (ids: readonly number[], counts: GiftCounts): boolean =>
  giftRows(ids).some(row => isFree(row) && !isGone(counts, row));

/** Lists what is sold, with rows such as `activity/activity_everyday/goods_shelf`. */
export function showGifts(list: RowList, offers: Offers): void {
  listGifts(list, offers, limitText, row => take(offers, row));
}

/** The same for who sells in a way of his own. What is gone comes last; `limitOf` tells how often a gift can be had. */
export function listGifts(
  list: RowList,
  { gifts, counts, hasUnit }: Pick<Offers, 'gifts' | 'counts' | 'hasUnit'>,
  limitOf: (row: ShopRow, bought: number) => string,
  tapped: (row: ShopRow) => unknown,
): void {
  const stateOf = (row: ShopRow) => (isGone(counts, row) ? TaskState.claimed : TaskState.claimable);
  list.showRows(inOrder(giftRows(gifts), stateOf), ActivityEveryDaySVItem1, (item, row) => {
    const isForNothing = isFree(row);
    item.setData({
      title: row.name,
      rewards: row.rewards,
      state: stateOf(row),
      tips: isForNothing ? '' : limitOf(row, counts[row.id] ?? 0),
      gone: isForNothing ? '已领取' : row.quotaNumber > 0 ? '已售罄' : '',
      tapped: () => tapped(row),
    });
    item.red.active = isForNothing;
    showPrice(row, item.priceTxt, item.itemSprites);
    if (hasUnit) item.priceTxt.text = item.priceTxt.text.replace(/^￥(.*)/, `$1${getRechargeUnit()}`);
    const hasVideo = isForNothing && row.extra === 1;
    if (hasVideo) void setSprite(item.itemSprites, 'emoji/clapper-board');
    if (hasVideo) item.itemSprites.node.active = true;
  });
}

function take(offers: Offers, row: ShopRow): unknown {
  if (isFree(row)) return takeFree(offers, row);
  if (row.canMoney === 1) return payFor(offers, row);
  if (playerData.bag.getAmount(row.itemId) < row.amount) return showPropSourceView(row.itemId);
  const icon = sysData.sysItem.getItemCfg(row.itemId)?.icon;
  return confirmByTips(QUESTION, () => void buy(offers, row), {
    values: [`<img src='${icon}'/>`, row.amount],
  });
}

function takeFree({ actId, show }: Offers, { id, extra }: ShopRow): unknown {
  const claim = () => takeReward(actId, id, 1, show);
  return extra === 1 ? watchVideo(VIDEO, claim, actId) : claim();
}

/** Buys a gift for money. */
export function payFor(
  { actId, kind = rechargeType.shopGift }: Pick<Offers, 'actId' | 'kind'>,
  { id, name, amount }: ShopRow,
): void {
  const order = { type: kind, typeId: id, typeIdEx: actId };
  payMgr.pay({ ...order, rechargeId: amount, productName: name }, ({ code, msg }) => {
    if (code !== MsgCode.OK) CCError('ActivityEveryDaySVItem1.onRechargeBtnClickCB:', msg);
  });
}

/** Once, however often the player taps. Who has wished not to be asked has no question between two taps. */
const buy = ({ actId, buyOption, show }: Offers, { id }: ShopRow): Promise<unknown> =>
  winByOption(actId, { opt: buyOption, shopId: id }, show);
