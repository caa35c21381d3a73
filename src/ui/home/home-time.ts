import { Component } from '#engine/component';
import { runAt } from '#state/global-timer-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { getSecond } from '#state/utils';
import type { HomeTimer } from '../views/slots';
import { viewManage } from '../views/view-manage';

/** The player's timers: each is an end time among the cycle counters. */
export class HomeTime extends Component implements HomeTimer {
  override onLoad(): void {
    viewManage.homeTime = this;
  }

  override start(): void {
    this.upCountdown();
  }

  override onDestroy(): void {
    if (viewManage.homeTime === this) viewManage.homeTime = null;
  }

  getEndTime(kind: number): number {
    return playerData.cycle.getCysNum(kind);
  }

  getCountdown(kind: number): number {
    return Math.max(0, this.getEndTime(kind) - getSecond());
  }

  /** An end time has changed. Views that show a timer hear when it is over. */
  upCountdown(): void {
    for (const kind of kinds) {
      const end = this.getCountdown(kind) > 0 ? this.getEndTime(kind) : 0;
      runAt(end, kind, () => overallEventTarget.emit('CycleTimeChange', kind));
    }
  }
}

const kinds = Object.values(CycleOperType).filter(kind => kind > CycleOperType.TimeRecord_Min);
