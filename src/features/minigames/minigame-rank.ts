/*
 * Frames the ranking page with tabs and a clock that runs to the activity's end. `initData` has to
 * come first, as it keeps the activity and its bands; enabling the view then opens the chosen tab
 * and starts the clock. Tabs and refreshes go the same way through `#open`, and hiding stops the
 * clock.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { playerData } from '#state/player-data';
import { getSecond, getTimeDayString } from '#state/utils';
import { countDown, stopClock } from '#ui/kit/count-down';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { MinigamePage, type RankBand } from './minigame-page';

/**
 * They count from 1 and match the data of the tab buttons, so `tabs` is read at one less.
 */
export const RankTab = { places: 1, rewards: 2 } as const;

/** The ranking of an activity, and what its places are rewarded with when it ends. */
export class MinigameRank extends HalfFullScreenView {
  timeLb = ref(Label);
  page = ref(MinigamePage);
  node_tab = ref(Node);
  tabs = refs(Toggle);
  secInd: number = RankTab.places;
  aid = 0;
  /** In server seconds. */
  endTime = 0;
  type = 0;
  rankRewards: readonly RankBand[] = [];
  valueStr = '';
  showReward = true;

  /** Before `show`. `ownValue` is what the player has reached, who may be too low for the list. */
  initData(
    activityId: number,
    kind = 0,
    rankRewards: readonly RankBand[] = [],
    valueStr = '积分',
    showReward = true,
    ownValue = 0,
  ): void {
    this.aid = activityId;
    this.type = kind;
    this.rankRewards = rankRewards;
    this.valueStr = valueStr;
    this.showReward = showReward;
    this.page.ownValue = ownValue;
    // An activity without a known end gets 0.
    this.endTime = playerData.activityData.activityTimeMap.get(activityId) ?? 0;
  }

  override onEnable(): void {
    // Without an activity there is nothing to ask for, so neither the page nor the clock starts.
    if (!this.aid) return;
    // The view remembers its tab. With the tabs hidden, a player left on the rewards could not get
    // back to the places.
    if (!this.showReward) this.secInd = RankTab.places;
    this.node_tab.active = this.showReward;
    this.tabs[this.secInd - 1]!.checked = true;
    this.#open();
    this.setTime();
  }

  /** The ranking may have been lost on its way. */
  override refresh(): void {
    if (this.aid) this.#open();
  }

  setTime(): void {
    // Emptied first, as a ranking without rewards shows no clock and would keep the text of the
    // one before.
    this.timeLb.text = '';
    if (!this.showReward) return;
    const words = (left: number) => `倒计时：${getTimeDayString(left)}`;
    const empty = () => {
      this.timeLb.text = '';
    };
    // The time left is worked out anew from the server's end at each call, so it doesn't drift as
    // a counter would.
    countDown(this.timeLb, () => this.endTime - getSecond(), words, empty);
  }

  onClickButton(_event: unknown, data: string): void {
    const tab = Number(data);
    // A tap on the open tab would only ask the server for the same list again.
    if (tab === this.secInd) return;
    this.secInd = tab;
    this.#open();
  }

  override hide(): void {
    // Stopped before the view hides, so that it doesn't go on writing to a label nobody sees;
    // `onEnable` starts it again.
    stopClock(this.timeLb);
    super.hide();
  }

  #open(): void {
    // Nobody waits for the page: it drops replies that come too late by itself.
    void this.page.changeTab(this.secInd, this.aid, this.type, this.rankRewards, this.valueStr);
  }
}
