/*
 * Offers one voucher a day for nothing. All that is shown comes from init, which looks the row up
 * and asks whether the voucher is left; it runs on opening, on refresh, at the change of day and
 * after a purchase. Once the voucher is taken, the button turns grey and a countdown to the end of
 * the day appears.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { getSecondsUntilEndOfDay } from '#startup/c-util';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getTimeTxt } from '#state/utils';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { isLeftInShop } from '#ui/common/shop/shop-rules';
import { countDown } from '#ui/kit/count-down';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';

/**
 * The id of the voucher's row in the shop.
 */
const VOUCHER = 460_001;

/**
 * Looked up at each call, so loading the module doesn't touch the tables.
 */
const voucherRow = () => sysData.sysShop.findByIdShopRef(VOUCHER);

/**
 * Also used as it stands for the red dot, so the dot and the button follow the same rule.
 */
export const isVoucherLeft = (): boolean => isLeftInShop(VOUCHER);

/** A voucher for nothing, once a day. */
export class DailyVoucherView extends ViewObject {
  reward = ref(PropItem);
  rewardName = ref(Label);
  rewardAmount = ref(Label);
  countdown = ref(Label);
  getRewardBtnSp = ref(Sprite);
  getRewardBtnLb = ref(Label);
  /**
   * Stays undefined when the table has no such row; a tap then does nothing.
   */
  _shopRef: ShopRow | undefined;
  /**
   * The state as last drawn. It decides what a tap does, so it has to be set anew whenever the
   * voucher may have changed.
   */
  _isGet = false;

  override onLoad(): void {
    // The countdown is set up once here, and init merely shows or hides its label.
    countDown(this.countdown, getSecondsUntilEndOfDay, left => `${getTimeTxt(left)}后可领取`);
    // The next one is there.
    overallEventTarget.on('updateDayAlarmClock', this.init, this);
  }

  init(): void {
    this._shopRef = voucherRow();
    this._isGet = !isVoucherLeft();
    // The view has room for one reward, so the first is used. Without a row, id and amount fall
    // back to 0 and the name stays empty.
    const [itemId = 0, amount = 0] = this._shopRef?.rewards[0] ?? [];
    this.reward.setData({ itemId, amount });
    this.reward.setGetIcon(this._isGet);
    this.rewardName.text = `${sysData.sysItem.getItemCfg(itemId)?.name ?? ''} ×`;
    this.rewardAmount.text = String(amount);
    this.getRewardBtnLb.text = this._isGet ? '已领取' : '领取';
    this.getRewardBtnSp.grey = this._isGet;
    this.countdown.node.active = this._isGet;
  }

  override refresh(): void {
    this.init();
  }

  async onclickBuy(): Promise<void> {
    // The grey button can still be tapped and answers with a tip instead of a purchase.
    if (this._isGet) this.viewManage.showTips('今日已领取');
    else if (this._shopRef) {
      await playerData.shop.shopBuy(this._shopRef, () => {
        // The home screen is told even if this view has been closed in the meantime; only the
        // redrawing needs the view.
        overallEventTarget.emit('HomeEnterUpdate');
        if (this.valid) this.init();
      });
    }
  }
}
