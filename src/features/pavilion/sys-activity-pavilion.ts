/*
 * Holds the pavilion tables in the shape that lookups need. The constructor groups the goods by
 * their days and the check-in rows by round once, and the getters then read from these. A
 * configuration without the tables gives no groups and no rounds.
 */
import type { Configuration } from '#state/tables/configuration';
import { type CheckinRow, type DailyPropsRow, dailyGroups, groupOn, type Rounds, roundsOf } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysPavilion: SysActivityPavilion;
  }
}

export class SysActivityPavilion {
  readonly #groups: readonly DailyPropsRow[][];
  readonly #rounds: Rounds;

  constructor({ DailyPropsRef = [], ContinuousCheckinRef = [] }: Configuration) {
    this.#groups = dailyGroups(DailyPropsRef);
    this.#rounds = roundsOf(ContinuousCheckinRef);
  }

  getDayData(serverDay: number): readonly DailyPropsRow[] | undefined {
    return groupOn(this.#groups, serverDay);
  }

  getSignData(round: number): readonly CheckinRow[] | undefined {
    return this.#rounds.get(round);
  }

  /**
   * Hands out the map itself, in ascending order of rounds.
   */
  getSignDic(): Rounds {
    return this.#rounds;
  }
}
