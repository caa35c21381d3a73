import { Component } from '#engine/component';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { comeBack } from './days';

/** Who plays past midnight has another day, as the server counts too. */
export class SignInDays extends Component {
  override onLoad(): void {
    overallEventTarget.on('updateDayAlarmClock', this.#begin, this);
  }

  #begin = (): void => {
    comeBack(playerData.sevenSign);
    tellRed(RedPointType.sevenSign);
  };
}
