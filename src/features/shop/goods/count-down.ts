import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { getSecond, getTimeTxt } from '#state/utils';

/** Counts down to the next day of the game. */
export class ShopLimiBuyCountDown extends Component {
  label = ref(Label);

  override start(): void {
    this.setShountDownTime();
  }

  setShountDownTime(): void {
    this.unscheduleAll();
    this.schedule(this.#show, 1);
    this.#show();
  }

  #show = (): void => {
    const end = playerData.cycle.getCysNum(CycleOperType.Reset_time_Day0);
    this.label.text = getTimeTxt(Math.max(0, Math.floor(end - getSecond())));
  };
}
