import { guarded } from '#engine/errors';
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { CCError } from '../cc-log';
import { localTime } from '../clock';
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

/** The goods, with what they have cost. */
export type Delivery = Result<ReplyOf<'connector.shopHandler.rechargeGet'>>;

type Goods = Pick<PurchaseRequest, 'type' | 'typeId'>;

/** An order whose goods have not come yet. */
interface Purchase {
  typeIdEx: number;
  done: (delivery: Delivery) => void;
  /** Of the game server; 0 until it has answered. */
  orderId: number;
  startedAt: number;
  /** The platform has answered, or was never asked. */
  hasAnswer: boolean;
}

/** Milliseconds in which another tap on the same offer means the purchase that is under way. */
const SAME_TAP = 10_000;

/**
 * Every purchase for money. The answer of a payment delivers nothing: the game server does, now or at a later login,
 * and each order's callback waits for that.
 */
export class PayMgr {
  readonly #waiting = new Map<string, Purchase[]>();

  pay(request: PurchaseRequest, callback: (delivery: Delivery) => void): void {
    const row = ports.findRecharge(request.rechargeId);
    if (!row) {
      CCError('no recharge row', request.rechargeId);
      callback({ code: MsgCode.FAIL, msg: `no recharge row ${request.rechargeId}` });
      return;
    }
    const done = (delivery: Delivery) => {
      guarded('purchase', callback, delivery);
      if (delivery.code !== MsgCode.OK) return;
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
      gameApi.request(GameRoute.connector_shopHandler_buyByGoldEx, bodyOf(request), done);
    });
  }

  /** The goods may still come, but nobody waits for them any more. */
  deleteCallback(goods: Goods): void {
    this.#waiting.delete(keyOf(goods));
  }

  /** The server has delivered an order, perhaps one of an earlier run. */
  readonly onRechargeSuccessReissue = (delivery: Delivery): void => {
    if (delivery.code !== MsgCode.OK) return;
    const { type = 0, typeId = 0, id } = delivery.data;
    const key = keyOf({ type, typeId });
    const purchases = this.#waiting.get(key) ?? [];
    // A server that does not name the order means the latest.
    const bought = id ? purchases.find(({ orderId }) => orderId === id) : purchases.at(-1);
    if (!bought) return;
    purchases.splice(purchases.indexOf(bought), 1);
    if (purchases.length === 0) this.#waiting.delete(key);
    bought.done(delivery);
  };

  #order(request: PurchaseRequest, done: Purchase['done']): void {
    const key = keyOf(request);
    const purchases = this.#waiting.get(key) ?? [];
    const body = bodyOf(request);
    const now = localTime();
    const same = purchases.find(
      ({ typeIdEx, hasAnswer, startedAt }) =>
        typeIdEx === body.typeIdEx && !hasAnswer && now - startedAt < SAME_TAP,
    );
    if (same) {
      same.done = done;
      return;
    }
    const purchase: Purchase = {
      typeIdEx: body.typeIdEx,
      done,
      orderId: 0,
      startedAt: now,
      hasAnswer: false,
    };
    gameApi.request(GameRoute.connector_shopHandler_rechargeCreate, body, reply => {
      if (reply.code === MsgCode.OK && reply.data.id && reply.data.price)
        this.#payOrder(request, purchase, reply.data);
      else {
        purchase.hasAnswer = true;
        CCError('rechargeCreate:', reply.code, reply.msg);
      }
    });
    // Those that seem to have failed go on waiting: hosts are sometimes wrong about that.
    this.#waiting.set(key, [...purchases, purchase]);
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
      purchase.hasAnswer = true;
      if (code !== HttpCode.OK) CCError('payment:', id, code, msg);
    });
  }
}

/** Kinds and things have numbers of any length. */
const keyOf = ({ type, typeId }: Goods): string => `${type}:${typeId}`;

const bodyOf = ({ type, typeId, typeIdEx = 0 }: PurchaseRequest) => ({ type, typeId, typeIdEx });

export const payMgr = new PayMgr();
