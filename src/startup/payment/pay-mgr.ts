import { guarded } from '#engine/errors';
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { CCError } from '../cc-log';
import { localTime } from '../clock';
import { ErrorCodes } from '../error-utils';
import { gameApi, MsgCode, type Result } from '../game-api';
import { cvSdk } from '../platform/cv-sdk';
import { HttpCode } from '../web-server/enums';
import { ports } from './ports';

export interface PurchaseRequest {
  /** A member of `rechargeType`. */
  type: number;
  rechargeId: number;
  /** The bought thing within its kind. */
  typeId: number;
  typeIdEx?: number;
  productName: string;
}

/** The goods, with what they have cost. By the time a callback hears of them they are stored and shown. */
export type Delivery = Result<ReplyOf<'connector.shopHandler.rechargeGet'>>;

type Goods = Pick<PurchaseRequest, 'type' | 'typeId'>;

/** An order whose goods have not come yet. */
interface Purchase extends Goods {
  typeIdEx: number;
  /** Who buys, and where: each game server numbers its orders anew. */
  buyer: string;
  /** Of the game server; 0 until it has answered. */
  orderId: number;
  /** On which the order was placed. When it ends before the answer, none will come. */
  connection: unknown;
  /** The payment may still succeed: it was neither refused nor cancelled. */
  isOpen: boolean;
  /** When the platform said that it is paid, on the clock of `localTime`; the goods are on their way. */
  paidAt?: number;
  /** Nothing when no view waits for the goods any more. */
  done: ((delivery: Delivery) => void) | undefined;
}

/**
 * Every purchase for money. The answer of a payment delivers nothing: the game server does, now or at a later login,
 * and each order's callback waits for that.
 */
export class PayMgr {
  /** Also those that seem to have failed: hosts are sometimes wrong about that. */
  #purchases: Purchase[] = [];

  pay(request: PurchaseRequest, callback: (delivery: Delivery) => void): void {
    const row = ports.findRecharge(request.rechargeId);
    if (!row || !isPrice(row.price)) {
      const msg = `no price in recharge row ${request.rechargeId}`;
      CCError(msg);
      callback({ code: MsgCode.FAIL, msg });
      return;
    }
    const done = (delivery: Delivery) => {
      guarded('purchase', callback, delivery);
      // Also when vouchers were refused: then views show anew what is true.
      ports.emit(row.voucher === 1 ? 'UsingCouponSuccess' : 'RechargeSuccess');
    };
    if (row.voucher !== 1 || ports.vouchers() < row.price) {
      this.#order(request, done);
      return;
    }
    let isPaid = false;
    ports.confirmVouchers(row.price, () => {
      if (isPaid) return;
      isPaid = true;
      const take = (reply: Result<ReplyOf<'connector.shopHandler.buyByGoldEx'>>) => {
        if (reply.code === MsgCode.OK) ports.takeGoods({ ...reply.data, type: request.type });
        const { errorCode } = reply.data ?? {};
        if (errorCode === ErrorCodes.operate_too_fast) cvSdk.showTips('该商品已有待支付的订单，请稍后再试');
        done(reply);
      };
      gameApi.request(GameRoute.connector_shopHandler_buyByGoldEx, bodyOf(request), take, true);
    });
  }

  /** The goods may still come, but the view no longer waits for them. */
  deleteCallback(goods: Goods): void {
    for (const purchase of this.#purchasesOf(goods)) purchase.done = undefined;
  }

  /** The server has delivered an order, perhaps one of an earlier run. */
  readonly onRechargeSuccessReissue = (delivery: Delivery, id: number): void => {
    if (delivery.code !== MsgCode.OK) return;
    const { type = 0, typeId = 0 } = delivery.data;
    const bought = this.#purchasesOf({ type, typeId }).find(({ orderId }) => orderId === id);
    if (!bought) return;
    this.#forget(bought);
    bought.done?.(delivery);
  };

  #purchasesOf({ type, typeId }: Goods): Purchase[] {
    const buyer = currentBuyer();
    return this.#purchases.filter(
      each => each.buyer === buyer && each.type === type && each.typeId === typeId,
    );
  }

  #forget(purchase: Purchase): void {
    this.#purchases = this.#purchases.filter(each => each !== purchase);
  }

  #order(request: PurchaseRequest, done: Purchase['done']): void {
    const body = bodyOf(request);
    const before = this.#purchasesOf(body).find(each => each.typeIdEx === body.typeIdEx && isUnderWay(each));
    if (before) {
      before.done = done;
      cvSdk.showTips('正在支付，请稍候');
      return;
    }
    const purchase: Purchase = {
      ...body,
      buyer: currentBuyer(),
      orderId: 0,
      connection: gameApi.gameSocket,
      isOpen: true,
      done,
    };
    const take = (reply: Result<ReplyOf<'connector.shopHandler.rechargeCreate'>>) => {
      if (reply.code === MsgCode.OK && reply.data.id && isPrice(reply.data.price)) {
        this.#payOrder(request, purchase, reply.data);
        return;
      }
      this.#forget(purchase);
      CCError('rechargeCreate:', reply.code, reply.msg);
    };
    gameApi.request(GameRoute.connector_shopHandler_rechargeCreate, body, take, true);
    this.#purchases.push(purchase);
  }

  #payOrder(
    { typeId, productName }: PurchaseRequest,
    purchase: Purchase,
    { id = 0, price = 0, url = '' }: ReplyOf<'connector.shopHandler.rechargeCreate'>,
  ): void {
    purchase.orderId = id;
    const order = {
      cp_trade_sn: String(id),
      product_id: String(typeId),
      total_charge: String(price),
      product_name: productName,
      callback_url: url,
    };
    cvSdk.pay(order, ({ code, msg }) => {
      if (code === HttpCode.OK) {
        purchase.paidAt = localTime();
        return;
      }
      purchase.isOpen = false;
      CCError('payment:', id, code, msg);
    });
  }
}

const isPrice = (yuan = 0): boolean => Number.isInteger(yuan) && yuan > 0;

const currentBuyer = (): string => `${gameApi.id}:${gameApi.areaData?.serverId}`;

/**
 * Milliseconds for which goods that are paid keep others from being ordered. After that, or after a new login, the
 * server is asked again: it knows.
 */
const DELIVERY = 60_000;

function isUnderWay({ isOpen, orderId, connection, paidAt }: Purchase): boolean {
  const isConnected = connection === gameApi.gameSocket;
  if (paidAt !== undefined) return isConnected && localTime() - paidAt < DELIVERY;
  return isOpen && (orderId > 0 || isConnected);
}

const bodyOf = ({ type, typeId, typeIdEx = 0 }: PurchaseRequest) => ({ type, typeId, typeIdEx });

export const payMgr = new PayMgr();
