import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { playerData } from '#state/player-data';
import { loadUIRole } from '#state/utils';

/** The player, who looks for company beside the free places. */
export class WaitingFigure extends Component {
  model = ref(Node);

  override start(): void {
    const { roleType = 1, equipSkinSet } = playerData.role._roleData;
    void loadUIRole(playerData.getNewModel(roleType, equipSkinSet), this.model);
  }
}
