import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { isFull, isInTeam, isLeading, isReady, membersOf } from './own-team';

/** Lets a full team that is ready begin by itself, if its leader wants it so. */
export class AutoStart {
  autoFight = false;
  /** Seconds left. */
  autoStartCount = 0;

  /** Somebody has come or gone, or a fight is over. */
  reset(): void {
    this.autoStartCount = sysData.sysCopy.copyParamRef.TeamCopyAutoStartTime;
  }

  /** Once a second: what is left, or nothing while it has to wait. */
  tick(isInWar: boolean): number | undefined {
    const own = playerData.getPlayerId();
    const areReady = () => membersOf().every(({ id }) => id === own || isReady(id));
    if (!this.autoFight || isInWar || !isInTeam() || !isLeading() || !isFull() || !areReady())
      return undefined;
    return this.autoStartCount--;
  }
}
