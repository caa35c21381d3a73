import { type Feature, serve } from '#server/feature';
import type { Player } from '#server/players';
import { DAY, dayNumber, dayStart, nextMonthStart, weekDay } from '#startup/game-calendar';
import { CycleOperType } from '#state/public-def/counters';

interface Cycle {
  /** Where the end of the running one stands. */
  reset: number;
  from: number;
  to: number;
  /** In server seconds. */
  end(now: number): number;
}

const cycles: readonly Cycle[] = [
  {
    reset: CycleOperType.Reset_time_Day0,
    from: CycleOperType.Day0_Min,
    to: CycleOperType.Day0_Max,
    end: now => dayStart(dayNumber(now)) + DAY,
  },
  {
    reset: CycleOperType.Reset_time_Week0,
    from: CycleOperType.Week0_Min,
    to: CycleOperType.Week0_Max,
    end: now => dayStart(dayNumber(now) - weekDay(now) + 8),
  },
  {
    reset: CycleOperType.Reset_time_Month0,
    from: CycleOperType.Month0_Min,
    to: CycleOperType.Month0_Max,
    end: nextMonthStart,
  },
];

/** Counters of days, weeks and months that are over begin anew. */
function renew({ cycles: counters }: Player, now: number): void {
  for (const { reset, from, to, end } of cycles) {
    if (now < (counters[reset] ?? 0)) continue;
    for (const key of Object.keys(counters).map(Number)) if (key >= from && key <= to) delete counters[key];
    counters[reset] = end(now);
  }
}

/** What the player has done today, this week and this month. */
export default {
  begin: (player, { now }) => renew(player, now),
  newDay(player, { now, push }) {
    renew(player, now);
    push('onDailyClear', {});
  },
  login: player => ({ cycleRefresh: player.cycles }),
  services: [serve('connector.playerHandler.getCycleRefresh', player => ({ cycleRefresh: player.cycles }))],
} satisfies Feature;
