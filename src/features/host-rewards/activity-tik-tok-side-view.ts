/*
 * Shows the reward for starting the game from the side bar and lets the player claim it. init
 * reads the row and whether it is claimed from tiktokData, and the tiktok red point calls it
 * again. A claim that succeeds tells that red point, so the button turns grey without the click
 * handler touching it.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { tellRed, watchDots } from '#state/dots';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { setNodeGray } from '#state/utils';
import { HomeEnterViewObject } from '#ui/views/home-enter-view-object';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { inHostWords } from './host-words';
import { StartPlace } from './start-place';
import type { HostRewardRow } from './sys-seven-sign';

/** A reward for starting the game from the side bar of the host. */
export class ActivityTikTokSideView extends HomeEnterViewObject {
  rewardItemContent = ref(Node);
  getRewardBtn = ref(Button);
  /** They name the place. */
  texts = refs(Label);

  override onLoad(): void {
    watchDots(this, () => this.init(), [RedPointType.tiktok]);
    for (const label of this.texts) label.text = inHostWords(label.text);
  }

  override onDestroy(): void {
    tellRed(RedPointType.tiktok);
  }

  get #row(): HostRewardRow | undefined {
    return playerData.tiktokData.rowsOf(StartPlace.sideBar)[0];
  }

  override init(): void {
    const row = this.#row;
    // With an empty table there is no reward, and the page stays as the prefab has it.
    if (!row) return;
    PropItem.showItems(this.rewardItemContent, row.reward);
    const isClaimed = playerData.tiktokData.checkTikTokLoginRewardState(StartPlace.sideBar, row.id);
    this.getRewardBtn.interactable = !isClaimed;
    setNodeGray(this.getRewardBtn.node, isClaimed);
  }

  async onclickGetReward(): Promise<void> {
    const row = this.#row;
    // The server is asked even when the days are not met. Only after a refusal are the days looked
    // at, and the tip appears only if they are too few.
    if (!row || (await this.getAward(StartPlace.sideBar, row))) return;
    if (playerData.tiktokData.daysOf(StartPlace.sideBar) < row.task)
      viewManage.showTips('按以上步骤进入游戏后即可领取');
  }

  getAward(place: StartPlace, row: HostRewardRow): Promise<boolean> {
    return playerData.tiktokData.claim(place, row);
  }
}
