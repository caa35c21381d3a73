/*
 * Shows the peak gift packs with their prices and the time left, and starts their purchase. The
 * view fetches the shop rows and hands each to an item, which works out its own status. A
 * successful payment is not handled in the item: the view hears of it by event and builds the list
 * anew, with bought packs at the end.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { CCError } from '#startup/cc-log';
import { MsgCode } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { rechargeType } from '#state/public-def/recharge';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { getSecond, putLast } from '#state/utils';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { moneyText } from '#ui/common/shop/shop-rules';
import { roleData } from '#ui/home/role-data';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { endOfPeakGifts } from './offer';

/**
 * The same value that the `dianfeng` record holds for a sold pack; 0 there means still for sale.
 */
const BOUGHT = 1;

/** With the last purchase the offer is over, and the record empty. */
const statusOf = ({ id }: ShopRow) =>
  playerData.shop.getNumBuyTotal(id) > 0 ? BOUGHT : roleData().dianfeng?.[id];

/** A pack that can be had once. */
export class ActivityPeakGiftItem extends Component {
  itemParent = ref(Node);
  titleTxt = ref(Label);
  priceTxt = ref(Label);
  selledNode = ref(Node);
  buyBtnNode = ref(Node);
  superTxt = ref(Label);
  #row!: ShopRow;

  init(row: ShopRow): void {
    this.#row = row;
    PropItem.showItems(this.itemParent, row.rewards);
    this.titleTxt.text = row.name;
    // A row without a mark looks up id 0; where no mark is found, the fixed text stands in.
    const mark = sysData.sysShop.findByIdGiftSubscript(row.super ?? 0);
    this.superTxt.text = mark?.text ?? '巅峰';
    this.refreshStatus();
  }

  /**
   * The status can also be undefined, for a pack that is neither bought nor in the record. Then
   * both the sold mark and the buy button stay hidden.
   */
  refreshStatus(): void {
    const status = statusOf(this.#row);
    this.selledNode.active = status === BOUGHT;
    this.buyBtnNode.active = status === 0;
    if (status === 0) this.priceTxt.text = moneyText(sysData.sysShop.findById(this.#row.amount)?.price);
  }

  onBuyClickCB(): void {
    const { id, amount, name } = this.#row;
    // Asks for the status again at the tap, as it may have changed since the button was drawn.
    if (statusOf(this.#row) === BOUGHT) return;
    const order = { type: rechargeType.shopGift, rechargeId: amount, typeId: id, productName: name };
    // Only failures are handled here; success reaches the view through `RechargeSuccess`.
    payMgr.pay(order, reply => {
      if (reply.code !== MsgCode.OK) CCError('领奖-shopApi.rechargeGet', reply);
    });
  }
}

/** Gifts of the server's first week. */
export class ActivityPeakGiftView extends HalfFullScreenView {
  itemParentNode = ref(RowList);
  timeTxt = ref(Label);

  override getViewName(): string {
    return 'ActivityPeakGiftView';
  }

  override onLoad(): void {
    this.#refresh();
    overallEventTarget.on('RechargeSuccess', this.#refresh, this);
    this.refreshTimeTxt();
  }

  /** Gifts that have been bought stand last. */
  #refresh = (): void => {
    const rows = sysData.sysShop.findByTypeShopRef(_ShopType.PEAK);
    const isBought = (row: ShopRow) => statusOf(row) === BOUGHT;
    const sorted = putLast(rows, isBought);
    this.itemParentNode.showRows(sorted, ActivityPeakGiftItem, (item, row) => item.init(row));
  };

  refreshTimeTxt(): void {
    countDown(
      this.timeTxt,
      () => endOfPeakGifts() - getSecond(),
      '倒计时:',
      () => this.close(),
    );
  }
}
