import { Component } from '#engine/component';
import { tellRed } from '../dots';
import { overallEventTarget } from '../overall-event-target';
import { playerData } from '../player-data';
import { CycleOperType } from '../public-def/counters';
import { RedPointType } from '../public-def/red-points';
import { getSecond } from '../utils/server-time';

/** Seconds. */
const STEP = 60;

/** Counts how long the player has been online today. */
export class OnlineTimer extends Component {
  /** As they were when it last counted; the server's own count can take their place. */
  #counters: object | null = null;
  /** The server's time up to which it has counted them. */
  #countedTo = 0;

  override start(): void {
    this.starTimer();
  }

  starTimer(): void {
    this.unscheduleAll();
    this.#noteTime();
    this.schedule(this.countDownOnlineTime, STEP);
  }

  #noteTime(): void {
    this.#counters = playerData.cycle.cycledata;
    this.#countedTo = getSecond();
  }

  /** Also the steps that were missed while the game was hidden. */
  countDownOnlineTime = (): void => {
    const { cycle } = playerData;
    const { Day0_onlineSec } = CycleOperType;
    const isKnown = cycle.cycledata === this.#counters;
    const steps = isKnown ? Math.max(1, Math.round((getSecond() - this.#countedTo) / STEP)) : 1;
    this.#noteTime();
    cycle.countUp(Day0_onlineSec, steps * STEP);
    overallEventTarget.emit('OnlineTimeUpdate');
    tellRed(RedPointType.onlineReward);
  };
}
