/*
 * Generates a week of daily tasks and the table that assigns them to days. tasksOf builds the four
 * tasks of one day from its number; one formula collects them as task rows, the other keeps only
 * their ids by group and day. Both call tasksOf, so the ids agree.
 */
import type { DayTasksRow } from '#features/daily-tasks/day-tasks';
import type { TaskRow } from '#features/tasks/sys-codex';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import { characters } from '#state/public-def/materials';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';
import type { Formulas } from '#tools/tables/formulas';
import { levels } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } = ItemIdStatic;
const { alone_openBox, system_onlineMinute } = TaskConditionType;

/** The activities of a day run for a week, and then again. */
const DAYS = 7;
/**
 * An activity picks its group by the first number of its clientData.
 */
const GROUP = 1;
/** What guides call the box on the home screen. */
const BOX = 1;

/**
 * Day 1 starts with 23101 and day 7 ends with 23704. Claims are stored with these ids, so a new
 * numbering would no longer match them.
 */
const idOf = (day: number, place: number) => 23_000 + 100 * day + place;

/** Each day asks for a little more than the one before. */
function tasksOf(day: number): TaskRow[] {
  const boxes = (amount: number) => ({
    name: `开启${amount}个宝箱`,
    eventConfig: [alone_openBox, amount],
    guide: BOX,
  });
  // These have no guide, so the page offers no way to go for them.
  const online = (minutes: number) => ({
    name: `今日在线${minutes}分钟`,
    eventConfig: [system_onlineMinute, minutes],
  });
  // Day 1 asks for 10 minutes and for 30, 80 and 160 boxes, day 7 for 25 minutes and for 90, 200
  // and 400. The minutes rise only every second day: days 1 and 2 both ask for 10.
  const tasks: [ReturnType<typeof boxes> | ReturnType<typeof online>, ItemPair][] = [
    [online(5 + 5 * Math.ceil(day / 2)), [ItemIdSpeedUp, 1 + Math.ceil(day / 2)]],
    [boxes(20 + 10 * day), [ItemIdGold, 20 + 5 * day]],
    [boxes(60 + 20 * day), [ItemIdExtractPet, 1 + Math.floor(day / 4)]],
    [boxes(120 + 40 * day), [ItemIdExtractSkill, 1 + Math.floor(day / 3)]],
  ];
  // Picked by the task's place, so the same place gives the same one every day. There must be at
  // least as many as tasks, as the `!` below checks nothing.
  const words = Object.values(characters);
  return tasks.map(([task, reward], i) => ({
    taskid: idOf(day, i + 1),
    type: TaskType.activityDay,
    ...task,
    rewards: [reward, [words[i]!, 1]],
  }));
}

const activityGenericDailyTaskRef = (): DayTasksRow[] =>
  levels(DAYS).map(day => ({ group: GROUP, day, task: tasksOf(day).map(({ taskid }) => taskid) }));

export const formulas = {
  'taskRef.activity-days': () => levels(DAYS).flatMap(tasksOf),
  activityGenericDailyTaskRef,
} satisfies Formulas;

export const references: References = [['activityGenericDailyTaskRef.task', 'taskRef.taskid']];
