import { GameRoute } from '#messages/game-route';
import type { ShopInfo } from '#messages/records/shop';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode, replyOf } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { cvSdk } from '#startup/platform/cv-sdk';
import { HttpCode } from '#startup/web-server/enums';
import { countedNow } from '#state/activities';
import { DeviceSetting } from '#state/device-setting';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { _ShopType } from '#state/public-def/shops';
import { collectOrder, type PaidGoods, takeGoods } from '#state/slots/paid-goods';
import { sysData } from '#state/sys-data';
import { decoded, getServerOpenDay, showCommonReward } from '#state/utils';
import { openAddShop } from '#ui/common/shop/common-add-shop';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { boughtOf } from '#ui/common/shop/shop-rules';
import { candidatesOf } from './goods/listing';
import type { PriceRow } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    shop: ShopData;
  }
}

type Done = () => void;
type Counts = Record<number, number>;

/** Chosen rewards by slot, both counted from 0. A slot without a choice has no entry. */
export type Choices = Record<number, number>;

/** The gift of the window that offers discounts. */
const DISCOUNT_GIFT = 450_001;
const FIRST_DAYS = 2;
const MOST_DRAWS = 35;
const FIRST_DRAWS = 15;

/** What the player has bought, and the ways to buy. */
export class ShopData {
  /** As the server has it; purchases count here at once. */
  shopdata: ShopInfo;
  /** 1 for gifts that the player has seen on the list. */
  giftShopRedData: Counts;
  /** Today's purchases in the manor's shop, which counts for itself. */
  manorShopTodayBuyMap: Counts = {};
  /** By goods, what the player wants to have in a gift. */
  select_reward_id: Record<number, Choices> = {};
  readonly #seenGifts: DeviceSetting<Counts>;

  constructor(shopInfo: ShopInfo = {}) {
    this.shopdata = shopInfo;
    this.#seenGifts = new DeviceSetting('giftShopRed', playerData.role._roleData.playerId ?? 0);
    this.giftShopRedData = this.#seenGifts.load() ?? {};
    this.replaceAll(shopInfo);
  }

  replaceAll(shopInfo: ShopInfo = {}): void {
    this.shopdata = shopInfo;
    this.select_reward_id = decoded(shopInfo.selectRewards, {});
  }

  /** Brings the counters in line with the server, for whom a new day may have begun. */
  async getShopInfo(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.connector_shopHandler_getShopInfo, {});
    if (!reply) return;
    this.replaceAll(reply.shopInfo);
    overallEventTarget.emit('ShopInfoUpdate');
  }

  // Counters

  /** Purchases in the present period of the goods' limit. */
  getBuyLimit(shopId: number): number {
    return this.shopdata.buyLimit?.[shopId] ?? 0;
  }

  /** All purchases ever. */
  getNumBuyTotal(shopId: number): number {
    return this.shopdata.buyTotal?.[shopId] ?? 0;
  }

  onShopBuyAll(shopId: number, times: number): void {
    const row = sysData.sysShop.findByIdShopRef(shopId);
    // Activities count their purchases themselves.
    if (!row || row.type === _ShopType.ACTIVITY) return;
    if (row.type === _ShopType.MANOR) add(this.manorShopTodayBuyMap, shopId, times);
    if (row.quota !== 0) add(this.#limits, shopId, times);
    this.shopdata.buyTotal ??= {};
    add(this.shopdata.buyTotal, shopId, times);
  }

  get #limits(): Counts {
    this.shopdata.buyLimit ??= {};
    return this.shopdata.buyLimit;
  }

  /** Today's purchases at the price that rises with each of them. */
  getByitemLimit(itemId: number): number {
    return this.shopdata.itemBuys?.[itemId] ?? 0;
  }

  setitemLimit(itemId: number, times: number): void {
    this.shopdata.itemBuys ??= {};
    add(this.shopdata.itemBuys, itemId, times);
  }

  /** Draws for an ad that the player has ever made, by their type. */
  getExtractJs(type: number): number {
    return this.shopdata.adDraws?.[type] ?? 0;
  }

  addExtractJs(type: number): void {
    this.shopdata.adDraws ??= {};
    add(this.shopdata.adDraws, type, 1);
  }

  /** How many the next ad draws: one more each time. */
  drawsForAd(type: number): number {
    return Math.min(FIRST_DRAWS + this.getExtractJs(type), MOST_DRAWS);
  }

  // Purchases

  /**
   * Buys goods in the way that they ask for: with money, after a question for the number, or for nothing. Buttons wait
   * for its end, so that a second tap does not ask again for what is free.
   */
  async shopBuy(row: ShopRow, onDone?: Done, typeIdEx?: number): Promise<void> {
    if (row.canMoney === 1) {
      const kind = row.type === _ShopType.GOLD ? rechargeType.shopGold : rechargeType.shopGift;
      this.shopBuyByValue(row.id, kind, row.amount, onDone, typeIdEx);
    } else if (row.amount !== 0) openAddShop(row, () => onDone?.());
    else await this.buyFree(row.id, 1, onDone);
  }

  /** Pays for anything that has a price row. */
  shopBuyByValue(
    typeId: number,
    type: rechargeType,
    rechargeId: number,
    onDone?: Done,
    typeIdEx?: number,
  ): void {
    const productName = sysData.sysShop.findById(rechargeId)?.name ?? '';
    payMgr.pay({ type, typeId, typeIdEx, rechargeId, productName }, delivery => {
      if (delivery.code === MsgCode.OK) onDone?.();
      else CCError('领奖-shopApi.rechargeGet', delivery);
    });
  }

  async buyFree(shopId: number, times: number, onDone?: Done): Promise<void> {
    const reply = replyOf(await gameApi.shopApi.shopBuy(shopId, times));
    if (!reply) return;
    const { consumeItems = [], rewards = [] } = reply;
    void playerData.bag.resultData([...consumeItems, ...rewards]);
    this.onShopBuyAll(shopId, times);
    showCommonReward(rewards);
    onDone?.();
  }

  /** Pays with vouchers, without a question. */
  buyByGoldEx(type: rechargeType, typeId: number, onDone?: Done): void {
    void this.buyByGoldExTypeIdEx(type, typeId, 0, onDone);
  }

  async buyByGoldExTypeIdEx(
    type: rechargeType,
    typeId: number,
    typeIdEx: number,
    onDone?: Done,
  ): Promise<void> {
    const result = await gameApi.shopApi.rechargeByGoldExTypeIdEx(type, typeId, typeIdEx);
    if (result.code !== MsgCode.OK) {
      CCError('代金券购买：', result.msg);
      return;
    }
    takeGoods({ ...result.data, type });
    onDone?.();
    const { consumeItems = [] } = result.data;
    if (consumeItems.some(({ itemId }) => itemId === ItemIdStatic.ItemIdGoldEx)) {
      overallEventTarget.emit('UsingCouponSuccess');
    }
  }

  onshop(shopId: number, onDone?: Done): void {
    const isGold = sysData.sysShop.findByIdShopRef(shopId)?.type === _ShopType.GOLD;
    this.buyByGoldEx(isGold ? rechargeType.shopGold : rechargeType.shopGift, shopId, onDone);
  }

  /** Pays with money alone, whatever vouchers the player holds. */
  rechargeCreate(type: rechargeType, typeId: number, price: PriceRow, onDone?: Done): void {
    void this.rechargeCreateTypeIdEx(type, typeId, 0, price, onDone);
  }

  async rechargeCreateTypeIdEx(
    type: rechargeType,
    typeId: number,
    typeIdEx: number,
    { id: priceId, name }: PriceRow,
    onDone?: Done,
  ): Promise<void> {
    const result = await gameApi.shopApi.rechargeCreateTypeIdEx(type, typeId, typeIdEx);
    if (result.code !== MsgCode.OK || !result.data.id) {
      CCError('拉起支付失败-shopApi.rechargeCreate', result);
      return;
    }
    const { id, price, url = '' } = result.data;
    const order = {
      cp_trade_sn: String(id),
      product_id: String(priceId),
      product_name: name,
      total_charge: String(price),
      callback_url: url,
    };
    cvSdk.pay(order, ({ code }) => {
      if (code === HttpCode.OK) void this.rechargeGet(id, onDone);
      else CCError('确认支付-cvSdk.pa', code);
    });
  }

  async rechargeGet(orderId: number, onDone?: Done): Promise<void> {
    if (await collectOrder(orderId)) onDone?.();
    else CCError('领奖-shopApi.rechargeGet', orderId);
  }

  /** Goods that have been paid for are the player's now. */
  take({ typeId }: PaidGoods): void {
    this.onShopBuyAll(typeId, 1);
    const row = sysData.sysShop.findByIdShopRef(typeId);
    if (row?.type === _ShopType.CHAIN) this.#openNext(row);
    overallEventTarget.emit('RechargeSuccess');
    if (row?.type === _ShopType.LB) tellRed(RedPointType.shop);
    // Goods that come late use up nothing of today's limit: the server knows when they were ordered.
    if (row && row.quota !== 0) void this.getShopInfo();
  }

  /** The next gift of a chain begins with one purchase to its credit. */
  #openNext({ id, extra = 0 }: ShopRow): void {
    if (extra <= 0 || this.getNumBuyTotal(id) !== extra) return;
    const next = sysData.sysShop.findByTypeShopRef(_ShopType.CHAIN).find(({ prevId }) => prevId?.[0] === id);
    if (next) this.#limits[next.id] ||= 1;
  }

  /** True as well while the window is closed to the player, as nothing waits for it then. */
  checkDiscountTipsIsGet(): boolean {
    return (
      !sysData.sysFuncOpen.IsOpenFunction(Functions.SPECIAL_OFFER) || this.getNumBuyTotal(DISCOUNT_GIFT) > 0
    );
  }

  // Red points

  isGiftShopRed(): boolean {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.GIFT_PACKS)) return false;
    return candidatesOf(_ShopType.LB).some(({ id, quota }) => quota !== 0 && !this.giftShopRedData[id]);
  }

  /** Keeps what has been seen. */
  setGiftShopRedData(): void {
    this.#seenGifts.save(this.giftShopRedData);
  }

  /** Something in the guild's shop costs nothing today. */
  checkGuildShopDayFreeRed(): boolean {
    const { sysShop } = sysData;
    return sysShop
      .findByTypeShopRef(_ShopType.GH)
      .some(
        row => row.amount === 0 && row.quota > 0 && sysShop.islock(row) && boughtOf(row) < row.quotaNumber,
      );
  }

  /** Whether tickets count for more than what they draw: a ranking that runs asks for them. */
  checkShopItemRaddleRed(itemId: number): boolean {
    return countedNow().some(counted => counted.itemId === itemId) || getServerOpenDay() <= FIRST_DAYS;
  }
}

function add(counts: Counts, key: number, times: number): void {
  counts[key] = (counts[key] ?? 0) + times;
}
