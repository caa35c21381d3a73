/*
 * Works out the tasks, rank awards and gift packs of two groups from a few constants. Each formula
 * sends both groups through one builder, so the groups differ only in their type, item and
 * wording. Ids of tasks and gifts are counted up from the type, and the references at the end tie
 * types, items and prices to their own tables.
 */
import {
  type SprintGiftRow,
  type SprintRankRow,
  SprintTask,
  type SprintTaskRow,
} from '#features/rank-sprint/rows';
import { ActivityRankPromoteGid } from '#features/rank-sprint/sys-activity-rank-promote';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from './formulas';
import { levels, tidy } from './growth';
import type { References } from './references';

const { ItemChongbanId, ItemIdBox, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } =
  ItemIdStatic;
/**
 * Both serve as `type` in the rows and as the base of their ids, so another value here renumbers
 * tasks and gifts.
 */
const { petId, skillId } = ActivityRankPromoteGid;

/** The groups, with the item whose use counts. */
const groups = [
  { type: skillId, item: ItemIdExtractSkill, unit: '技能召唤' },
  { type: petId, item: ItemIdExtractPet, unit: '宠物召唤' },
];

const ROUNDS = 3;
/**
 * Must stay below 10: a step 10 in round 1 would get the id of the task that ends round 2.
 */
const TASKS = 4;
const EXCHANGE_TICKET = 1046;

/** Each round takes more than the one before, and what ends it opens the next one. */
function tasksOf({ type, item }: (typeof groups)[number]): SprintTaskRow[] {
  // A type has a hundred ids: round 2, step 3 adds 23, and the end of round 2 adds 20.
  const first = type * 100;
  // In round 2, step 3 asks for 90 and gives 120 gold; step 4 asks for 120 and gives 6 of the
  // group's item.
  const rounds = levels(ROUNDS).flatMap(round => [
    ...levels(TASKS).map(
      (step): SprintTaskRow => ({
        ...{ id: first + round * 10 + step, type, task: SprintTask.ordinary, condition: 15 * round * step },
        rewards: [
          [ItemChongbanId, 20 * round * step],
          step % 2 === 0 ? [item, round + step] : [ItemIdGold, 20 * round * step],
        ],
      }),
    ),
    {
      ...{ id: first + round * 10, type, task: SprintTask.openRound, condition: 0 },
      rewards: [
        [ItemChongbanId, 100 * round],
        [item, 5 * round],
      ],
    } satisfies SprintTaskRow,
  ]);
  // 1 lies below 10, where the ids of the first round begin.
  const welfare = { id: first + 1, type, task: SprintTask.welfare, condition: 0 };
  return [
    ...rounds,
    {
      ...welfare,
      rewards: [
        [item, 2],
        [ItemIdBox, 30],
      ],
    },
  ];
}

/** Bands of ranks, the last one without an end, with what they take. */
const bands = [
  { section: [1, 1], condition: 200 },
  { section: [2, 2], condition: 150 },
  { section: [3, 3], condition: 100 },
  { section: [4, 10], condition: 60 },
  { section: [11, 50], condition: 30 },
  { section: [51, -1], condition: 15 },
] as const;

/**
 * Amounts fall with the position of the band, so the order of `bands` matters. The group's item
 * goes from 40 down to 10 in the sixth band; an eighth would get less than nothing.
 */
const awardsOf = ({ type, item, unit }: (typeof groups)[number]): SprintRankRow[] =>
  bands.map(({ section, condition }, i) => ({
    ...{ type, section, text: `${unit}达到#{1}次`, condition },
    reward: [
      [ItemChongbanId, tidy(1500 / (i + 1))],
      [item, 40 - 6 * i],
      ...(i < 4 ? ([[EXCHANGE_TICKET, 4 - i]] as const) : []),
    ],
  }));

/** Prices in yuan, which are also the ids of their price rows. */
const giftsOf = ({ type, item }: (typeof groups)[number]): SprintGiftRow[] =>
  [6, 30, 68, 128].map((price, i) => ({
    ...{ id: type * 100 + 90 + i, type, name: `${price}元冲榜礼包`, price },
    rewards: [
      [item, Math.round(price * 0.8)],
      [ItemChongbanId, price * 8],
      [ItemIdSpeedUp, Math.ceil(price / 6)],
    ],
    ...(i === 0 ? { buyMax: 1, dayLimit: 1 } : { buyMax: 5 - i, dayLimit: 2 }),
  }));

export const formulas = {
  activitySprintTaskRef: () => groups.flatMap(tasksOf),
  activitySprintRankAwardRef: () => groups.flatMap(awardsOf),
  activitySprintShopRef: () => groups.flatMap(giftsOf),
} satisfies Formulas;

/**
 * A price is looked up as an id in `recharge`, so a new price needs a row there too.
 */
export const references: References = [
  ['activitySprintGroupRef.rank', 'rankingMaxRef.id'],
  ['activitySprintGroupRef.iterm1', 'itemRef.id'],
  ['activitySprintGroupRef.functionId', 'FunctionOpenRef.refId'],
  ['activitySprintTaskRef.type', 'activitySprintGroupRef.id'],
  ['activitySprintTaskRef.rewards.0', 'itemRef.id'],
  ['activitySprintRankAwardRef.reward.0', 'itemRef.id'],
  ['activitySprintShopRef.rewards.0', 'itemRef.id'],
  ['activitySprintShopRef.price', 'recharge.id'],
];
