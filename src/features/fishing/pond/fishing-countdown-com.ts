/*
 * Refreshes two countdowns once a second from the end times in fishingData, so nothing is counted
 * down here and a missed tick does no harm.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeTxt } from '#state/utils';
import { openTicketUse } from '../tickets/fishing-over-time-view';

/** How long the player can still fish, and how long he does so automatically. */
export class FishingCountdownCom extends Component {
  nodeTime = ref(Node);
  pbTime = ref(ProgressBar);
  txtTime = ref(Label);
  txtOther = ref(Label);

  override start(): void {
    this.schedule(this.refresh, 1);
    this.refresh();
  }

  refresh = (): void => {
    const { serverData, autoFishingEndTime, isAuto, hasCard } = playerData.fishingData;
    const now = getSecond();
    // A missing or past end gives 0, never a negative time.
    const left = Math.max(0, (serverData.fisingEndTime ?? 0) - now);
    this.txtTime.text = `剩余 ${getTimeTxt(left)}`;
    // With 150 seconds left of a duration of 600 the bar stands at 0.25.
    this.pbTime.progress = left / sysData.sysFishing.fishParameter.fishingDuration;
    const granted = Math.max(0, autoFishingEndTime - now);
    // A card holder gets no second countdown, even if granted time is left.
    this.txtOther.node.active = isAuto && !hasCard && granted > 0;
    this.txtOther.text = `自动钓鱼 ${getTimeTxt(granted)}`;
  };

  btnAddClick(): void {
    openTicketUse();
  }
}
