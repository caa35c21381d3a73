import { Component } from '#engine/component';
import { overallEventTarget } from '../overall-event-target';
import { OverallEventType } from '../overall-event-type';
import { playerData } from '../player-data';
import { CycleOperType } from '../public-def/counters';
import { RedPointType } from '../public-def/red-points';

/** Seconds. */
const STEP = 60;

/** Counts how long the player has been online today. */
export class OnlineTimer extends Component {
  override start(): void {
    this.starTimer();
  }

  starTimer(): void {
    this.unscheduleAll();
    this.schedule(this.countDownOnlineTime, STEP);
  }

  countDownOnlineTime = (): void => {
    const { cycle } = playerData;
    const { Day0_onlineSec } = CycleOperType;
    cycle.updateData(Day0_onlineSec, cycle.getCysNum(Day0_onlineSec) + STEP);
    overallEventTarget.emit(OverallEventType.OnlineTimeUpdate);
    overallEventTarget.emit(OverallEventType.UpdateRedPoint, { type: RedPointType.onlineReward });
  };
}
