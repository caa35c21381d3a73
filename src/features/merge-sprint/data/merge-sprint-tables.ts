/*
 * Computes the rows of the sprint's three tables and the matching rows for the table of all tasks.
 * Tasks and gifts are made per day, milestones once for the whole sprint. Both task tables take
 * their rows from tasksOf, so ids and targets agree between them, and references names the columns
 * that hold ids of tasks and items.
 */
import type { SprintGift, SprintMilestone, SprintTask } from '#features/merge-sprint/rows';
import type { TaskRow } from '#features/tasks/sys-codex';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';
import type { Formulas } from '#tools/tables/formulas';
import { levels } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } = ItemIdStatic;

const GROUP = 1;
const DAYS = 5;
/** What guides call the box on the home screen. */
const BOX = 1;

/**
 * Each day has its own hundred: day 2, place 1 gives 39201. Tasks take places 1 to 4 and gifts 50
 * to 52, so they share no id.
 */
const idOf = (day: number, place: number) => 39_000 + 100 * day + place;

/** They stay until the end, so those of the last days ask for less than a whole day's work. */
function tasksOf(day: number): TaskRow[] {
  // Day 1 asks for 30, 80, 150 and 300 boxes; on day 5 the last target is 500.
  const goals: [boxes: number, ItemPair][] = [
    [30, [ItemIdSpeedUp, 1 + day]],
    [80, [ItemIdGold, 20 + 5 * day]],
    [150, [ItemIdExtractPet, 1]],
    [250 + 50 * day, [ItemIdExtractSkill, 2]],
  ];
  return goals.map(([amount, reward], i) => ({
    taskid: idOf(day, i + 1),
    type: TaskType.activityDay,
    name: `开启${amount}个宝箱`,
    eventConfig: [TaskConditionType.alone_openBox, amount],
    guide: BOX,
    rewards: [reward],
  }));
}

const activityGeneric38TaskRef = (): SprintTask[] =>
  levels(DAYS).flatMap(day =>
    tasksOf(day).map(({ taskid, eventConfig }) => ({ group: GROUP, taskId: taskid, type: day, eventConfig })),
  );

/**
 * Cost 6 brings 180 gold and 3 extracts, cost 30 brings 900 and 15. Paid costs have to be even, or
 * half an extract would result.
 */
const activityGeneric38GiftRef = (): SprintGift[] =>
  levels(DAYS).flatMap(day =>
    [0, 6, 30].map((cost, i) => ({
      group: GROUP,
      id: idOf(day, 50 + i),
      type: day,
      cost,
      name: ['免费礼包', '冲刺礼包', '豪华冲刺礼包'][i]!,
      rewards: [
        [ItemIdGold, cost === 0 ? 10 * day : 30 * cost],
        cost === 0 ? [ItemIdBox, 5 * day] : [day % 2 === 1 ? ItemIdExtractPet : ItemIdExtractSkill, cost / 2],
      ],
    })),
  );

/**
 * The last step, 20, is four tasks on each of five days, so it depends on DAYS and on the number
 * of goals.
 */
const activityGeneric38AllTaskRef = (): SprintMilestone[] =>
  [3, 7, 11, 15, 20].map((condit, i) => ({
    group: GROUP,
    id: i + 1,
    condit,
    rewards: [[i % 2 === 0 ? ItemIdGold : ItemIdExtractSkill, i % 2 === 0 ? 100 * (i + 1) : 2 * (i + 1)]],
  }));

export const formulas = {
  'taskRef.merge-sprint': () => levels(DAYS).flatMap(tasksOf),
  activityGeneric38TaskRef,
  activityGeneric38GiftRef,
  activityGeneric38AllTaskRef,
} satisfies Formulas;

export const references: References = [
  ['activityGeneric38TaskRef.taskId', 'taskRef.taskid'],
  ['activityGeneric38GiftRef.rewards.0', 'itemRef.id'],
  ['activityGeneric38AllTaskRef.rewards.0', 'itemRef.id'],
];
