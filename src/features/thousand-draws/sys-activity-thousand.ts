/*
 * Indexes the three configuration tables of the draws once, at construction, for lookups by group,
 * id, cycle or round. A table that is absent becomes an empty map, so callers get undefined rather
 * than a failure.
 */
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import type { MilestoneRow, PrizeRow, RoundRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysActThousand: SysActivityThousand;
  }
}

export class SysActivityThousand {
  readonly lotteryGroupConf: ReadonlyMap<number, readonly MilestoneRow[]>;
  readonly thousandRewardConf: ReadonlyMap<number, PrizeRow>;
  /** By cycle. */
  readonly thousandTurnConf: ReadonlyMap<number, readonly RoundRow[]>;
  /** By cycle and round, such as "1+3". */
  readonly thousandTurnRoundConf: ReadonlyMap<string, RoundRow>;

  constructor({
    thousandLottery = [],
    thousandLotteryRewardRef = [],
    thousandLotteryTableRef = [],
  }: Configuration) {
    this.lotteryGroupConf = groupBy(thousandLottery, ({ group }) => group);
    this.thousandRewardConf = new Map(thousandLotteryRewardRef.map(row => [row.id, row]));
    this.thousandTurnConf = groupBy(thousandLotteryTableRef, ({ group }) => group);
    // A joined string serves as key because a Map compares arrays by identity. Of two rows with
    // the same cycle and round, the later wins.
    this.thousandTurnRoundConf = new Map(
      thousandLotteryTableRef.map(row => [`${row.group}+${row.round}`, row]),
    );
  }

  /**
   * Undefined for round 0 and for the round after the last wheel, which is how canPlay knows that
   * there is nothing to play.
   */
  getTurnConfByRound(group: number, round: number): RoundRow | undefined {
    return this.thousandTurnRoundConf.get(`${group}+${round}`);
  }
}
