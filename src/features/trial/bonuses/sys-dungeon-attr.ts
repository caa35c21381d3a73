import type { Configuration } from '#state/tables/configuration';
import type { BonusGroupRow, BonusRow } from '../rows';

declare module '#state/sys-data' {
  interface SysData {
    sysDungeonAttr: SysDungeonAttr;
  }
}

/** The bonuses that the player can take into the trial. */
export class SysDungeonAttr {
  readonly confAttrSelectRef: readonly BonusGroupRow[];
  readonly confAttrRef: ReadonlyMap<number, BonusRow>;

  constructor({ copyTrialAttrRef = [], copyTrialAttrBuffRef = [] }: Partial<Configuration>) {
    this.confAttrSelectRef = copyTrialAttrRef;
    this.confAttrRef = new Map(copyTrialAttrBuffRef.map(row => [row.id, row]));
  }

  getAttrConf(bonusId: number): BonusRow | undefined {
    return this.confAttrRef.get(bonusId);
  }

  /** The title of the group that the bonus belongs to. */
  getAttrTit(bonusId: number): string {
    return this.confAttrSelectRef.find(({ group }) => group.includes(bonusId))?.name ?? '';
  }
}
