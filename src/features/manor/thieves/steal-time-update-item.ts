import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { formatMinute } from '#startup/c-util';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import { countDown, stopClock } from '#ui/kit/count-down';

/** How long the player's own theft still takes, wherever he is. */
export class StealTimeUpdateItem extends Component {
  stealingTimer = ref(Node);
  stealingTime = ref(Label);

  init(): void {
    const { endtime = 0 } = playerData.manorData.record ?? {};
    this.stopTimer();
    if (endtime <= 0) return;
    this.stealingTimer.active = true;
    countDown(
      this.stealingTime,
      () => endtime - getSecond(),
      formatMinute,
      () => this.flushStealStatus(),
    );
  }

  /** Asks once for the loot, which comes by itself; also when the theft has ended while the player was away. */
  flushStealStatus(): void {
    void gameApi.homeManorApi.onReqPlunderAward();
    Object.assign(playerData.manorData.record ?? {}, { endtime: 0 });
    this.stopTimer();
  }

  stopTimer(): void {
    stopClock(this.stealingTime);
    this.stealingTimer.active = false;
  }
}
