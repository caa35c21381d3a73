import { GameRoute } from '#messages/game-route';
import { CCError } from '#startup/cc-log';
import { serverClock, serverTime } from '#startup/clock';
import { gameApi, MsgCode } from '#startup/game-api';
import { nextMonthStart } from '#startup/game-calendar';
import { overallEventTarget } from '../overall-event-target';
import { playerData } from '../player-data';
import { CycleOperType } from '../public-def/counters';

declare module '../player-data' {
  interface PlayerData {
    cycle: TimeData;
  }
}

/** The server's counters that start anew each day, week or month, and its end times, by `CycleOperType`. */
export class TimeData {
  /** Seconds that one speed-up item takes off a timer. */
  readonly itemtime = 300;

  constructor(public cycledata: Record<number, number> = {}) {}

  getCysNum(counter: number): number {
    return this.cycledata[counter] ?? 0;
  }

  updateData(counter: number, value: number): void {
    this.cycledata[counter] = value;
    overallEventTarget.emit('CycleTimeChange', counter);
  }

  /** For what the player has done once more, or so many times. */
  countUp(counter: number, by = 1): void {
    this.updateData(counter, this.getCysNum(counter) + by);
  }

  /** For a new day. Completes in any case; the old counters stay when the server does not answer. */
  async getCycleRefresh(): Promise<void> {
    const result = await gameApi.request(GameRoute.connector_playerHandler_getCycleRefresh, {});
    if (result.code === MsgCode.OK) {
      this.cycledata = result.data.cycleRefresh ?? {};
      void this.updateDailyItem();
    } else CCError('onDayAlarmClock:', result);
  }

  /** Claims the gift of the day, once. */
  async updateDailyItem(): Promise<void> {
    if (this.getCysNum(CycleOperType.Day0_dailyItem) >= 1) return;
    this.updateData(CycleOperType.Day0_dailyItem, 1);
    const reply = await gameApi.askOnce(GameRoute.connector_playerHandler_dailyItemGet, {});
    if (reply) await playerData.bag.resultData(reply.rewards, true);
  }

  /** When the next month begins for all players, in milliseconds of the local clock. */
  static getNextMonth0(): number {
    return (nextMonthStart(serverTime()) + serverClock.curServerTime) * 1000;
  }
}
