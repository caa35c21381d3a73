/*
 * Shows the goods of today as rows, a bundle of the paid ones, and the time left until the day
 * ends. Rows are filled from the shop's table, while their taken state comes from the shop's
 * counts or from the deal's own record. A free item is claimed from its row, which then marks it;
 * marking emits HomeEnterUpdate, and the open view answers by drawing its rows again. Paid goods
 * and the bundle go out to the shop and the payment manager, and the view is redrawn when their
 * events arrive.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { showPrice } from '#features/shop/goods/price-tag';
import { GameRoute } from '#messages/game-route';
import { getSecondsUntilEndOfDay } from '#startup/c-util';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { rechargeType } from '#state/public-def/recharge';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { getTimeTxt, putLast, showCommonReward } from '#state/utils';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { moneyText } from '#ui/common/shop/shop-rules';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { fetchDeals, goodsOfToday, isFree, isTaken, noteDeal } from './deals';

/** Goods are worth so many times their price. */
const WORTH = 4;

export class DailyDealItem extends Component {
  titleTxt = ref(Label);
  items = ref(Node);
  buyBtn = ref(Node);
  priceTxt = ref(Label);
  dy_icon = ref(Sprite);
  oldPriceTxt = ref(Label);
  selledNode = ref(Node);
  selledTxt = ref(Label);
  red = ref(Node);
  /**
   * Set by init, which has to run before the button can be tapped, as both ways of taking the
   * goods read it.
   */
  #row!: ShopRow;

  init(row: ShopRow): void {
    this.#row = row;
    this.titleTxt.text = row.name;
    PropItem.showItems(this.items, row.rewards);
    // The button and the sold sign exclude each other, so exactly one of them is active.
    this.buyBtn.active = !isTaken(row);
    this.selledNode.active = isTaken(row);
    this.selledTxt.text = isFree(row) ? '已领取' : '已售罄';
    this.red.active = isFree(row);
    showPrice(row, this.priceTxt, this.dy_icon);
    // The amount is looked up as the id of a price row and is not itself the sum. A price of 30
    // there shows an old price of 120. The label is emptied when no price is found.
    const price = sysData.sysShop.findById(row.amount)?.price;
    this.oldPriceTxt.text = price ? `原价${moneyText(price * WORTH)}` : '';
  }

  onBuyClickCB(): unknown {
    return isFree(this.#row) ? this.#takeFree() : playerData.shop.shopBuy(this.#row);
  }

  async #takeFree(): Promise<void> {
    const { id } = this.#row;
    const reply = await gameApi.askOnce(GameRoute.connector_giftPackHandler_requestDailyDealFreeRward, {
      uid: id,
    });
    // Without an answer nothing is marked, so the button stays and the player can tap again.
    if (!reply) return;
    void playerData.bag.resultData(reply.rewards);
    playerData.shop.onShopBuyAll(id, 1);
    // noteDeal can only mark a record that is there. While it is null, the whole record is asked
    // for instead, and the claim comes back with it.
    if (playerData.dailyDealInfo) noteDeal(id);
    else void fetchDeals();
    showCommonReward(reply.rewards ?? []);
  }
}

/** What is cheaper today. */
export class ActivityDailyDeal extends HalfFullScreenView {
  list = ref(RowList);
  timeTxt = ref(Label);
  bundle = ref(Node);
  bundleTxt = ref(Label);
  bundleIcon = ref(Sprite);

  override getViewName(): string {
    return 'ActivityDailyDeal';
  }

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    // After purchases, and when the next day has come.
    on('HomeEnterUpdate', this.#refresh);
    on('RechargeSuccess', this.#refresh);
    countDown(this.timeTxt, getSecondsUntilEndOfDay, left => `${getTimeTxt(left)}后刷新`);
    this.#refresh();
    // The function may have opened since the login.
    if (!playerData.dailyDealInfo) void fetchDeals();
  }

  /**
   * An arrow field, because it is handed to the events as a bare function and must keep its
   * `this`.
   */
  #refresh = (): void => {
    const goods = goodsOfToday();
    const sorted = putLast(goods, isTaken);
    this.list.showRows(sorted, DailyDealItem, (item, row) => item.init(row));
    // The bundle holds all the paid goods, so it goes away as soon as one of them has been bought.
    // A free item that was claimed does not count.
    this.bundle.active = !goods.some(row => !isFree(row) && isTaken(row));
    const amount = sysData.sysDailyRecharge.today?.bundle ?? 0;
    // The bundle has no row in the shop, so the fields that matter for a price are put together
    // here, with the id of the price row as the amount.
    showPrice({ canMoney: 1, amount, itemId: 0 }, this.bundleTxt, this.bundleIcon);
  };

  onBundleClickCB(): void {
    const deal = sysData.sysDailyRecharge.today;
    if (!deal) return;
    // The deal's id goes along because takeBundle finds the goods by it among the deals of all
    // days, even when the day has changed before the payment is through.
    const order = { type: rechargeType.dailyDeal, typeId: deal.id, rechargeId: deal.bundle };
    // Only a failure is handled here. The goods of a paid bundle are booked by takeBundle, which
    // the feature registers for this recharge type.
    payMgr.pay({ ...order, productName: '每日特惠' }, ({ code, msg }) => {
      if (code !== MsgCode.OK) CCError('ActivityDailyDeal:', msg);
    });
  }

  onShopClickCB(): void {
    this.viewManage.open(DRD.viewObject.commonShop, view => {
      view.init(_ShopType.SOUL);
      view.setTitle('星石商店');
    });
  }
}
