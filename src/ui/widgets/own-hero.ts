import { Component } from '#engine/component';
import { playerData } from '#state/player-data';
import { loadUIRole } from '#state/utils';

/** The player's own hero on a banner, where a stranger would say nothing. */
export class OwnHero extends Component {
  override start(): void {
    const { roleType = 1, equipSkinSet } = playerData.role._roleData;
    void loadUIRole(playerData.getNewModel(roleType, equipSkinSet), this.node);
  }
}
