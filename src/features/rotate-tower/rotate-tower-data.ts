import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import type { RotateTowerBossRow } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    rotateTowerData: RotateTowerData;
  }
}

export type RotateTowerInfo = ReplyOf<'connector.pataHandler.onPataInfo'>;

/** Seconds from the beginning of a period in which the last one is settled. */
const SETTLING = 300;

/** The period of the rotate tower, with what the player has reached in it. */
export class RotateTowerData {
  /** Nothing until it was fetched. */
  rotateTowerInfo: RotateTowerInfo | null = null;

  /** Fights of today. */
  get used(): number {
    return playerData.cycle.getCysNum(CycleOperType.Day0_pata);
  }

  get left(): number {
    return sysData.sysRotateTower.rotateTowerConfigRef.challengeNumbers - this.used;
  }

  /** Of the boss whom the player fights. */
  get config(): RotateTowerBossRow | undefined {
    const { area = 0, type = 0, diff = 0 } = this.rotateTowerInfo ?? {};
    return sysData.sysRotateTower.getRotateTowerBossConfig(area, type, diff);
  }

  /** Nobody can beat a stronger boss: what counts now is the damage. */
  get isAtTop(): boolean {
    const { area = 0, type = 0, diff = 0 } = this.rotateTowerInfo ?? {};
    return sysData.sysRotateTower.checkDiffIsMaxDiff(area, type, diff);
  }

  async fetch(): Promise<void> {
    this.rotateTowerInfo = (await gameApi.copyApi.onPataInfo()) ?? this.rotateTowerInfo;
  }

  /** Nobody fights then. */
  get isSettling(): boolean {
    return getSecond() < (this.rotateTowerInfo?.begin ?? 0) + SETTLING;
  }

  checkRotateTowerClgRed(): boolean {
    return !this.isSettling && this.used === 0;
  }
}
