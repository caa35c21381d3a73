/*
 * Shows one gift of a sequence with its arrows, price, rewards and state, and lets the player get
 * it. initView keeps the row and its group; updateView draws everything from these and from
 * sequenceGiftData, so it can be repeated when that data changes. A tap checks the state again and
 * then pays or claims. A claim marks the gift as taken here, while a purchase is marked by the
 * feature's goods entry.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { showPrice } from '#features/shop/goods/price-tag';
import type { OrderGiftRow } from '#features/shop/rows';
import { GameRoute } from '#messages/game-route';
import { CCError, CCLog } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { playerData } from '#state/player-data';
import { rechargeType } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { showCommonReward, showRedPoint } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { isPaid } from './sequence-gift-data';
import { arrowsAt } from './way';

/** More rewards take a second line, and less room each. */
const ON_A_LINE = 2;
const SMALL = 0.75;

/** A gift on the way. */
export class ActivitySequenceItem extends Component {
  btn_left = ref(Node);
  btn_right = ref(Node);
  btn_down = ref(Node);
  btn_ok = ref(Node);
  btn_lock = ref(Node);
  btn_unlock = ref(Node);
  has_get = ref(Node);
  btn_lab = ref(Label);
  gray_btn_lab = ref(Label);
  dy_icon1 = ref(Sprite);
  dy_icon2 = ref(Sprite);
  content = ref(Node);
  content1 = ref(Node);
  contentLayout = ref(Node);
  desc = ref(Label);
  #index = 0;
  #row!: OrderGiftRow;
  #groupId = 0;

  /**
   * Has to come before updateView and before any tap, because #row has no value until then.
   */
  initView(index: number, row: OrderGiftRow, groupId: number): void {
    this.#index = index;
    this.#row = row;
    this.#groupId = groupId;
    this.updateView();
  }

  updateView(): void {
    const row = this.#row;
    // The arrows depend on the gift's place and on the length of its group, since the way turns
    // and the last gift leads nowhere further.
    const { right, left, down } = arrowsAt(
      this.#index,
      sysData.sysShop.getOrderGiftListByGroup(this.#groupId).length,
    );
    this.btn_right.active = right;
    this.btn_left.active = left;
    this.btn_down.active = down;
    const { sequenceGiftData } = playerData;
    const isTaken = sequenceGiftData.isGetGift(row.id);
    const isOpen = sequenceGiftData.isOpenGiftById(row.id);
    this.has_get.active = isTaken;
    this.btn_ok.active = !isTaken;
    // Exactly one of these two is active. They follow isOpen alone, whether or not the gift has
    // been taken.
    this.btn_unlock.active = isOpen;
    this.btn_lock.active = !isOpen;
    // The task is told only while the gift is neither taken nor open; an empty string clears what
    // an earlier row has left.
    this.desc.text = isTaken || isOpen ? '' : (row.taskText ?? '');
    // For a paid gift, price[0] is the id of a shop row, the same one that #buy looks up, and not
    // a sum of money.
    const price = isPaid(row)
      ? { canMoney: 1, amount: row.price?.[0] ?? 0, itemId: 0 }
      : { amount: 0, itemId: 0 };
    showPrice(price, this.btn_lab, this.dy_icon1);
    showPrice(price, this.gray_btn_lab, this.dy_icon2);
    this.initRewards();
    this.updateRedPoint();
  }

  updateRedPoint(): void {
    showRedPoint(this.btn_ok, playerData.sequenceGiftData.getGiftIdRedPoint(this.#row.id, this.#groupId));
  }

  initRewards(): void {
    const rewards = this.#row.rewards;
    // With three rewards, two go to the first line and one to the second, both at 0.75 of their
    // size. With two, the second line is hidden and gets an empty list.
    const hasMore = rewards.length > ON_A_LINE;
    this.contentLayout.setScale(hasMore ? SMALL : 1);
    this.content1.active = hasMore;
    PropItem.showItems(this.content, rewards.slice(0, ON_A_LINE));
    PropItem.showItems(this.content1, rewards.slice(ON_A_LINE));
  }

  onClickBtnOk(): unknown {
    const { sequenceGiftData } = playerData;
    const { id } = this.#row;
    // Checked before the lock, so that a gift already taken is always answered with its own tip.
    if (sequenceGiftData.isGetGift(id)) return viewManage.showTips('礼包已领取');
    if (!sequenceGiftData.isOpenGiftById(id)) return viewManage.showTips('解锁后才能购买');
    return isPaid(this.#row) ? this.#buy() : this.#claim();
  }

  #buy(): void {
    const price = sysData.sysShop.findById(this.#row.price?.[0] ?? 0);
    if (!price) return;
    // rechargeId names the price and typeId the gift. The goods entry of this feature gets typeId
    // back and marks that gift as taken.
    const order = { type: rechargeType.orderGift, rechargeId: price.id, typeId: this.#row.id };
    payMgr.pay({ ...order, productName: price.name }, reply => {
      if (reply.code !== MsgCode.OK) CCError('购买顺序顺序礼包', reply);
    });
  }

  async #claim(): Promise<void> {
    // Read before the request: initView may give this item another row while the answer is on its
    // way, and take must still mark the gift that was claimed.
    const { id } = this.#row;
    const reply = await gameApi.askOnce(GameRoute.connector_shopHandler_orderGiftReward, { id });
    // Without a reply nothing changes, and the gift can be claimed again.
    if (!reply) return;
    CCLog('==领取顺序礼包==', reply);
    const { consumeItems = [], rewards = [] } = reply;
    void playerData.bag.resultData([...consumeItems, ...rewards]);
    showCommonReward(rewards);
    playerData.sequenceGiftData.take(id);
  }
}
