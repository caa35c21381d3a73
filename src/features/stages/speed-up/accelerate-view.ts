/*
 * Leads the player from an offer through a second window to a rewarded video, and reports success
 * through a callback. The first window hands its own watch method to the second, so the reward is
 * always granted by the first. If the SDK lets the advertisement be skipped, the second window and
 * the video are left out.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { OcclusionView, ViewObject } from '#ui/views/view-object';
import { speedUpsToday } from './speed-ups-left';

/** The place of the advertisement. */
const VIDEO = 1101;

/** Offers faster fights for a video. */
export class AccelerateView extends OcclusionView {
  SpeedUpTime = ref(Label);
  /** The player has earned it. */
  successCb: () => void = () => {};

  override start(): void {
    const { left, most } = speedUpsToday();
    this.SpeedUpTime.text = `点击观看(${left}/${most})`;
    // With no speed-ups left the window closes as it starts. A card whose effect is not 1 leads to
    // that card's function first; otherwise a tip appears.
    if (left > 0) return;
    const card = playerData.activityRechargeData.getCardInfo(PRIVILEGE_CARD_ID.LIFE_CARD);
    if (card && card.effect !== 1) sysData.sysFuncOpen.goHome(Functions.LIFE_CARD);
    else this.viewManage.showTips('今日加速次数已用完');
    this.close();
  }

  onclick(): void {
    if (cvSdk.checkSkipAD()) {
      this.#earn();
      return;
    }
    this.viewManage.open(DRD.viewObject.accelerateVideoView, view => view.init(() => this.#watch()));
  }

  #watch(): void {
    cvSdk.showRewardedVideoAd(VIDEO, state => {
      // Any other state brings only a tip and leaves this window open.
      if (state === pe_adPlayState.success) this.#earn();
      else this.viewManage.showTips('广告播放失败');
    });
  }

  #earn(): void {
    this.successCb();
    // The callback may already have destroyed this view.
    if (this.valid) this.close();
  }
}

/** Asks once more before the video, and tells of the privilege cards. */
export class AccelerateVideoView extends ViewObject {
  notice = ref(Node);
  _onClick: () => void = () => {};

  /**
   * Has to run before the button is pressed, which does nothing but close until then.
   */
  init(watch: () => void): void {
    this._onClick = watch;
    this.notice.active = !playerData.isReview;
  }

  onclickButton(): void {
    this._onClick();
    this.close();
  }

  gotoRechargeGift(): void {
    sysData.sysFuncOpen.goHome(Functions.MONTH_CARD);
  }
}
