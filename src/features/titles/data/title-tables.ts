/*
 * Builds the rows of the titles and of their tasks from one list of names and level caps. titleRef
 * and titleTasks both walk that list and both number tasks with taskId, which is what ties a title
 * to its tasks; a change to the tasks of one has to be made in the other. A title lists the tasks
 * that lead to the next one, so the last title has none.
 */
import { worthOf } from '#features/equipment/data/equipment-tables';
import { TALENT_DROP } from '#features/role/items';
import { boxesOf, boxLevelOf, stageOfLevel } from '#features/tasks/data/task-tables';
import type { TaskRow } from '#features/tasks/sys-codex';
import type { TitleRow } from '#features/titles/sys-activity-titles';
import { AttrNames } from '#state/public-def/attributes';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';
import type { Collected, Formulas } from '#tools/tables/formulas';
import { strength, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

/** With the highest level of the role under each. The first ones come fast. */
const titles: [name: string, cap: number][] = [
  ['见习冒险者', 5],
  ['冒险者', 10],
  ['佣兵', 20],
  ['游侠', 30],
  ['守护者', 40],
  ['勇者', 50],
  ['英雄', 60],
  ['统帅', 70],
  ['战神', 80],
  ['圣者', 90],
  ['传奇', 100],
  ['神话', 110],
  ['天选者', 120],
  ['星辰使者', 130],
  ['破晓之王', 140],
  ['永恒', 150],
];

/** What a title adds at level 1: as much as two pieces of equipment. */
const FIRST = { atk: 16, hp: 200, def: 6 };

/** The level at which a player comes to the title. */
const startOf = (index: number) => titles[index - 1]?.[1] ?? 1;

/**
 * The first task of title 1 is 4011 and that of title 15 is 4151. With one digit for the place,
 * ids stay distinct for up to nine tasks a title.
 */
const taskId = (title: number, place: number) => 4000 + title * 10 + place;

/** What the hero has to become for some titles, by their highest levels. */
const heroTasks: Partial<Record<number, { name: string; eventConfig: number[]; way: number }>> = {
  30: {
    name: '职业晋升到2阶',
    eventConfig: [TaskConditionType.value_roleStage, 2],
    way: Functions.CAREER,
  },
  60: {
    name: '激活2个觉醒印记',
    eventConfig: [TaskConditionType.value_awakenNum, 2],
    way: Functions.AWAKENING,
  },
};

function attributesOf(index: number): [number, number][] {
  // Values grow with the level at which the title begins: for index 1 that is 5, the cap of the
  // title before.
  const values = [FIRST.atk, FIRST.hp, FIRST.def].map(value => Math.round(value * strength(startOf(index))));
  const { atk, hp, def } = AttrNames;
  // The first title adds nothing but keeps its three entries, so the attributes of two titles
  // match by position.
  return [atk, hp, def].map((id, i) => [id, index === 0 ? 0 : values[i]!]);
}

/**
 * The gold grows by 50 with each title: the third, at i = 2, brings 150.
 */
function titleRef(): TitleRow[] {
  return titles.map(([name, lv], i) => {
    const attr = attributesOf(i);
    // Must agree with titleTasks, which adds a fourth task for the same caps.
    const places = heroTasks[lv] ? [1, 2, 3, 4] : [1, 2, 3];
    const task = i < titles.length - 1 ? places.map(place => taskId(i + 1, place)) : [];
    return {
      level: i + 1,
      name,
      lv,
      task,
      attr,
      award: [ItemIdStatic.ItemIdGold, 50 + 50 * i],
      ComatRef: Math.round(worthOf(attr)),
    };
  });
}

/** To reach the cap, to open about as many boxes as that takes, and to fight on; later, to raise the boxes. */
function titleTasks(): TaskRow[] {
  const { alone_openBox, value_boxLevel, value_playerLevel, value_stagePass } = TaskConditionType;
  const { ItemIdBox, ItemIdCoin, ItemIdSpeedUp } = ItemIdStatic;
  return titles.slice(0, -1).flatMap(([, cap], i) => {
    const start = startOf(i);
    // Counted for the middle level and the number of levels: title 2 runs from 5 to 10, which
    // gives boxesOf(7.5, 5).
    const boxes = boxesOf((start + cap) / 2, cap - start);
    const [stage, boxLevel] = [stageOfLevel(cap), boxLevelOf(cap)];
    // If the cap leads to no later stage than the start does, a box level is asked for instead of
    // a stage.
    const fight =
      stage > stageOfLevel(start)
        ? {
            name: `通过第${stage}关`,
            eventConfig: [value_stagePass, 10_000 + stage],
            way: Functions.MAIN_LINE,
          }
        : {
            name: `宝箱升到${boxLevel}级`,
            eventConfig: [value_boxLevel, boxLevel],
            way: Functions.BOX_LEVEL,
          };
    // The order matters, since the place in this list becomes the last digit of the task's id.
    // Rewards grow with i: the third title gives 4 of ItemIdSpeedUp and 40 of ItemIdBox.
    const tasks: { name: string; eventConfig: number[]; way: number; reward: [number, number] }[] = [
      {
        name: `升到${cap}级`,
        eventConfig: [value_playerLevel, cap],
        way: Functions.MAIN_LINE,
        reward: [ItemIdCoin, tidy(40 * cap)],
      },
      {
        name: `开启${boxes}个宝箱`,
        eventConfig: [alone_openBox, boxes],
        way: Functions.MAIN_LINE,
        reward: [ItemIdSpeedUp, 2 + i],
      },
      { ...fight, reward: [ItemIdBox, 20 + 10 * i] },
    ];
    const hero = heroTasks[cap];
    // Comes last, as place 4: the title with cap 30 is the fourth, so its hero task is 4044.
    if (hero) tasks.push({ ...hero, reward: [TALENT_DROP, 100] });
    return tasks.map(({ name, eventConfig, way, reward }, place) => ({
      taskid: taskId(i + 1, place + 1),
      type: TaskType.title,
      name,
      eventConfig,
      rewards: [reward],
      gobuttonListid: way,
    }));
  });
}

export const formulas = { titleRef, 'taskRef.titles': titleTasks } satisfies Formulas;

/**
 * The 0 picks the id out of a pair; the second number is an amount or a value and refers to
 * nothing.
 */
export const references: References = [
  ['titleRef.task', 'taskRef.taskid'],
  ['titleRef.award.0', 'itemRef.id'],
  ['titleRef.attr.0', 'attrRef.id'],
];

export const collected: Collected = ['titleRef'];
