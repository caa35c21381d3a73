/*
 * Builds the table rows of war orders, funds and sign-ins from short lists, so that amounts follow
 * from the level, step or day. `formulas` maps each table to the function that builds it, and
 * `references` tells which columns point into other tables. Funds start from `plans`: `fundRef`
 * makes a row for each step and `fundRewardsRef` one for each goal. The two are joined by fund id
 * and step number, and both read `prices` by the step's index.
 */
import type {
  FundRewardRow,
  FundRow,
  LoginMonthRow,
  LoginRechargeRow,
  SignFundDayRow,
  WarOrderLevelRow,
} from '#features/recharge/rows';
import type { TaskRow } from '#features/tasks/sys-codex';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';
import type { Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } = ItemIdStatic;
const { alone_openBox, value_fightScore, value_playerLevel, value_stagePass } = TaskConditionType;

/** What guides call the box on the home screen. */
const BOX = 1;
/** Points of the war order. */
const POINTS = 19_001;
const LUCKY_BAG = 3011;

const ticketOf = (place: number) => (place % 2 === 1 ? ItemIdExtractSkill : ItemIdExtractPet);

// War orders

const [WEEKLY, OF_BOXES] = [10_001, 10_002];

/** Players who open all these boxes in a week come to about the last level, and buyers beyond it. */
function warOrderTasks(first: number, goals: readonly [boxes: number, points: number][]): TaskRow[] {
  // Ids follow from the position: 45_101, 45_102 and so on. A goal put in the middle gives those
  // after it other ids.
  return goals.map(([boxes, points], i) => ({
    taskid: first + i,
    type: TaskType.activityDay,
    name: `开启${boxes}个宝箱`,
    eventConfig: [alone_openBox, boxes],
    guide: BOX,
    rewards: [[POINTS, points]],
  }));
}

const tasksOfAll = warOrderTasks(45_101, [
  [20, 100],
  [60, 100],
  [120, 200],
  [250, 200],
  [450, 300],
  [750, 300],
  [1200, 400],
  [1800, 400],
  [2500, 500],
]);
/**
 * These add 2,000 points to the 2,500 of the list above.
 */
const tasksOfBuyers = warOrderTasks(45_201, [
  [100, 200],
  [500, 300],
  [1000, 400],
  [2000, 500],
  [3200, 600],
]);

/**
 * With 100 points a level, level 7 needs 700 in all and gives 17 boxes; buyers also get 60 gold
 * and 2 skill tickets. Level 10 is a great one: buyers get 200 gold and 2 lucky bags in place of
 * tickets.
 */
function levelsOf(id: number, count: number, points: number): WarOrderLevelRow[] {
  return levels(count).map(level => {
    const isGreat = level % 5 === 0;
    return {
      id,
      effectConfig: points * level,
      rewards: [level % 2 === 1 ? [ItemIdBox, 10 + level] : [ItemIdGold, tidy(10 + level)]],
      buyRewards1: [
        [ItemIdGold, isGreat ? 200 : 60],
        isGreat ? [LUCKY_BAG, level / 5] : [ticketOf(level), 1 + Math.ceil(level / 10)],
      ],
    };
  });
}

// Funds

interface Plan {
  id: number;
  name: string;
  /** 1 for one that stands among the recharge gifts. */
  type: number;
  /** What its steps go by. */
  condition: number;
  conditionName: string;
  /** Behind the number of the goal that opens a step. */
  unit?: string;
  /** Stages are known by higher numbers than the ones that players see. */
  offset?: number;
  desc: readonly string[];
  /** In place of diamonds, for each goal that a buyer reaches. */
  brings?: number;
  /** In place of what buyers get in all. */
  picture?: string;
  /** The goals of each step; the first of a step also opens it. */
  steps: readonly (readonly number[])[];
}

/**
 * `tens(5, 3)` gives 5, 8 and so on up to 32, and `tens(35, 3)` goes on from there.
 */
const tens = (first: number, by: number) => levels(10).map(i => first + by * (i - 1));

/**
 * A plan can have no more steps than `prices` has pairs. The goals of a step must rise, since
 * rewards count only up to the first goal that is not reached.
 */
const plans: readonly Plan[] = [
  {
    id: 10_001,
    name: '成长基金',
    type: 1,
    condition: value_playerLevel,
    conditionName: '等级',
    unit: '级',
    desc: [
      '升级即可领取丰厚奖励',
      '一次购买，永久有效',
      '已达成的奖励立即可领',
      '勾玉、召唤券、宝箱',
      '超值回馈',
    ],
    steps: [tens(5, 3), tens(35, 3), tens(65, 3)],
  },
  {
    id: 10_002,
    name: '开箱基金',
    type: 1,
    condition: alone_openBox,
    conditionName: '开箱数',
    brings: ItemIdBox,
    desc: [
      '开箱越多，圣光石越多',
      '一次购买，永久有效',
      '已达成的奖励立即可领',
      '再也不怕圣光石用完',
      '超值回馈',
    ],
    steps: [[100, 250, 500, 800, 1200, 1700, 2300, 3000, 4000, 5000], levels(10).map(i => 5000 + 1500 * i)],
  },
  {
    id: 10_003,
    name: '战力基金',
    type: 0,
    condition: value_fightScore,
    conditionName: '战力',
    picture: 'big/flexed-biceps',
    desc: [
      '战力越高，奖励越多',
      '一次购买，永久有效',
      '已达成的奖励立即可领',
      '变强路上的好帮手',
      '超值回馈',
    ],
    steps: [levels(10).map(i => tidy(125_000 * 1.35 ** i)), levels(10).map(i => tidy(3_000_000 * 1.35 ** i))],
  },
  {
    id: 20_001,
    name: '开服基金',
    type: 0,
    condition: value_stagePass,
    conditionName: '主线关卡',
    offset: 10_000,
    desc: ['开服首周专享', '通关即可领取', '已达成的奖励立即可领', '助你快速成长', '超值回馈'],
    steps: [tens(5, 5)],
  },
  {
    id: 20_002,
    name: '进阶基金',
    type: 0,
    condition: value_stagePass,
    conditionName: '主线关卡',
    offset: 10_000,
    desc: ['开服次周专享', '通关即可领取', '已达成的奖励立即可领', '助你更进一步', '超值回馈'],
    steps: [tens(60, 10)],
  },
];

/**
 * One pair for each step. The first number also sets the amounts: 30 gives 300 gold at once and 90
 * for each of ten goals, together the 1,200 (30 * 40) on the banner. A fund with `brings` gives
 * 120 of that item ten times, again 1,200. These factors and the count of goals have to change
 * together.
 */
const prices: readonly (readonly [number, number])[] = [
  [30, 68],
  [68, 128],
  [98, 198],
];

/**
 * 125,000 becomes `12.5万`, while 5000 stays as it is.
 */
const textOf = (goal: number) => (goal < 100_000 ? String(goal) : `${goal / 10_000}万`);

/**
 * The first step carries no condition. Step 2 of fund 10_001 asks for level 35 and says
 * `等级达到35级开启`. An offset goes into the condition but not into the text.
 */
const fundRef = (): FundRow[] =>
  plans.flatMap(
    ({ id, name, type, condition, conditionName, unit = '', offset = 0, desc, brings, picture, steps }) =>
      steps.map((goals, i) => ({
        id,
        step: i + 1,
        type,
        price: prices[i]!,
        isPush: type,
        name1: name,
        name2: `高级${name}`,
        name3: `至尊${name}`,
        effectConfig: i === 0 ? [] : [[condition, offset + goals[0]!]],
        effectConfigWriter: i === 0 ? '' : `${conditionName}达到${textOf(goals[0]!)}${unit}开启`,
        ...(picture
          ? { banner: ['0', picture], bannerPos: [210, 50] as const }
          : { banner: ['2', String(brings ?? ItemIdGold), String(prices[i]![0] * 40)] }),
        desc,
        conditionName,
        openRewards1: [[ItemIdGold, prices[i]![0] * 10]],
      })),
  );

/**
 * The first goal of step 1 in fund 10_001 gets the id 10_001_101. Claims are looked up by this id,
 * so a goal put in between would shift them to other rewards. For fund 20_001 the goal 5 is
 * checked as 10_005 and shown as 5.
 */
const fundRewardsRef = (): FundRewardRow[] =>
  plans.flatMap(({ id, condition, offset = 0, brings = ItemIdGold, steps }) =>
    steps.flatMap((goals, i) =>
      goals.map(
        (goal, place): FundRewardRow => ({
          belongType: id,
          belongStep: i + 1,
          rewardsId: 1000 * id + 100 * (i + 1) + place + 1,
          effectConfig: [condition, offset + goal],
          effectNum: textOf(goal),
          rewards: [place % 2 === 0 ? [ItemIdBox, 20 * (i + 1)] : [ItemIdSpeedUp, 1 + i]],
          buyRewards1: [
            [brings, prices[i]![0] * (brings === ItemIdGold ? 3 : 4)],
            [ticketOf(place), 2 * (i + 1)],
          ],
        }),
      ),
    ),
  );

// Sign-ins

const SIGN_FUND = 1;
const WEEK = 7;
const LONGEST_MONTH = 31;

/**
 * Tickets fall on even days, so the day is halved to let the kinds alternate: day 2 gives skill
 * tickets, day 4 pet tickets. Day 3 gives 250 gold.
 */
const loginRechargeGiftRef = (): SignFundDayRow[] =>
  levels(WEEK).map(day => ({
    group: SIGN_FUND,
    day,
    reward: [
      day === WEEK
        ? [LUCKY_BAG, 5]
        : day % 2 === 1
          ? [ItemIdGold, 100 + 50 * day]
          : [ticketOf(day / 2), 3 + day],
    ],
  }));

/**
 * Each seventh day comes first: day 14 gives 2 lucky bags. Other days pick by `day % 4`, so day 5
 * takes the gold, `tidy(30)`.
 */
function rewardOfSign(day: number): ItemPair {
  if (day % WEEK === 0) return [LUCKY_BAG, day / WEEK];
  const kinds: ItemPair[] = [
    [ItemIdBox, 20 + day],
    [ItemIdGold, tidy(20 + 2 * day)],
    [ItemIdSpeedUp, 2],
    [ticketOf(day), 1],
  ];
  return kinds[day % kinds.length]!;
}

const loginMonthRef = (): LoginMonthRow[] =>
  levels(LONGEST_MONTH).map(day => ({ group: [1, 12], day, reward: [rewardOfSign(day)] }));

/** Whoever has paid gets everything twice. */
const loginRechargeRef = (): LoginRechargeRow[] =>
  levels(LONGEST_MONTH).map(day => ({ group: day, reward: [rewardOfSign(day)] }));

/** War orders, funds and sign-ins. */
export const formulas = {
  'taskRef.war-orders': () => [...tasksOfAll, ...tasksOfBuyers],
  battleRewardsRef: () => [...levelsOf(WEEKLY, 30, 100), ...levelsOf(OF_BOXES, 20, 50)],
  fundRef,
  fundRewardsRef,
  loginRechargeGiftRef,
  loginMonthRef,
  loginRechargeRef,
} satisfies Formulas;

/**
 * Each pair leads from a column to the one its values point into. The numbers in `prices` thus
 * stand for ids of `recharge`, and a new price needs a row there.
 */
export const references: References = [
  ['battleRef.openRewards1.0', 'itemRef.id'],
  ['battleRef.experience', 'itemRef.id'],
  ['battleRef.price', 'recharge.id'],
  ['battleRef.task.0', 'taskRef.taskid'],
  ['battleRewardsRef.id', 'battleRef.id'],
  ['fundRef.price', 'recharge.id'],
  ['rechargeGiftRef.function', 'FunctionOpenRef.refId'],
  ['privilegeRef.funcId', 'FunctionOpenRef.refId'],
  ['privilegeRef.effect', 'privilegeEffectRef.id'],
  ['privilegeRef.price', 'recharge.id'],
  ['privilegeRef.openRewards.0', 'itemRef.id'],
  ['privilegeRef.dayRewards.0', 'itemRef.id'],
  ['privilegeRef.freeRewards.0', 'itemRef.id'],
];
