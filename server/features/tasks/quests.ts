import { achievementChains, type TaskRow } from '#features/tasks/sys-codex';
import type { Context, Feature } from '#server/feature';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { beginTasks, forgetTasks, isTaskLeft, meets } from '#server/tasks';
import { dayNumber, weekDay } from '#startup/game-calendar';
import { CycleOperType } from '#state/public-def/counters';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';

declare module '#server/players' {
  interface Player {
    quests: {
      /** Of the tasks that he has now; numbered as `dayNumber` does, weeks by their Monday. */
      day: number;
      week: number;
      /** Up to when his time online has been counted. */
      seen: number;
    };
  }
}

const { system_onlineMinute, total_activeCoin, total_activeWeekCoin } = TaskConditionType;

const { Day0_onlineSec } = CycleOperType;

const rowsOf = (...types: TaskType[]) =>
  tables.taskRef.filter(({ type }) => types.some(each => each === type));
const daily = rowsOf(TaskType.daily, TaskType.dailyActive, TaskType.online);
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
  const week = day - weekDay(now) + 1;
  if (quests.day !== day) {
    quests.day = day;
    forget(total_activeCoin, system_onlineMinute);
    forgetTasks(player, daily);
  }
  if (quests.week !== week) {
    quests.week = week;
    forget(total_activeWeekCoin);
    forgetTasks(player, weekly);
  }
}

/** Minutes, after which no task waits for more. */
const MOST = Math.max(
  ...tables.taskRef.map(({ eventConfig: [kind, minutes = 0] }) =>
    kind === system_onlineMinute ? minutes : 0,
  ),
);

/** The client adds whole minutes and can be almost one ahead, so that a minute counts from its beginning. */
function countTime({ cycles, quests }: Player, { now, reach }: Context): void {
  if (now === quests.seen) return;
  const seconds = (cycles[Day0_onlineSec] ?? 0) + now - quests.seen;
  cycles[Day0_onlineSec] = seconds;
  quests.seen = now;
  reach(system_onlineMinute, Math.min(MOST, Math.ceil(seconds / 60)));
}

const isOffered = (player: Player, { condition: [first = []] = [] }: TaskRow) =>
  first.length === 0 || meets(player, first);

/** Tasks of each day and each week, and achievements. */
export default {
  begin(player, { now }) {
    player.quests ??= { day: 0, week: 0, seen: now };
    player.quests.seen = now;
    renew(player, now);
  },
  dayOver(player, { now }) {
    player.quests.seen = now;
    renew(player, now);
  },
  newDay: player => void beginTasks(player),
  asked: countTime,
  leave: countTime,
  tasks(player) {
    const next = chains.flatMap(chain => chain.find(row => isTaskLeft(player, row)) ?? []);
    return [...daily, ...weekly, ...next.filter(row => isOffered(player, row))];
  },
  taskDone(_player, { taskid }, { count }) {
    const { type, activeCoin } = tables.taskRef.find(row => row.taskid === taskid) ?? {};
    const points = pointsOf[type ?? 0];
    if (points && activeCoin) count(points, activeCoin);
  },
} satisfies Feature;
