/*
 * Builds the rows of daily tasks, weekly tasks and achievements from short lists of amounts, so
 * that ids, names and rewards follow from the place in a list. Tasks of the day and the week bring
 * activeCoin, and the chests beside them ask for totals of it. Achievements form chains in which
 * each row names the next. All end up in one table, so the ranges of ids must not meet: a list
 * that grows has to end before the next first id.
 */
import { careerSteps } from '#features/role/data/career-tables';
import type { TaskRow } from '#features/tasks/sys-codex';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';
import type { Formulas } from '#tools/tables/formulas';
import { MAX_LEVEL } from '#tools/tables/growth';
import { stageOfLevel } from './task-tables';

const { ItemIdBox, ItemIdCoin, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } =
  ItemIdStatic;
const { alone_openBox, system_onlineMinute, total_activeCoin, total_activeWeekCoin } = TaskConditionType;
const {
  value_awakenNum,
  value_boxLevel,
  value_fightScore,
  value_playerLevel,
  value_roleStage,
  value_stagePass,
} = TaskConditionType;

/** The level from which on players can activate stamps. */
const FIRST_STAMP = 40;

/** What the buttons of the home screen are called in guides. */
const Guide = { box: 1, challenge: 13, level: 8 } as const;

/**
 * Spread into the rows of both the day and the week, so a change here reaches both.
 */
const boxes = (amount: number) => ({
  name: `开启${amount}个宝箱`,
  eventConfig: [alone_openBox, amount],
  guide: Guide.box,
});

const online = (minutes: number) => ({
  name: `今日在线${minutes}分钟`,
  eventConfig: [system_onlineMinute, minutes],
});

const chests = (first: number, type: TaskType, points: TaskConditionType, rewards: readonly ItemPair[]) =>
  rewards.map((reward, i): TaskRow => {
    // Five rewards make chests at 20, 40, 60, 80 and 100 points.
    const at = 20 * (i + 1);
    return { taskid: first + i, type, name: `活跃度达到${at}`, eventConfig: [points, at], rewards: [reward] };
  });

/** Each brings points for the chests; together they are more than enough for all. */
function dailyTasks(): TaskRow[] {
  // Six tasks at 20 points make 120, and the last chest asks for 100, so a player can leave one
  // out.
  const tasks: [ReturnType<typeof boxes> | ReturnType<typeof online>, ItemPair][] = [
    [boxes(10), [ItemIdCoin, 500]],
    [boxes(50), [ItemIdGold, 20]],
    [boxes(150), [ItemIdSpeedUp, 3]],
    [online(5), [ItemIdBox, 10]],
    [online(15), [ItemIdGold, 20]],
    [online(30), [ItemIdBox, 20]],
  ];
  const rewards: ItemPair[] = [
    [ItemIdBox, 10],
    [ItemIdGold, 30],
    [ItemIdSpeedUp, 5],
    [ItemIdExtractPet, 1],
    [ItemIdExtractSkill, 1],
  ];
  return [
    ...tasks.map(([task, reward], i) => ({
      taskid: 2001 + i,
      type: TaskType.daily,
      ...task,
      rewards: [reward],
      activeCoin: 20,
    })),
    ...chests(2101, TaskType.dailyActive, total_activeCoin, rewards),
  ];
}

function weeklyTasks(): TaskRow[] {
  // Five tasks at 20 points make exactly the 100 of the last chest: here none can be left out, and
  // dropping an amount would put that chest out of reach. Their gold rises from 30 to 70.
  const amounts = [100, 300, 600, 1000, 1500];
  const rewards: ItemPair[] = [
    [ItemIdGold, 50],
    [ItemIdBox, 50],
    [ItemIdSpeedUp, 20],
    [ItemIdExtractPet, 3],
    [ItemIdExtractSkill, 3],
  ];
  return [
    ...amounts.map((amount, i) => ({
      taskid: 2201 + i,
      type: TaskType.week,
      ...boxes(amount),
      rewards: [[ItemIdGold, 30 + 10 * i]] as ItemPair[],
      activeCoin: 20,
    })),
    ...chests(2301, TaskType.weekActive, total_activeWeekCoin, rewards),
  ];
}

/**
 * What a goal brings along; chain adds the id, the type, the reward and the link to the next.
 */
type Goal = Pick<TaskRow, 'name' | 'eventConfig' | 'guide' | 'gobuttonListid' | 'condition'>;

/** One goal after the other, each worth some more than the one before. */
const chain = (first: number, goals: readonly Goal[]): TaskRow[] =>
  goals.map((goal, i) => ({
    taskid: first + i,
    type: TaskType.achievement,
    ...goal,
    rewards: [[ItemIdGold, 20 + 10 * i]],
    nextId: i + 1 < goals.length ? first + i + 1 : 0,
  }));

function achievements(): TaskRow[] {
  // One goal for every ten levels, from 10 on; a rest of less than ten at the top gets none.
  const levels = Array.from({ length: MAX_LEVEL / 10 }, (_, i) => 10 * (i + 1));
  // Neighbouring levels can share their last stage, and the Set drops the repeats, which would be
  // done together with the goal before. It keeps the rising order that a chain needs.
  const stages = [...new Set(levels.map(stageOfLevel))];
  // The chains start 100 ids apart, so none may have more than 100 goals. The one for box levels
  // has seven: ids 3201 to 3207, 20 to 80 gold, and a nextId of 0 at the last, which ends it. The
  // last two chains also carry a condition on the player's level.
  return [
    ...chain(
      3001,
      levels.map(level => ({
        name: `升到${level}级`,
        eventConfig: [value_playerLevel, level],
        guide: Guide.level,
      })),
    ),
    ...chain(
      3101,
      stages.map(stage => ({
        name: `通过第${stage}关`,
        eventConfig: [value_stagePass, 10_000 + stage],
        guide: Guide.challenge,
      })),
    ),
    ...chain(
      3201,
      [2, 4, 6, 8, 10, 12, 15].map(level => ({
        name: `宝箱升到${level}级`,
        eventConfig: [value_boxLevel, level],
        gobuttonListid: Functions.BOX_LEVEL,
      })),
    ),
    ...chain(
      3301,
      [1, 10, 50, 200, 800, 2500, 8000].map(tenThousands => ({
        name: `战力达到${tenThousands}万`,
        eventConfig: [value_fightScore, 10_000 * tenThousands],
        guide: Guide.box,
      })),
    ),
    ...chain(
      3401,
      [2, 3, 4, 5, 6].map(stage => ({
        name: `职业晋升到${stage}阶`,
        eventConfig: [value_roleStage, stage],
        gobuttonListid: Functions.CAREER,
        condition: [[value_playerLevel, careerSteps[0]!]],
      })),
    ),
    ...chain(
      3501,
      [1, 2, 4, 6, 8].map(stamps => ({
        name: `激活${stamps}个觉醒印记`,
        eventConfig: [value_awakenNum, stamps],
        gobuttonListid: Functions.AWAKENING,
        condition: [[value_playerLevel, FIRST_STAMP]],
      })),
    ),
  ];
}

/**
 * A function, so the rows are built when the formula is called and not on import.
 */
export const formulas = {
  'taskRef.quests': () => [...dailyTasks(), ...weeklyTasks(), ...achievements()],
} satisfies Formulas;
