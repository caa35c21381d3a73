import { Component } from '#engine/component';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';

/** Reminds the player on the home screen when his study has ended. */
export class StudyReminder extends Component {
  override onLoad(): void {
    overallEventTarget.onFor(this)('CycleTimeChange', counter => {
      if (counter === CycleOperType.HomeTalentEnd) playerData.study.toSubscribe();
    });
  }

  override start(): void {
    playerData.study.toSubscribe();
  }
}
