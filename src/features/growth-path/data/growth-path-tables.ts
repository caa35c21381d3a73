/*
 * Computes the tables of the growth path from the day's number: tasks, gifts and the rewards for
 * many finished tasks. The tasks of a day are made in one place and used for two tables, the tasks
 * themselves and their assignment to days, so the ids in both agree. The stage rewards rest on the
 * number of tasks in a week.
 */
import type { GrowthGiftRow, GrowthStageRow } from '#features/growth-path/rows';
import { stageOfLevel } from '#features/tasks/data/task-tables';
import type { TaskRow } from '#features/tasks/sys-codex';
import { ItemIdStatic } from '#state/public-def/items';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';
import type { Formulas } from '#tools/tables/formulas';
import { levels } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdCoin, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } =
  ItemIdStatic;
const { alone_openBox, value_boxLevel, value_playerLevel, value_stagePass } = TaskConditionType;

/** Of a new server. */
const DAYS = 14;
const WEEK = 7;
/**
 * Must equal the number of tasks that tasksOf makes for a day, as the conditions of the stages are
 * reckoned from it.
 */
const TASKS = 4;
/**
 * The view cuts the stage table into weeks with the same number, so both must change together.
 */
const STAGES = 5;

/** What the buttons of the home screen are called in guides. */
const Guide = { box: 1, boxLevel: 2, challenge: 13, level: 8 } as const;

/** Where somebody who plays every day is by then. */
const levelOn = (day: number): number => Math.round(8 * day ** 0.55);

/**
 * Day 3, place 2 gives 24_032. Ids stay unique as long as a day has no more than ten tasks, with
 * places from 1.
 */
const idOf = (day: number, place: number) => 24_000 + 10 * day + place;

function tasksOf(day: number): TaskRow[] {
  // Day 1 asks for level 8 and 75 boxes, day 14 for level 34 and 400 boxes.
  const [level, boxes, stage] = [levelOn(day), 50 + 25 * day, stageOfLevel(levelOn(day))];
  const boxLevel = 2 + Math.floor(day * 0.8);
  const tasks: Pick<TaskRow, 'name' | 'eventConfig' | 'guide' | 'rewards'>[] = [
    {
      name: `开启${boxes}个宝箱`,
      eventConfig: [alone_openBox, boxes],
      guide: Guide.box,
      rewards: [[ItemIdBox, 10 + 5 * day]],
    },
    {
      name: `角色达到${level}级`,
      eventConfig: [value_playerLevel, level],
      guide: Guide.level,
      rewards: [[ItemIdGold, 20 + 5 * day]],
    },
    {
      name: `通过第${stage}关`,
      eventConfig: [value_stagePass, 10_000 + stage],
      guide: Guide.challenge,
      rewards: [[ItemIdExtractSkill, 1 + Math.floor(day / 4)]],
    },
    {
      name: `宝箱升到${boxLevel}级`,
      eventConfig: [value_boxLevel, boxLevel],
      guide: Guide.boxLevel,
      rewards: [[ItemIdSpeedUp, 1 + Math.ceil(day / 3)]],
    },
  ];
  // The id follows from the place in the list above, so a task put in between would change the ids
  // of those after it.
  return tasks.map((task, i) => ({ taskid: idOf(day, i + 1), type: TaskType.growth, ...task }));
}

/** The first one of each day is free, the others cost so many yuan. */
function giftsOf(day: number): GrowthGiftRow[] {
  // Ids are given in this order before the list is turned round: on day 3 the free gift is 301 and
  // the dearest 303, which then comes first in the table.
  const gifts: Pick<GrowthGiftRow, 'name' | 'cost' | 'buyMax' | 'rewards'>[] = [
    { name: '每日馈赠', cost: [0, 0], buyMax: 1, rewards: [[ItemIdGold, 20 + 2 * day]] },
    {
      name: '成长礼包',
      cost: [0, 6],
      buyMax: 2,
      rewards: [
        [ItemIdBox, 150 + 10 * day],
        [ItemIdSpeedUp, 4],
      ],
    },
    {
      name: '精进礼包',
      cost: [0, 30],
      buyMax: 1,
      rewards: [
        [day % 2 === 1 ? ItemIdExtractSkill : ItemIdExtractPet, 30],
        [ItemIdGold, 200 + 20 * day],
        [ItemIdCoin, 10_000 * day],
      ],
    },
  ];
  // Lists show the last one of the table first.
  return gifts.map((gift, i) => ({ id: 100 * day + i + 1, type: day, ...gift })).reverse();
}

/** Five for each week, for a quarter of its tasks and more up to almost all. */
const openActivityRewardRef = (): GrowthStageRow[] =>
  levels((STAGES * DAYS) / WEEK).map(id => {
    // Id 7 falls into week 2 as its stage 2. It needs 2 * floor(28 / 5) = 10 finished tasks and
    // counts for days 8 to 14. The last stage of a week needs 25 of the 28.
    const week = Math.ceil(id / STAGES);
    const stage = id - STAGES * (week - 1);
    return {
      id,
      condit: stage * Math.floor((TASKS * WEEK) / STAGES),
      rewards: [stage === STAGES ? [ItemIdGold, 500 * week] : [ItemIdExtractPet, 2 * stage * week]],
      day: [WEEK * (week - 1) + 1, WEEK * week],
    };
  });

export const formulas = {
  'taskRef.growth-path': () => levels(DAYS).flatMap(tasksOf),
  // Calls tasksOf again instead of repeating its ids; the type of a row is its day.
  OpenactivityTaskRef: () =>
    levels(DAYS).flatMap(day => tasksOf(day).map(({ taskid: taskId }) => ({ taskId, type: day }))),
  activityGiftRef: () => levels(DAYS).flatMap(giftsOf),
  openActivityRewardRef,
} satisfies Formulas;

/**
 * The first column of each pair holds ids that belong to the second.
 */
export const references: References = [
  ['OpenactivityTaskRef.taskId', 'taskRef.taskid'],
  ['activityGiftRef.rewards.0', 'itemRef.id'],
  ['openActivityRewardRef.rewards.0', 'itemRef.id'],
];
