import { Component } from '#engine/component';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { requestMineData } from './mine-state';

/** The mine's card makes room for more pickaxes. Only the server says how many, and since when the next one is made. */
export class MineCardAtHome extends Component {
  override onLoad(): void {
    overallEventTarget.onFor(this)('UpdateActivityRecharge', () => {
      if (playerData.homeData?.isCardNew) void requestMineData();
    });
  }
}
