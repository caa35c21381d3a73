import type { Configuration } from '#state/tables/configuration';
import { getServerOpenDay } from '#state/utils';

/** What is offered on some days of the server. */
export interface DailyDealRow {
  id: number;
  /** Both belong to it. */
  day: readonly [from: number, to: number];
  /** Rows of the shop's table. */
  cargo: readonly number[];
  /** The price row for all that cost money, together. */
  bundle: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    dailyRecharge: readonly DailyDealRow[];
  }
}

declare module '#state/sys-data' {
  interface SysData {
    sysDailyRecharge: SysDailyRecharge;
  }
}

export const dealOfDay = (rows: readonly DailyDealRow[], day: number): DailyDealRow | undefined =>
  rows.find(({ day: [from, to] }) => from <= day && day <= to);

export class SysDailyRecharge {
  readonly dailyRechargeConf: readonly DailyDealRow[];

  constructor({ dailyRecharge }: Configuration) {
    this.dailyRechargeConf = dailyRecharge;
  }

  get today(): DailyDealRow | undefined {
    return dealOfDay(this.dailyRechargeConf, getServerOpenDay());
  }
}
