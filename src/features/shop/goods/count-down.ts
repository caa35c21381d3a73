/*
 * Keeps a label counting down the seconds to the time stored under the cycle counter
 * Reset_time_Day0.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { getSecond } from '#state/utils';
import { countDown } from '#ui/kit/count-down';

/** Counts down to the next day of the game. */
export class ShopLimiBuyCountDown extends Component {
  label = ref(Label);

  override start(): void {
    this.setShountDownTime();
  }

  setShountDownTime(): void {
    // A function, so that the counter is read again whenever the remaining time is worked out. An
    // end of 1000 at second 940.5 gives 59.
    const end = () => playerData.cycle.getCysNum(CycleOperType.Reset_time_Day0);
    countDown(this.label, () => Math.floor(end() - getSecond()), '');
  }
}
