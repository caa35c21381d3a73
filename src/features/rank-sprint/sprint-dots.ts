import { Component } from '#engine/component';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { runningSprints } from './activity-rank-promote-data';

/** What a player has done in some window may have earned him a gift. */
export class SprintDots extends Component {
  override onLoad(): void {
    overallEventTarget.on('ViewObjectClose', this.#check, this);
  }

  #check = (): void => {
    for (const { group } of runningSprints())
      playerData.actRankPromote.checkRankPromoteOpenAndRedUp(group.id);
  };
}
