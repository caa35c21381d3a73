import type { Lent } from '#state/parts';
import { playerData } from '#state/player-data';

declare module '#features/home-park/sys-home' {
  interface SysHome extends Lent<StatueDots> {}
}

/** What waits for the player at the statue. */
export class StatueDots {
  checkStatueCondition(): boolean {
    const { statueData } = playerData;
    return statueData.getPrayRed() || statueData.getUpgradeRed();
  }
}
