/*
 * Decides which daily, weekly and achievement tasks a player has, and starts the first two kinds
 * afresh when their day or week is over. The state lives in `player.quests`: two numbers tell
 * which day and week the present tasks belong to, the others measure time online. `begin` and
 * `newDay` both go through `renew`, which changes nothing while these numbers still match.
 * Finished daily and weekly tasks feed point totals, which `renew` clears together with the tasks.
 */
import { achievementChains, type TaskRow } from '#features/tasks/sys-codex';
import { dayNumber, weekDay } from '#startup/game-calendar';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';
import type { Feature } from '../feature';
import type { Player } from '../players';
import { tables } from '../tables';
import { beginTasks, forgetTasks, isTaskLeft, meets } from '../tasks';

declare module '#server/players' {
  interface Player {
    quests: {
      /** Of the tasks that he has now; numbered as `dayNumber` does, weeks by their Monday. */
      day: number;
      week: number;
      /** Of today. */
      secondsOnline: number;
      /** When he was last counted as online. */
      seen: number;
    };
  }
}

const { system_onlineMinute, total_activeCoin, total_activeWeekCoin } = TaskConditionType;

const rowsOf = (...types: TaskType[]) =>
  tables.taskRef.filter(({ type }) => types.some(each => each === type));
const daily = rowsOf(TaskType.daily, TaskType.dailyActive);
const weekly = rowsOf(TaskType.week, TaskType.weekActive);
const chains = achievementChains(rowsOf(TaskType.achievement), id =>
  tables.taskRef.find(({ taskid }) => taskid === id),
);

/** Where the points of a finished task go. */
const pointsOf: Partial<Record<number, TaskConditionType>> = {
  [TaskType.daily]: total_activeCoin,
  [TaskType.week]: total_activeWeekCoin,
};

/** Tasks of a day or a week that is over begin anew, with all that they count. */
function renew(player: Player, now: number): void {
  const { info, quests } = player;
  const forget = (...conditions: TaskConditionType[]) => {
    info.taskConditions = {
      ...info.taskConditions,
      ...Object.fromEntries(conditions.map(condition => [condition, 0])),
    };
  };
  const day = dayNumber(now);
  // Monday counts as 1, so a Wednesday numbered 100 gives 100 - 3 + 1 = 98, the number of its
  // Monday.
  const week = day - weekDay(now) + 1;
  if (quests.day !== day) {
    Object.assign(quests, { day, secondsOnline: 0 });
    forget(total_activeCoin, system_onlineMinute);
    forgetTasks(player, daily);
  }
  if (quests.week !== week) {
    quests.week = week;
    forget(total_activeWeekCoin);
    forgetTasks(player, weekly);
  }
}

const isOffered = (player: Player, { condition: [first = []] = [] }: TaskRow) =>
  first.length === 0 || meets(player, first);

/** Tasks of each day and each week, and achievements. */
export default {
  begin(player, { now }) {
    // The zeros are replaced at once by `renew` below, which sees another day and week.
    player.quests ??= { day: 0, week: 0, secondsOnline: 0, seen: now };
    // Moved up to now, so that the time away is not added by the next `answered`.
    player.quests.seen = now;
    renew(player, now);
  },
  newDay(player, { now }) {
    renew(player, now);
    // Has to follow `renew`, which would otherwise forget the tasks just begun.
    beginTasks(player);
  },
  answered(player, { now, reach }) {
    const { quests } = player;
    // Seconds are summed and rounded down only for the report, so no remainder is lost: 100 s and
    // 30 s more make 130 s, reported as 2 minutes.
    quests.secondsOnline += now - quests.seen;
    quests.seen = now;
    reach(system_onlineMinute, Math.floor(quests.secondsOnline / 60));
  },
  tasks(player) {
    // A chain offers just its first task that is left; a finished chain yields an empty list,
    // which `flatMap` drops.
    const next = chains.flatMap(chain => chain.find(row => isTaskLeft(player, row)) ?? []);
    return [...daily, ...weekly, ...next.filter(row => isOffered(player, row))];
  },
  taskDone(_player, { taskid }, { count }) {
    const { type, activeCoin } = tables.taskRef.find(row => row.taskid === taskid) ?? {};
    const points = pointsOf[type ?? 0];
    // Achievements have no entry in `pointsOf`, so they count towards neither total.
    if (points && activeCoin) count(points, activeCoin);
  },
} satisfies Feature;
