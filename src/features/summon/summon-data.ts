/*
 * Keeps what the server has told about each pool of summons and derives from it what the player
 * can still do. The setters write into the records of `summonInfo`, the getters read them with a
 * default for missing fields, and the checks for red points combine these counters with the
 * tables, the bag, the shop and the opened functions. `loginGetSummonInfo` has to succeed first,
 * since until then writes are lost and counters read as zero.
 */
import type { SummonPool } from '#messages/records/summon';
import { gameApi } from '#startup/game-api';
import { hasDot } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { checkMultiTaskTwoCondition } from '#state/tables/task-conditions';
import { type DisplayItem, decoded, getLocalStorage, setLocalStorage } from '#state/utils';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { boughtOf } from '#ui/common/shop/shop-rules';
import type { MilestoneRow, PoolRow } from './rows';
import type { SummonDrawReply, SummonInfo } from './summon-api';

declare module '#state/player-data' {
  interface PlayerData {
    summonData: SummonData;
  }
}

/** What a draw of ten takes beyond the tickets that the player has. */
export interface SummonTopUpInfo {
  /** He can pay for the missing ones. */
  complete: boolean;
  moneyAmount: number;
  /** Missing tickets. */
  fixAmount?: number;
}

/** How many draws a request makes for one price. */
export type DrawSize = 1 | 10;

/** How far the player is with each pool of summons. */
export class SummonData {
  /** Unknown until the server has told. */
  summonInfo: SummonInfo | null = null;

  /**
   * The info is stored before the event goes out, so that listeners which check the red points
   * read the new counters. Without a reply the former info stays and no event is sent.
   */
  async loginGetSummonInfo(): Promise<void> {
    const info = await gameApi.summonApi.getSummonInfo();
    if (!info) return;
    this.summonInfo = info;
    overallEventTarget.emit('BagItemChangeUpdateRed');
  }

  /**
   * Returns the live record of a pool, not a copy, which is why the setters can simply assign to
   * its fields. A pool that the info lacks gets an empty record, added to a new array. Even a
   * getter can thus add a record.
   */
  #pool(type: number): SummonPool {
    const info = this.summonInfo;
    const known = info?.pools?.find(pool => pool.type === type);
    if (known) return known;
    const pool = { type };
    // Before the server has told, nothing is kept.
    if (info) info.pools = [...(info.pools ?? []), pool];
    // Without info this object belongs to nobody: a getter finds its default in it, and what a
    // setter writes is gone with the next call.
    return pool;
  }

  // Counters

  /** After a draw. */
  count(type: number, reply: SummonDrawReply): void {
    // The reply carries totals, not increments, so they replace the old values, and a missing
    // field resets its counter. Draws for ads, free draws, chosen wishes and taken milestones are
    // not touched here; they have setters of their own.
    this.setSummonTotalCount(type, reply.total_record ?? 0);
    this.setSummonGreatCount(type, reply.quality ?? {});
    this.setUsedDaySummonItemCount(type, reply.day_cost_item ?? 0);
    this.setUsedDaySummonRmbCount(type, reply.day_cost_rmb ?? 0);
    this.setSummonWishCount(type, reply.day_wish ?? 0);
  }

  getSummonTotalCount(type: number): number {
    return this.#pool(type).total_record ?? 0;
  }
  setSummonTotalCount(type: number, draws: number): void {
    this.#pool(type).total_record = draws;
  }

  /** Draws until one of the best quality comes for certain. */
  getSummonGreatCount(type: number): number {
    // The record maps a quality to a number of draws: { 7: 35 } gives 35 here and 7 from
    // `getSummonGreatQuality`. Integer keys are listed in ascending order, so with several entries
    // both getters read the lowest quality.
    return Object.values(this.#pool(type).quality ?? {})[0] ?? 0;
  }
  getSummonGreatQuality(type: number): number {
    return Number(Object.keys(this.#pool(type).quality ?? {})[0] ?? 0);
  }
  setSummonGreatCount(type: number, quality: Record<number, number>): void {
    this.#pool(type).quality = quality;
  }

  /** Today's draws for tickets. */
  getUsedDaySummonItemCount(type: number): number {
    return this.#pool(type).day_cost_item ?? 0;
  }
  setUsedDaySummonItemCount(type: number, draws: number): void {
    this.#pool(type).day_cost_item = draws;
  }

  /** Today's draws for money. */
  getUsedDaySummonRmbCount(type: number): number {
    return this.#pool(type).day_cost_rmb ?? 0;
  }
  setUsedDaySummonRmbCount(type: number, draws: number): void {
    this.#pool(type).day_cost_rmb = draws;
  }

  /** Wishes that have come true today. */
  getSummonWishCount(type: number): number {
    return this.#pool(type).day_wish ?? 0;
  }
  setSummonWishCount(type: number, wishes: number): void {
    this.#pool(type).day_wish = wishes;
  }

  getSummonAdCount(type: number): number {
    return this.#pool(type).day_ad ?? 0;
  }
  setSummonAdCount(type: number, draws: number): void {
    this.#pool(type).day_ad = draws;
  }

  getUsedFreeSummonCount(type: number, size: DrawSize): number {
    return this.#pool(type).day_free?.[size] ?? 0;
  }
  setUsedFreeSummonCount(type: number, size: DrawSize, draws: number): void {
    // The spread keeps the count of the other size: setting size 10 to 1 on { 1: 2 } leaves { 1:
    // 2, 10: 1 }. It also works when no free draw has been counted yet.
    this.#pool(type).day_free = { ...this.#pool(type).day_free, [size]: draws };
  }

  /** Wishes end with the career that could use them. */
  getSummonWishItems(type: number): DisplayItem[] {
    const { sysSummon } = sysData;
    const area = sysSummon.wishAreaOf(type);
    // Wishes outside the present area are left out of the result only; the stored list keeps them.
    // `checkSummonWishRed` therefore treats a pool with nothing but such wishes as one without a
    // wish.
    return sysSummon.getRewardItemsByRewardId((this.#pool(type).wish ?? []).filter(id => area.includes(id)));
  }
  setSummonWishInfo(type: number, prizeIds: number[]): void {
    this.#pool(type).wish = prizeIds;
  }

  /** Milestones that have been taken. */
  getAccSummonGetRewardList(type: number): readonly number[] {
    return this.#pool(type).great_rewards ?? [];
  }
  setAccSummonGetRewardList(type: number, milestones: number[]): void {
    this.#pool(type).great_rewards = milestones;
  }

  // What follows from them

  freeLeft({ type, free }: PoolRow, size: DrawSize): number {
    // The table holds the free draws by position, the record by size. With free [2, 1] and { 1: 2
    // } used, size 1 has 0 left and size 10 has 1. The result is not held at zero, so callers
    // should test for more than 0.
    return free[size === 1 ? 0 : 1] - this.getUsedFreeSummonCount(type, size);
  }

  adsLeft({ type, ad }: PoolRow): number {
    return ad - this.getSummonAdCount(type);
  }

  /** The next one to take. */
  nextMilestone(type: number): MilestoneRow | undefined {
    const taken = this.getAccSummonGetRewardList(type);
    // Takes the first row in table order that is not in the taken list, whether or not the draws
    // suffice for it; `checkAccSummonRewardRed` compares those. The result is undefined when the
    // pool has no rows or all are taken.
    return sysData.sysSummon.callpropGreatRewardRefMap.get(type)?.find(({ num }) => !taken.includes(num));
  }

  getSummonItemCompleteInfo(type: number): SummonTopUpInfo {
    const pool = sysData.sysSummon.poolOf(type);
    if (!pool) return { complete: false, moneyAmount: 0 };
    const [[ticket], [, needed]] = pool.itemCost;
    const [[currency, price]] = pool.moneyCost;
    const held = playerData.bag.getAmount(ticket);
    // No top-up is offered to a player who has no ticket at all or already has enough. `fixAmount`
    // is then absent, which tells this case from one where the money falls short.
    if (held === 0 || held >= needed) return { complete: false, moneyAmount: 0 };
    const fixAmount = needed - held;
    // Each missing ticket costs the money price of a single draw. With 7 tickets of 10 and a price
    // of 20, 3 are missing and cost 60, and `complete` tells whether the bag holds those 60.
    const moneyAmount = fixAmount * price;
    return { complete: playerData.bag.getAmount(currency) >= moneyAmount, moneyAmount, fixAmount };
  }

  // Red points

  /** `openType` is the screen that lists the pools. */
  checkAllSummonRed(openType = 1): boolean {
    // Without the server's info every counter would read as zero, so free draws already used would
    // look unused and light the point.
    if (!this.summonInfo || !sysData.sysFuncOpen.IsOpenFunction(Functions.SUMMON)) return false;
    return sysData.sysSummon.callpropTypeRef.some(
      row => row.openType === openType && this.checkSummonRed(row.type),
    );
  }

  checkSummonRed(type: number): boolean {
    const pool = sysData.sysSummon.poolOf(type);
    if (!pool || !sysData.sysFuncOpen.IsOpenFunction(pool.gamePlayType)) return false;
    // One reason is enough, and the first that holds ends the search. A new reason for a red point
    // on a pool belongs in this list, as the tabs and `checkAllSummonRed` both come through here.
    return (
      this.checkSummon1Red(type) ||
      this.checkSummon10Red(type) ||
      this.checkScoreSummonRed(type) ||
      this.checkSummonWishRed(type) ||
      this.checkSummonShopRed(type) ||
      this.checkSuggestRed(type) ||
      this.checkAccSummonRewardRed(type)
    );
  }

  checkSummon1Red(type: number): boolean {
    const pool = sysData.sysSummon.poolOf(type);
    // Only a free draw counts here; tickets for a single one do not light the point.
    return !!pool && this.freeLeft(pool, 1) > 0;
  }

  checkSummon10Red(type: number): boolean {
    const pool = sysData.sysSummon.poolOf(type);
    if (!pool) return false;
    const [, [ticket, needed]] = pool.itemCost;
    const isLeft = this.getUsedDaySummonItemCount(type) < pool.itemMax;
    // The daily limit applies to tickets alone: a free ten lights the point even when `itemMax`
    // has been reached. Money is not considered.
    return this.freeLeft(pool, 10) > 0 || (isLeft && playerData.bag.getAmount(ticket) >= needed);
  }

  checkScoreSummonRed(type: number): boolean {
    const { scoreCost, scoreType = 0 } = sysData.sysSummon.poolOf(type) ?? {};
    if (!scoreCost || !sysData.sysFuncOpen.IsOpenFunction(scoreType)) return false;
    return playerData.bag.getAmount(scoreCost[0]) >= scoreCost[1];
  }

  /** The player may wish for something, and has not. */
  checkSummonWishRed(type: number): boolean {
    return sysData.sysSummon.getOpenWishByType(type).length > 0 && this.getSummonWishItems(type).length === 0;
  }

  /** Free goods, and goods for gold in days when draws count. */
  checkSummonShopRed(type: number): boolean {
    const isRanked = this.checkSummonTypeRankActivityIsOpen(type);
    // Ids without a row in the shop table are dropped, and a pool without goods gives an empty
    // list, hence no point.
    const rows = (sysData.sysSummon.poolOf(type)?.shopItem ?? []).flatMap(
      id => sysData.sysShop.findByIdShopRef(id) ?? [],
    );
    // A row stops waiting after the first purchase, even if more could be bought. It must also
    // meet both of its conditions.
    const isWaiting = (row: ShopRow) =>
      checkMultiTaskTwoCondition(row.limitation, row.otherLimitation) &&
      (row.amount <= 0 || row.itemId === ItemIdStatic.ItemIdGold) &&
      this.getShopLimit(row) <= 0;
    return isRanked && rows.some(isWaiting);
  }

  getShopLimit(row: ShopRow): number {
    return boughtOf(row);
  }

  /** A ranking counts the tickets of the pool. */
  checkSummonTypeRankActivityIsOpen(type: number): boolean {
    const ticket = sysData.sysSummon.poolOf(type)?.itemCost[0][0] ?? 0;
    return playerData.shop.checkShopItemRaddleRed(ticket);
  }

  checkSuggestRed(type: number): boolean {
    const { jump } = sysData.sysSummon.poolOf(type) ?? {};
    // A pool without a `jump`, or with 0, ends here before the function or its dot is looked up.
    return !!jump && sysData.sysFuncOpen.IsOpenFunction(jump) && hasDot(jump);
  }

  checkAccSummonRewardRed(type: number): boolean {
    const next = this.nextMilestone(type);
    return !!next && this.getSummonTotalCount(type) >= next.num;
  }

  /** Something new can be wished for. */
  checkWishListRed(type: number, wishArea: readonly number[]): boolean {
    return wishArea.some(id => this.checkWishRed(type, id));
  }

  /** It can be wished for since the player last looked. */
  checkWishRed(type: number, prizeId: number): boolean {
    const seen = getLocalStorage(wishKey(type));
    return (
      seen !== '' &&
      sysData.sysSummon.getOpenWishPoolByType(type).includes(prizeId) &&
      !decoded<number[]>(seen, []).includes(prizeId)
    );
  }

  /** The player has looked at all that he can wish for now. */
  markWishesSeen(type: number): void {
    // Replaces the stored list instead of adding to it. A prize that is closed at this moment is
    // forgotten and counts as new once it opens again.
    setLocalStorage(wishKey(type), JSON.stringify(sysData.sysSummon.getOpenWishPoolByType(type)));
  }
}

/**
 * The pool is part of the key, so that looking at one pool does not mark the wishes of another.
 * Changing the text would lose the lists already stored on the device.
 */
const wishKey = (type: number) => `summon_wish_unlock_${type}`;
