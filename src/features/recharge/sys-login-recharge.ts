/*
 * Keeps the tables of paid sign-ins and sign funds and picks rows from them by group. The three
 * tables are optional and count as empty when absent. A group means something different in each: a
 * plain key for the extra rewards and the sign funds, a range for the sign-in of the month.
 */
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import type { LoginMonthRow, LoginRechargeRow, SignFundDayRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysLoginRecharge: SysLoginRecharge;
  }
}

/** The days of sign funds and of the sign-in of the month. */
export class SysLoginRecharge {
  readonly loginRechargeRef: ReadonlyMap<number, LoginRechargeRow[]>;
  readonly loginMonthRef: readonly LoginMonthRow[];
  readonly loginRechargeGiftRef: readonly SignFundDayRow[];

  constructor(tables: Configuration) {
    this.loginRechargeRef = groupBy(tables.loginRechargeRef ?? [], ({ group }) => group);
    this.loginMonthRef = tables.loginMonthRef ?? [];
    this.loginRechargeGiftRef = tables.loginRechargeGiftRef ?? [];
  }

  getLoginRechargeRefByGroup(group: number): LoginRechargeRow[] | undefined {
    // Gives undefined for an unknown group, unlike the two filters below, which give an empty
    // list.
    return this.loginRechargeRef.get(group);
  }

  getLoginMonthRefByGroup(value: number): LoginMonthRow[] {
    // A row with the range [3, 5] is found for 3, 4 and 5; where ranges overlap, the rows of both
    // come back.
    return this.loginMonthRef.filter(({ group: [from, to] }) => from <= value && value <= to);
  }

  getLoginRechargeGiftRefByGroup(group: number): SignFundDayRow[] {
    return this.loginRechargeGiftRef.filter(row => row.group === group);
  }
}
