import { Component } from '#engine/component';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';

/** Keeps the houses of the player in step with their timers, also while nobody looks at them. */
export class BuildingTimers extends Component {
  override onLoad(): void {
    overallEventTarget.onFor(this)('CycleTimeChange', timer => playerData.manorData.followTimer(timer));
  }
}
