import { host } from '#host/current';
import { playerData } from '#state/player-data';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { checkMultiTaskTwoCondition } from '#state/tables/task-conditions';
import type { ShopRow } from './shop-row';

const PERMANENT = 4;

/** `picture` of goods that their rewards show. */
export const NO_PICTURE = '0';

/** What the limit is called, by `quota`. */
const limits = ['不限购：', '每日限购：', '每周限购：', '每月限购：', '永久限购：', '活动限购：'];

/** Purchases that count against the row's limit. */
export function boughtOf({ id, quota, type }: ShopRow): number {
  const { shop } = playerData;
  if (!shop || quota === 0) return 0;
  if (type === _ShopType.MANOR) return shop.manorShopTodayBuyMap[id] ?? 0;
  return quota === PERMANENT ? shop.getNumBuyTotal(id) : shop.getBuyLimit(id);
}

/** Whether the player can have the row again, by its id. */
export function isLeftInShop(shopId: number): boolean {
  const row = sysData.sysShop?.findByIdShopRef(shopId);
  return row !== undefined && (playerData.shop?.getBuyLimit(shopId) ?? 0) < row.quotaNumber;
}

/** How many of the purchases that its limit allows have been made. */
export const limitCount = ({ quota, quotaNumber }: ShopRow, bought: number): string =>
  `${limits[quota] ?? ''}${bought}/${quotaNumber}`;

/** The same; empty without a limit, or when none is left. */
export const limitText = (row: ShopRow, bought: number): string =>
  row.quotaNumber > 0 && bought < row.quotaNumber ? limitCount(row, bought) : '';

/** How a row can be had now. */
export function standingOf(row: ShopRow) {
  const { quota, quotaNumber: most } = row;
  const bought = boughtOf(row);
  const isFree = row.canMoney !== 1 && row.amount <= 0;
  if (isFree) return { isFree, isSoldOut: bought > 0, canBuy: false, limit: '' };
  const isLeft = bought < most;
  return {
    isFree,
    isSoldOut: most > 0 && !isLeft,
    canBuy: quota === 0 || most < 0 || isLeft,
    limit: limitText(row, bought),
  };
}

/**
 * First what is limited and still to be had, in its own order, then the unlimited, and last what is sold out; or the
 * unlimited at the very end.
 */
export function sortShopRef(rows: readonly ShopRow[], endsUnlimited = false): ShopRow[] {
  const unlimited = endsUnlimited ? 3 : 1;
  const groupOf = (row: ShopRow) => (row.quota === 0 ? unlimited : boughtOf(row) === row.quotaNumber ? 2 : 0);
  const ranked = rows.map(row => ({ row, group: groupOf(row) }));
  ranked.sort((a, b) => a.group - b.group || (a.group > 0 ? a.row.position - b.row.position : 0));
  return ranked.map(({ row }) => row);
}

/** Whether the player has come as far as the row asks. */
export function isOnShow({ limitation, otherLimitation }: ShopRow): boolean {
  return checkMultiTaskTwoCondition(limitation, otherLimitation);
}

/** Some rows follow upon the purchase of another. */
export function isUnlocked({ prevId: [previous] = [] }: ShopRow): boolean {
  return previous === undefined || (playerData.shop?.getNumBuyTotal(previous) ?? 0) > 0;
}

/** On ByteDance under iOS prices stand in tokens of the platform, ten for a yuan. */
export const paysWithTokens = (): boolean => host.kind === 'bytedance' && host.device.os() === 'ios';

/** A price in money, where it stands without the picture of a token. */
export const moneyText = (yuan: number | string = ''): string =>
  paysWithTokens() ? `${yuan && `${yuan}0`}钻` : `￥${yuan}`;

/** In the row's currency, or in money. */
export function priceOf({ canMoney, amount }: ShopRow): string {
  return canMoney === 1 ? moneyText(sysData.sysShop?.findById(amount)?.price) : String(amount);
}
