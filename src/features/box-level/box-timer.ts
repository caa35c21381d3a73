import { Component } from '#engine/component';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { RUNNING } from '../role/role-box';

/** Ends a level-up of the box when its time has come. The server has the last word. */
export class BoxTimer extends Component {
  #isAsking = false;

  override start(): void {
    this.schedule(this.check, 1);
  }

  check = (): void => {
    const { role } = playerData;
    if (this.#isAsking || role._roleData.boxUpStage !== RUNNING || role.getUpgradesTime() > 0) return;
    this.#isAsking = true;
    gameApi.boxApi.getBoxInfo(result => {
      this.#isAsking = false;
      if (result.code === MsgCode.OK && result.data.boxUpStage !== RUNNING) role.upgradesBoxEnd(result.data);
    });
  };
}
