/*
 * Shows how long automatic fishing still runs and offers a video, a card or the switch. Opening
 * the view reads the end time and the day's count of videos through updateInfo; after that a tick
 * each second rewrites the remaining time from the stored endTime. Flipping the switch or
 * finishing a video changes the fishing state and closes the view.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Toggle } from '#engine/ui/toggle';
import { gameApi } from '#startup/game-api';
import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeTxt } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';

/** As the host counts it. */
const VIDEO = 1301;

/** A video lets the player fish automatically for a while; a card does so for good. */
export class FishingAutoView extends ViewObject {
  txtDesc = ref(Label);
  txtTime = ref(RichText);
  txtAd = ref(Label);
  nodeAd = ref(Node);
  toggleSwitch = ref(Toggle);
  nodeBuy = ref(Node);
  endTime = 0;

  override start(): void {
    this.schedule(this.updateTime, 1);
    this.updateInfo();
    if (playerData.isReview) this.nodeBuy.active = false;
  }

  updateInfo(): void {
    const { fishingData } = playerData;
    const most = sysData.sysFishing.fishParameter.dayFishingAdCountMax;
    // A missing end time counts as 0, which lies in the past, so the video is offered and the
    // switch is hidden.
    this.endTime = fishingData.getAutoFishingEndTime() ?? 0;
    // Videos left, then the day's limit: with 2 of 5 watched this reads 3/5.
    this.txtAd.text = `${most - fishingData.dayFishingAdCount}/${most}`;
    this.nodeAd.active = this.endTime < getSecond();
    this.toggleSwitch.node.active = !this.nodeAd.active;
    this.toggleSwitch.checked = !fishingData.isAuto;
    this.updateTime();
  }

  /**
   * An arrow function, so it keeps its view when handed to the scheduler. Once the end time has
   * passed, the text stays at zero instead of counting below it.
   */
  updateTime = (): void => {
    const left = getTimeTxt(Math.max(0, this.endTime - getSecond()));
    this.txtTime.text = `<b>剩余时长：<color=#659737>${left}</color></b>`;
  };

  btnBuyClick(): void {
    this.viewManage.open(DRD.viewObject.fishingCardView);
  }

  btnSwitchClick(): void {
    const { fishingData } = playerData;
    fishingData.startAutoFishing(!fishingData.isAuto, false, true);
    this.close();
  }

  btnPlayClick(): void {
    const { fishingData } = playerData;
    if (fishingData.dayFishingAdCount >= sysData.sysFishing.fishParameter.dayFishingAdCountMax) {
      this.viewManage.showTips('今天广告已看完');
      return;
    }
    cvSdk.showRewardedVideoAd(VIDEO, state => {
      if (state !== pe_adPlayState.success) {
        this.viewManage.showTips('广告播放失败！');
        return;
      }
      void gameApi.stageApi.getAdReward();
      fishingData.startAutoFishing(true, true);
      // The view may be gone by the time the video ends; fishing starts all the same, and just the
      // closing is left out.
      if (this.valid) this.close();
    });
  }
}
