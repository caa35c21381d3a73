import { Component } from '#engine/component';
import { gameApi, MsgCode } from '#startup/game-api';
import { oneAtATime } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import { RUNNING } from '../role/role-box';

/** Seconds between two questions whether it is over: the server may refuse them, or its clock be a little behind. */
const PAUSE = 3;

/** Ends a level-up of the box when its time has come. The server has the last word. */
export class BoxTimer extends Component {
  #nextAsk = 0;

  override start(): void {
    this.schedule(this.check, 1);
  }

  check = oneAtATime(async () => {
    const { role } = playerData;
    if (role._roleData.boxUpStage !== RUNNING || role.getUpgradesTime() > 0) return;
    if (getSecond() < this.#nextAsk) return;
    this.#nextAsk = getSecond() + PAUSE;
    const result = await gameApi.boxApi.getBoxInfo();
    if (result.code === MsgCode.OK && result.data.boxUpStage !== RUNNING) role.upgradesBoxEnd(result.data);
  });
}
